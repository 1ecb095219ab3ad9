/*
 * Tests how answers are merged into held messages, how messages are written as text without
 * secrets, and whether each message family survives being sent. The merge tests build small
 * messages with task() and compare them with an expected one. The rules under test decide field by
 * field whether an answer replaces, keeps or empties what is held. The last test fills every kind
 * of message by reflection, so a new family is covered once it is in the list.
 */
#include "net/Messages.h"

#include <google/protobuf/message.h>
#include <gtest/gtest.h>

#include <memory>

#include "msgaccount.pb.h"
#include "msgcomm.pb.h"
#include "msghead.pb.h"
#include "msgincome.pb.h"
#include "msgtask.pb.h"
#include "net/MessageFamily.h"

namespace plorx {
namespace {

MsgAnsTask task(int gid, std::initializer_list<int> items) {
  MsgAnsTask answer;
  // A gid of 0 is left unset, so task(0, ...) plays an answer that does not speak of the gid at
  // all.
  if (gid) answer.set_gid(gid);
  for (const int item : items) answer.add_item_list()->set_item_id(item);
  return answer;
}

TEST(Messages, PresenceFollowsWhatWasSent) {
  MsgAnsTask answer;
  answer.set_opt(0);
  EXPECT_TRUE(pbhas(&answer, "opt")) << "set to 0 is set";
  EXPECT_FALSE(pbhas(&answer, "gid"));
  EXPECT_FALSE(pbhas(&answer, "item_list"));
  // One entry makes the list present, even if nothing in that entry is set.
  answer.add_item_list();
  EXPECT_TRUE(pbhas(&answer, "item_list"));
  EXPECT_FALSE(pbhas(&answer, "no_such_field"));
  EXPECT_FALSE(pbhas(nullptr, "opt"));
}

TEST(Messages, CopyOfAnEmptyMessageChangesNothing) {
  MsgAnsTask held = task(5, {7});
  CopyFrom(held, MsgAnsTask());
  EXPECT_EQ(held.gid(), 5);
  CopyFrom(held, task(0, {8}));
  EXPECT_FALSE(held.has_gid()) << "a filled one replaces all";
}

TEST(Messages, MergeRules) {
  enum { kGid = MsgAnsTask::kGidFieldNumber, kItems = MsgAnsTask::kItemListFieldNumber };
  struct Case {
    const char* what;
    MsgAnsTask held, answer;
    MergeRule rule;
    MsgAnsTask expected;
  };
  // Only the field that the rule names may change: held 5 with {7} and answer 6 with {8} give 6
  // with {7} under kGid. A plain rule ignores an empty list, while always() takes it and clears
  // the held one.
  for (const Case& c : {
           Case{"present value", task(5, {7}), task(6, {8}), kGid, task(6, {7})},
           Case{"absent value stays", task(5, {7}), task(0, {8}), kGid, task(5, {7})},
           Case{"list is replaced", task(5, {7, 8}), task(6, {9}), kItems, task(5, {9})},
           Case{"empty list keeps", task(5, {7}), task(6, {}), kItems, task(5, {7})},
           Case{"always empties", task(5, {7}), task(6, {}), MergeRule::always(kItems),
                task(5, {})},
       }) {
    MsgAnsTask held = c.held;
    takeFields(held, c.answer, {c.rule});
    // Messages have no comparison operator, so their texts are compared; these also show whether a
    // field is set.
    EXPECT_EQ(held.ShortDebugString(), c.expected.ShortDebugString()) << c.what;
  }
}

TEST(Messages, EveryFieldIsTakenButTheExceptions) {
  MsgAnsTask held = task(5, {7}), answer = task(6, {8});
  held.mutable_trunk_task()->add_trunk_list()->set_id(1);
  answer.set_opt(4);
  // The record is present but empty. Taken as a whole it would wipe the held trunk_list; inside()
  // merges within the record, so the list stays.
  answer.mutable_trunk_task();  // without a list
  takeAllBut(
      held, answer,
      {MsgAnsTask::kItemListFieldNumber, MergeRule::inside(MsgAnsTask::kTrunkTaskFieldNumber)});
  MsgAnsTask expected = task(6, {7});
  expected.set_opt(4);
  expected.mutable_trunk_task()->add_trunk_list()->set_id(1);
  EXPECT_EQ(held.ShortDebugString(), expected.ShortDebugString());
}

TEST(Messages, RecordsAreTakenOnlyWithTheirNumber) {
  const MergeRule servers = MergeRule::whenAbove0(
      MsgAnsAccount::kServerInfoFieldNumber,
      {MsgServerInfo::kServerListFieldNumber, MsgServerUnit::kPortFieldNumber});
  MsgAnsAccount held, answer;
  held.mutable_server_info()->add_server_list()->set_name("old");
  answer.mutable_server_info()->add_server_list()->set_name("closed");
  // No server in the answer has a port yet, so the whole record is refused and "old" stays.
  takeAllBut(held, answer, {servers});
  EXPECT_EQ(held.server_info().server_list(0).name(), "old");
  answer.mutable_server_info()->add_server_list()->set_port(9000);
  takeAllBut(held, answer, {servers});
  // One server with a port is enough to take the record, including "closed", which has none. The
  // count of 2 also shows that "old" was replaced, as appending would give 3.
  EXPECT_EQ(held.server_info().server_list_size(), 2);
}

TEST(Messages, NoSecretIsWritten) {
  MsgReqAccount request;
  request.set_opt(3);
  request.set_account("hidden0");
  request.set_pass_word("hidden1");
  request.set_device_code("hidden2");
  request.set_role_token("hidden3");
  PBMsgHead head;
  head.set_token("hidden4");
  // All secrets share the word "hidden", so one search finds any leak, and the digit tells which
  // field it came from. The visible opt proves that the text is not simply empty.
  const std::string text = describe(request) + describe(head);
  EXPECT_NE(text.find("opt: 3"), std::string::npos);
  EXPECT_EQ(text.find("hidden"), std::string::npos) << text;
  EXPECT_EQ(request.pass_word(), "hidden1") << "only the text is masked";
}

// Writes a value into each field, into records two deep.
void fill(Message& message, int depth) {
  const google::protobuf::Reflection& values = *message.GetReflection();
  for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
    const google::protobuf::FieldDescriptor* field = message.GetDescriptor()->field(i);
    const bool list = field->is_repeated();
    switch (field->cpp_type()) {
      case google::protobuf::FieldDescriptor::CPPTYPE_INT32:
        // Numbers differ from field to field, so a mixed-up field shows; single ones are zero or
        // negative to test the sign as well.
        list ? values.AddInt32(&message, field, i) : values.SetInt32(&message, field, -i);
        break;
      case google::protobuf::FieldDescriptor::CPPTYPE_STRING:
        list ? values.AddString(&message, field, "甲") : values.SetString(&message, field, "乙");
        break;
      default:
        // Stops the descent, which would not end for a record that contains itself; records at
        // this depth stay unset. Any type other than int32 and string is taken for a record here,
        // so a field of another type needs its own case.
        if (depth == 0) break;
        fill(*(list ? values.AddMessage(&message, field) : values.MutableMessage(&message, field)),
             depth - 1);
    }
  }
}

TEST(MessageFamily, EachIdReadsBackWhatItWrote) {
  int last = 0;
  for (const MessageFamily& family : MessageFamily::list()) {
    // Starting from 0, each id must exceed the last, which rules out duplicates and keeps the list
    // sorted.
    EXPECT_GT(family.id, last) << "an id has one family";
    last = family.id;
    for (const Message* kind : {family.request, family.answer}) {
      // A family may have only a request or only an answer.
      if (!kind) continue;
      // The family holds a sample of each type; New() makes an empty message of the same type,
      // which the caller owns.
      const std::unique_ptr<Message> written(kind->New()), read(kind->New());
      fill(*written, 2);
      ASSERT_TRUE(read->ParseFromString(written->SerializeAsString())) << family.name;
      EXPECT_EQ(read->DebugString(), written->DebugString());
    }
  }
  EXPECT_EQ(MessageFamily::find(1061)->request->GetTypeName(), "MsgReqDiscount");
  // An unknown id gives null, so callers must check before they use the result.
  EXPECT_EQ(MessageFamily::find(1047), nullptr);
}

}  // namespace
}  // namespace plorx
