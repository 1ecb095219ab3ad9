#pragma once

#include "ui/Window.h"

namespace plorx {

// The pages of the hub, each for the activity types that it serves. A page sends its own requests
// and lives while its tab is chosen.
Ref<Window> tierListPage(int type);  // what is reached by topping up, spending, levelling; rankings
Ref<Window> monthCardPage(int type);
Ref<Window> fundPage(int type);
Ref<Window> dayPagesPage(int type);  // a reward for each day, and for so many days
Ref<Window> carnivalPage(int type);
Ref<Window> collectionPage(int type);
Ref<Window> powerPage(int type);
Ref<Window> bowlPage(int type);
Ref<Window> sharePage(int type);
Ref<Window> boostPage(int type);

}  // namespace plorx
