#pragma once

#include <memory>
#include <string>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsExplore;
class MsgReqExplore;

namespace plorx {

// The exploration: six boards of a hundred tiles, an event on each. Difficulties and tiles count
// from 1.
class ExploreData : public Owner {
 public:
  static constexpr int kDifficulties = 6, kLastTile = 100;

  enum Opt {
    INFO = 1,
    PREPARE,
    THROW,
    STEP_DIE,
    USE_CHANGE_CARD,
    FIGHT_TEAM,
    EVENT_RESULT,
    FINISH,
    RESET,
    BUY_CHANGE_CARD,
  };
  enum Event {
    eNULL,
    eWUHUNJUEXING,    // a dialogue, then a fight with one card
    eSHENJIEQUSHI,    // a dialogue
    eYUNYOUXIAOFAN,   // the pedlar
    eXIANRENZHIDIAN,  // a dialogue
    eXUNHUOBAOWU,     // a treasure box
    eLUYUQIXI,        // an ambush
    eXIALUXIANGFENG,  // another player's team
    eTIANGUANCIFU,    // one of several gifts
    eVENDARISPINTU,   // a jigsaw
    eOVER,            // to the last tile
    eSPACE,           // a small gain
    eSHIT_GOD,        // bad luck
    eLUCK_GOD,        // good luck
    eRANDOM,          // a teleport
    eTREE,            // a fruit tree
    eHISTORY,         // a fight in ruins
    RandomEvent,      // a line of text with its gain
    YiMaXiaoZhan,     // an inn that may end in a fight
    NiRenShiLian,     // a trial, paid by summons killed
    ZhanShanWeiWang,  // a fight for a hill
  };

  // What has become of a tile's event.
  struct EventResult {
    int event = eNULL;
    int result = 0;    // 1 done, 0 closed; some events have values of their own
    int steps = 0;     // of the move that led there
    int purchase = 0;  // the pedlar's: which one of this visit
  };

  ExploreData();
  ~ExploreData() override;
  static ExploreData& getInstance();

  // For an operation without fields of its own, or with a difficulty.
  void sendReq(Opt opt, int difficulty = 0, const Reply& reply = {});
  void useStepDie(int difficulty, int steps, const Reply& reply = {});
  void useChangeCard(int change_id, const Reply& reply = {});
  void buyChangeCard(int change_id, const Reply& reply = {});
  // Answered once the role's change has come as well.
  void reportEvent(int difficulty, const EventResult& result, const Reply& reply = {});

  // An event's fight: its team, as the team setup made it, and when it is over how it has ended.
  void prepareFight(int difficulty, int event, int steps, const Reply& reply = {});
  void reportFight(MsgReqExplore outcome, const Reply& reply = {});

  void setAnsMsg(const MsgAnsExplore& answer);
  const MsgAnsExplore& getAnsMsg() const { return *m_ansmsg; }
  void clearHistory();
  // The pedlar has no more of these. Not every answer tells his goods.
  void noteSold(int goods);
  // For a move that the server has settled at once: no later answer brings its step.
  void settleMove(int difficulty, int tile);
  // The stored answer as it was when the prepared board was finished; null before.
  const MsgAnsExplore* summary() const { return m_summary.get(); }

  // The tile on which the difficulty's hero stands, 0 before his first move.
  int stepOf(int difficulty) const;
  // The same as a percentage for the list of difficulties: none for one that is closed or that the
  // server has not counted.
  int progressOf(int difficulty) const;
  // The event of a tile of the board that was prepared.
  int eventOf(int tile) const;
  bool isOpen(int difficulty) const;
  bool skipsFight() const;
  int changeCard() const;
  int resetPrice(int difficulty) const;
  // Why not, as a text for the player; empty when the server may be asked.
  std::string whyNotReset() const;
  std::string whyNotChange(int change_id) const;

  int m_iCurentDiffcult = 0;      // of the board opened last; 0 leads to the list
  bool m_bCombatVictory = false;  // the last fight brings its reward
  int eventId = eNULL;            // whose screen was opened last

 private:
  void send(const MsgReqExplore& message, const Reply& reply);

  std::unique_ptr<MsgAnsExplore> m_ansmsg, m_summary;
  std::unique_ptr<MsgReqExplore> m_reqmsg;  // what the fight that goes on is about
};

}  // namespace plorx
