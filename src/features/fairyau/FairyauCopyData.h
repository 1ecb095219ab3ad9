#pragma once

#include <memory>
#include <string>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsFairyauCopy;
class MsgCopyData;
class MsgCopyTeam;
class MsgPartUnit;
class MsgReqFairyauCopy;

namespace plorx {

// The guild's dungeon. All members wear the same enemies down, one at a time.
class FairyauCopyData : public Owner {
 public:
  enum Opt { GetInfo = 1, ResetCopy, SetAttackTeam, CheckSection, FightSection, Result };
  enum Status { NOT_OPEN, OPEN, FINISHED };  // of chapters and stages
  enum Verdict { ACCEPTED, TIMED_OUT, CHEATED };

  FairyauCopyData();
  ~FairyauCopyData() override;
  static FairyauCopyData& getInstance();

  // --- requests ---
  void getInfo(const Reply& reply);
  void resetChapter(int chapter, const Reply& reply);
  void setAttackTeam(const MsgCopyTeam& team, const Reply& reply);
  void checkSection(int chapter, int part, const Reply& reply);
  void fightSection(int chapter, int part, const Reply& reply);
  // Also for the result of a fight, which forgets what the last one brought.
  void copyMsgReq(const MsgReqFairyauCopy& message, const Reply& reply = {});

  // --- answers ---
  void setMsgCopyAns(const MsgAnsFairyauCopy& answer);
  const MsgAnsFairyauCopy& getMsgFairyauCopy() const { return *m_msg; }
  // Chapters count from 1. Null for one that the guild's level or the server keeps closed.
  const MsgCopyData* openChapter(int chapter) const;
  // `index` counts from 1 within the chapter. Null when the server has not told of it.
  const MsgPartUnit* stage(int chapter, int index) const;
  // Why not, as a text for the player; empty when he may.
  std::string whyNotFight() const;

  int current_chapter = 0;  // the one that is being looked at

 private:
  void reqSection(Opt opt, int chapter, int part, const Reply& reply);

  std::unique_ptr<MsgAnsFairyauCopy> m_msg;
};

}  // namespace plorx
