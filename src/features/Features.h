#pragma once

namespace plorx {

// Plugs all features into a client that has not started yet.
void addFeatures();

}  // namespace plorx
