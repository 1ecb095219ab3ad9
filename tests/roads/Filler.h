#pragma once

#include <random>
#include <string>

namespace google::protobuf {
class FieldDescriptor;
class Message;
}  // namespace google::protobuf

namespace plorx {

// Fills messages with anything: ids that the tables know and others, operations, nonsense.
class Filler {
 public:
  using Message = google::protobuf::Message;
  // With `extremes`, also the greatest and least numbers that a field or a text can hold, and
  // texts that would fill many screens.
  explicit Filler(unsigned seed, bool extremes = false) : m_random(seed), m_extremes(extremes) {}

  void fill(Message& message);
  // Fills one field in so many anew, at any depth. The operation stays: it says what is answered.
  void spoil(Message& message, unsigned rarity);

 private:
  void fill(Message& message, const google::protobuf::FieldDescriptor* field);
  unsigned below(unsigned end) { return static_cast<unsigned>(m_random() % end); }
  int number();
  std::string text();

  std::mt19937 m_random;
  bool m_extremes;
};

}  // namespace plorx
