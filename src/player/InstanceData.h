#pragma once

#include <memory>
#include <vector>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsInstance;
class MsgChapterInfo;
class MsgChapterUnit;
class MsgReqInstance;
class MsgSectionUnit;

namespace plorx {

// Custom event: all chapters have come anew.
inline constexpr const char* kChaptersEvent = "restart_get_chapter_info";

// The stage family: its requests, and what its answers have said of chapters, star boxes, prize
// stages and the battle that is about to begin.
class InstanceData : public Owner {
 public:
  enum Opt {
    LOAD = 1,
    START,
    RESULT,
    SWEEP,
    BUY,
    START_ELITE,
    RESULT_ELITE,
    BUY_ELITE,
    SWEEP_ELITE,
    STAR_BOX,
    STAR_BOX_ELITE,
  };

  InstanceData();
  ~InstanceData() override;
  static InstanceData& getInstance();

  void sendInstanceReqOpt(Opt opt, const Reply& reply = {});
  void sendInstanceReq(const MsgReqInstance& message, const Reply& reply = {});

  void setInstanceMsg(const MsgAnsInstance& answer);
  const MsgAnsInstance& getInstanceMsg() const { return *m_msg; }
  // Null when it is not held. The stages of a chapter have no enemies here: LevelDataManager takes
  // those.
  const MsgChapterUnit* getChapterUnit(int chapter_id, int kind) const;
  const MsgSectionUnit* getSectionUnit(int prize_kind, int stage_id) const;
  enum StarBox { BOX_NOT_EARNED, BOX_WAITS, BOX_CLAIMED };
  // The chapters of a map in which a star box waits for him.
  std::vector<int> chaptersWithBox(int kind) const;
  void clearSectionInfo();
  int getSwapGold() const;  // premium currency for a sweep without a token

 private:
  const MsgChapterInfo& chaptersOf(int kind) const;
  void merge(MsgChapterInfo& held, const MsgChapterInfo& answer, bool withStarBoxes);

  std::unique_ptr<MsgAnsInstance> m_msg;
};

}  // namespace plorx
