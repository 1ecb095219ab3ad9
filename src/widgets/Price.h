#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/base/Color.h"

namespace plorx {

class View;

// The one look of an amount that the player does not have.
inline constexpr Color kShortColor = Color::rgb(0xFF6A4D);

// How much he has of an item or its type, also of a coin of a mode.
int64_t amountHeld(int currency);

// What something costs, red for as long as the player has less than that. `words` stand in
// place of the bare number.
const View& showPrice(const View& label, int currency, int64_t price, std::string words = {});
// Where neither the bag nor the resource bar knows how much there is.
const View& showPrice(const View& label, const std::function<int64_t()>& held, int64_t price,
                      std::string words = {});
// The colour alone, for any view that tells what is needed.
const View& redWhileShort(const View& shown, const std::function<int64_t()>& held, int64_t needed);

}  // namespace plorx
