/*
 * Orders mails for display, sums their attachments by item, and works out what was handed over
 * from the amounts before and after. The mails themselves stay unchanged.
 */
#include "features/mail/MailRules.h"

#include <algorithm>

#include "msgmail.pb.h"
#include "runtime/Bounded.h"

namespace plorx {

Mails inShownOrder(const EmailData::List& mails) {
  Mails order(mails.pointer_begin(), mails.pointer_end());
  // The sort is stable, so mails of equal status keep the list's order.
  std::ranges::stable_sort(order, {}, &MsgMailUnit::mail_status);
  return order;
}

Awards mergedAttachments(std::span<const MsgMailUnit* const> mails) {
  Awards merged;
  for (const MsgMailUnit* mail : mails) {
    for (const AwardItemStruct& item : awardsOf(mail->item_list())) {
      const auto same = std::ranges::find(merged, item.item_id, &AwardItemStruct::item_id);
      if (same == merged.end()) {
        merged.push_back(item);
      } else {
        // Items 5 x2, 7 x1 and 5 x3 give 5 x5, then 7 x1.
        same->item_count = boundedSum(same->item_count, item.item_count);
      }
    }
  }
  return merged;
}

Awards without(Awards awards, const Awards& rest) {
  for (const AwardItemStruct& kept : rest) {
    const auto same = std::ranges::find(awards, kept.item_id, &AwardItemStruct::item_id);
    if (same == awards.end()) continue;
    // 10 attached and 4 left give 6; 4 and 4 give 0, which is dropped below.
    same->item_count = boundedDifference(same->item_count, kept.item_count);
  }
  std::erase_if(awards, [](const AwardItemStruct& item) { return item.item_count <= 0; });
  return awards;
}

}  // namespace plorx
