#pragma once

namespace plorx {

class View;

// Fills the strip "1VIP/progress": the own level, and how far it is to the next one.
void showVipProgress(const View& strip);

}  // namespace plorx
