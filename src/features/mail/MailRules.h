#pragma once

#include <span>
#include <vector>

#include "features/mail/EmailData.h"
#include "widgets/Rewards.h"

namespace plorx {

using Mails = std::vector<const MsgMailUnit*>;

// Unread ones, then opened ones, then those that were emptied; each kind in the kept order.
Mails inShownOrder(const EmailData::List& mails);
// One entry for each item, in the order in which they first appear.
Awards mergedAttachments(std::span<const MsgMailUnit* const> mails);

// What of the attachments has been given, when these were left.
Awards without(Awards awards, const Awards& rest);

}  // namespace plorx
