/*
 * Holds the message definitions to the form in which they travel. One test reads the .proto
 * sources as text and compares each field's number with its place; the others compare or parse
 * bytes of the generated classes, written out by hand.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <sstream>
#include <string>

#include "msgchange.pb.h"
#include "msgcomm.pb.h"
#include "msghead.pb.h"

namespace plorx {
namespace {

// The servers number each field by its place. A field inserted in the middle, or two swapped, would
// still compile and would read the neighbour's value.
TEST(Schema, FieldsAreNumberedByPlace) {
  // Keyed by message and field, with the number that stands there in spite of the place.
  const std::map<std::string, int> exceptions = {
      {"MsgVipUnit.vip_point", 6}, {"MsgVipUnit.rmb2", 7}, {"MsgAnsClientData.client_data", 4}};
  int fields = 0;
  for (const auto& entry : std::filesystem::directory_iterator(PLORX_SOURCE_DIR "/proto")) {
    if (entry.path().extension() != ".proto") continue;
    std::ifstream file(entry.path());
    std::string line, message;
    for (int place = 0; std::getline(file, line);) {
      std::istringstream words(line);
      // A line such as "optional int32 id = 1;" falls into five parts, and reading the number
      // stops at the semicolon. Without blanks around the equals sign the number stays 0 and the
      // check fails.
      std::string label, type, name, equals;
      int number = 0;
      words >> label >> type >> name >> equals >> number;
      // On such a line the second word, read into `type`, is the message's name.
      if (label == "message") message = type, place = 0;
      if (label != "optional" && label != "repeated") continue;
      // Counted before the lookup, so places begin at 1 and an exception still takes up its place.
      ++place, ++fields;
      const auto exception = exceptions.find(message + "." + name);
      EXPECT_EQ(number, exception == exceptions.end() ? place : exception->second)
          << entry.path().filename() << ": " << message << "." << name;
    }
  }
  // If no line were recognised, the loop would check nothing and pass.
  EXPECT_GT(fields, 2000) << "the fields are written in a form that this test cannot read";
}

TEST(Schema, HeadIsWrittenInNumberOrderWithoutUnsetFields) {
  PBMsgHead head;
  head.set_msgid(1022);
  head.set_msgtype(1);
  head.set_version(1);
  // The id is set first but comes last, as field 5. 1022 is 7 * 128 + 126, so it is written as FE
  // (126 with the continuation bit), then 07.
  EXPECT_EQ(head.SerializeAsString(), std::string("\x08\x01\x20\x01\x28\xFE\x07"));
  head.set_token("ab");
  // The literal is split because a and b are hex digits and would be drawn into the escape \x02.
  EXPECT_EQ(head.SerializeAsString(), std::string("\x08\x01\x20\x01\x28\xFE\x07\x3A\x02"
                                                  "ab"));
}

// What a server puts into fields that nobody reads must not cost the whole answer.
TEST(Schema, UnreadFieldsTakeRecordsAndNumbers) {
  const int list = MsgAnsChange::descriptor()->FindFieldByName("head_list")->number();
  MsgItemUnit record;
  record.set_item_id(20002);
  const std::string bytes = record.SerializeAsString();
  std::string body;
  // Wire type 2 announces a length and that many bytes. Key and length take one byte each here,
  // which holds for field numbers up to 15 and lengths up to 127.
  body += {static_cast<char>(list << 3 | 2), static_cast<char>(bytes.size())};
  body += bytes;
  // The same field once more, now as a plain number (wire type 0), followed by field 2, `opt`,
  // which must still be read.
  body += {static_cast<char>(list << 3), 7};
  body += {2 << 3, 5};

  MsgAnsChange answer;
  ASSERT_TRUE(answer.ParseFromString(body));
  EXPECT_EQ(answer.opt(), 5);
}

}  // namespace
}  // namespace plorx
