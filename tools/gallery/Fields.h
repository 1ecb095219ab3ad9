#pragma once

#include <string>

namespace plorx {
class Director;
}

namespace plorx::gallery {

// Every map of a battle with the same ten fighters on it: each as a window shows its middle, and
// all of them whole and small on common sheets.
void drawFields(Director& director, const std::string& folder);

}  // namespace plorx::gallery
