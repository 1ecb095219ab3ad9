#pragma once

#include <span>

namespace google::protobuf {
class Message;
}

namespace plorx {

// What is said under one message id. Ids without a family (1047) may arrive; their bodies mean
// nothing to the client.
struct MessageFamily {
  int id;
  const char* name;                          // msgType_<name>
  const google::protobuf::Message* request;  // empty ones; null where the server speaks unasked
  const google::protobuf::Message* answer;
  // Needs no route: each answer is whole, and its readers ask the connection for the last one.
  bool readInPlace = false;

  // By id.
  static std::span<const MessageFamily> list();
  // Null when the id has none.
  static const MessageFamily* find(int id);
};

}  // namespace plorx
