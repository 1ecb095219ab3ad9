#pragma once

#include "engine/base/Ref.h"
#include "net/Request.h"
#include "tables/Row.h"

class MsgAnsNameBook;

namespace plorx {

// The player's place in the name book: 20 stages of five points each. Every point raises an
// attribute of all cards or gives an item.
class NameBook : public Owner {
 public:
  enum Opt { LOAD = 1, TRAIN };
  static constexpr int kPoints = 5;  // of a stage

  static NameBook& getInstance();

  void load(const Reply& reply);
  // The next point. The cards come anew, too: it changes them.
  void train(const Reply& reply);

  void setMsgAns(const MsgAnsNameBook& answer);
  int getmainlel() const { return m_main_level; }  // 0 before the first point
  int getsublel() const { return m_sub_level; }
  // How many points are reached.
  int currentRow() const;
  bool isComplete() const;
  // What the table says of the point reached last: the sums so far, and what the next one takes.
  Row getCurrentRow() const;
  ItemCount getCost() const;

 private:
  int m_main_level = 0, m_sub_level = 0;
};

}  // namespace plorx
