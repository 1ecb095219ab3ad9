#pragma once

namespace plorx {

class View;

// For the page of an activity with a ranking: says for how long its rewards can be claimed, and has
// "button_rank" open the popup with the list, which outlives the page.
void bindRanking(const View& page, int activityType);

}  // namespace plorx
