#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsDivine;
class MsgDivineUnit;

namespace plorx {

// The fortune of the day: two phrases, bonuses for parts of the game, and things to avoid. The
// server draws it, applies it and renews it.
class DivineData : public Owner {
 public:
  enum Opt { CURRENT = 1, DIVINE_ANEW };
  // Custom event: an answer has been taken in.
  static constexpr const char* kChanged = "divine_changed";

  DivineData();
  ~DivineData() override;
  static DivineData& getInstance();

  void sendDivineReq(Opt opt, const Reply& reply = {});

  void setMsgAns(const MsgAnsDivine& answer);
  const MsgAnsDivine& getMsgAns() const { return *m_msg_ans; }

  // 0 before the first fortune.
  int get_left_id() const;
  int get_right_id() const;
  int get_consume_gold() const;  // premium currency for a new one
  int64_t secondsToRenewal() const;
  // The fortune's picture, 1 to 5; 0 for none.
  int picture() const;
  // In words; "" for an id that the tables lack.
  std::string leftPhrase() const;
  std::string rightPhrase() const;
  std::vector<std::string> thingsToAvoid() const;

  // Every part of the game is favoured: one line says so.
  bool favoursAll() const;
  // What a bonus favours, and how; "" for a part that this client does not know.
  static std::string moduleText(const MsgDivineUnit& bonus);
  static std::string effectText(const MsgDivineUnit& bonus);

 private:
  std::unique_ptr<MsgAnsDivine> m_msg_ans;
};

}  // namespace plorx
