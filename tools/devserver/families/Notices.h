#pragma once

#include <string>
#include <variant>
#include <vector>

#include "devserver/Visit.h"

class MsgNoticeUnit;

namespace plorx::devserver {

// Shown by its name, in the colour of its quality.
struct NoticeItem {
  int id;
};
using NoticeArguments = std::vector<std::variant<int, std::string, NoticeItem>>;

// A row of sysnotice_main_conf for the marquee and the chat's system tab:
//
//   sendNotice(visit, 8, {visit.role().nick_name(), NoticeItem{item}});
void sendNotice(Visit& visit, int id, const NoticeArguments& arguments = {});
// For the `argu_list` of any message.
void fillNotice(const NoticeArguments& arguments,
                google::protobuf::RepeatedPtrField<MsgNoticeUnit>* list);

}  // namespace plorx::devserver
