#pragma once

namespace plorx {

void addBag();

}  // namespace plorx
