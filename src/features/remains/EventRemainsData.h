#pragma once

#include <memory>
#include <string>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsGoddess;
class MsgGoddessInfo;
class MsgReqGoddess;

namespace plorx {

// The remains event with its five stages, numbered from 1. A run of a stage is a series of fights;
// before each one the player picks one of the offered cards to join the run's team.
class EventRemainsData : public Owner {
 public:
  enum Opt {
    GET_INFO = 1,
    BUY_ATK_TIMES_COUNT,  // resets the selected stage, free or paid
    BEFORE_FIGHT,
    AFTER_FIGHT,
    REFRESH_CARD,
    SELECT_TEAM,
    SETTING_ATTACK_ITEM,
    GET_AWARD_SOUL,
    GET_PASS_AWARD,
  };
  enum Reset { RESET_NOT_NEEDED, RESET_FREE, RESET_PAID };
  // What a stage's button does.
  enum Step { CLAIM_AWARD, RESET, CHOOSE_CARD };
  // So many of the boxes at a run's end, as the player is told of them.
  struct BoxOffer {
    int price;  // premium currency
    int items;
    bool asks;  // before it is sent
    friend bool operator==(const BoxOffer&, const BoxOffer&) = default;
  };

  EventRemainsData();
  ~EventRemainsData() override;
  static EventRemainsData& getInstance();

  // All requests are about the selected stage; 0 is none yet.
  int getCurrentSelectStage() const { return m_current_selectStage; }
  void setCurrentSelectStage(int stage) { m_current_selectStage = stage; }

  void eventRemainsMsgReqOpt(Opt opt, const Reply& reply = {});
  // The tutorial's own fight ends with an answer about the tutorial as well.
  void eventRemainsMsgReq(MsgReqGoddess message, const Reply& reply = {});
  // The offered card counts from 1; 0 is no card, treasure or rune.
  void startFight(int card, int trump, int rune, const Reply& reply = {});
  void openSoulBoxes(int count, const Reply& reply = {});

  void setMsgAns(const MsgAnsGoddess& answer);
  const MsgAnsGoddess& getMsgAns() const { return *m_msg_ans; }
  // An empty one for a stage that the server has not told of.
  const MsgGoddessInfo& getStageInfo(int stage) const;
  bool isKnown(int stage) const { return findStage(stage) != nullptr; }

  // The tutorial leads into the first stage, open or not.
  static bool isTutorial(int stage);
  Step nextStep(int stage) const;
  // Follows rules of its own, so it need not name the next step.
  std::string buttonText(int stage) const;
  // The first whose boxes wait to be opened; 0 for none.
  int stageWithBoxes() const;
  BoxOffer boxOffer(int boxes) const;
  Reset resetKind(int stage) const;
  // Why not, as a text for the player; empty when he may.
  std::string whyNotReset(int stage) const;
  std::string whyNotFight(int stage, int card) const;
  // The red point: the reward of a finished run waits.
  bool hasPassAward() const;

  int lastStage = 0;  // whose button has last opened the card selection

 private:
  MsgGoddessInfo* findStage(int stage) const;

  std::unique_ptr<MsgAnsGoddess> m_msg_ans;
  int m_current_selectStage = 0;
};

}  // namespace plorx
