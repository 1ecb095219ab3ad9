#pragma once

#include <iosfwd>
#include <string>

namespace plorx::bouts {
class Field;
}

namespace plorx::modes {

// Sends ordinary players of rising levels into every mode, against the opponents that the
// development server gives them, and prints which share of the fights they win. `only` is the name
// of one mode, or empty; so many processes share the fights.
void tellModes(bouts::Field& field, const std::string& installed, const std::string& only,
               int processes, std::ostream& out);

}  // namespace plorx::modes
