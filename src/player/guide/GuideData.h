#pragma once

#include <memory>
#include <set>
#include <vector>

#include "engine/base/Ref.h"
#include "net/Request.h"
#include "tables/Row.h"

class MsgAnsGuide;

namespace plorx {

// The tutorial as the server keeps it: which guides are finished, and what they gave.
class GuideData : public Owner {
 public:
  enum Opt { GetInfo = 1, FinishForce, GetTeam, FinishTipGuide, GetAward };
  using Items = std::vector<ItemCount>;

  GuideData();
  ~GuideData() override;
  static GuideData& getInstance();

  // Every operation but GetInfo names a guide; others are errors of the caller.
  void reqGuide(Opt opt = GetInfo, int guide = 0, const Reply& reply = {});

  // FinishForce or FinishTipGuide, as the id says, unless the same is on its way already.
  void report(int guide, const Reply& reply = {});
  bool isReporting() const { return !m_reported.empty(); }

  void setMsgGuide(const MsgAnsGuide& answer);
  const MsgAnsGuide& getMsgGuide() const { return *m_ansguide; }

  // What the last finished guide of each track gave, until it has been shown.
  const Items& getForcetypeItem() const { return forceGuideItem; }
  const Items& getTiptypeItem() const { return tipGuideItem; }
  void clearPrizeItem();

 private:
  std::unique_ptr<MsgAnsGuide> m_ansguide;
  std::set<int> m_reported;  // and neither answered nor refused yet
  Items forceGuideItem, tipGuideItem;
};

}  // namespace plorx
