#pragma once

#include <string>

namespace plorx {

class GameData;

// What the thing is called that a picture shows, by the tables; "" when none knows the picture.
// Of skills, treasures and runes it is the drawing that shows them.
std::string nameOfPicture(GameData& data, const std::string& picture);

// From now on what is drawn in place of a missing picture may bear its name.
void captionStandIns();

}  // namespace plorx
