/*
 * Shows up to five raid targets and leads from a chosen one into its battle. The bars are drawn
 * from the list in CaveData, and drawn again when the raid targets event comes. A raid first
 * passes the check for a reason against it, then the team setup, which saves the attack team, and
 * then the request that names the target by its place. Its answer opens the fight.
 */
#include "features/cave/CavePlunderLayer.h"

#include "engine/scene/Subject.h"
#include "features/cave/CaveKinds.h"
#include "features/team/Team.h"
#include "msgcave.pb.h"
#include "ui/Tell.h"
#include "ui/WhyNot.h"
#include "widgets/icons/RoleIcon.h"
#include "widgets/Outdated.h"
#include "widgets/Price.h"

namespace plorx {
namespace {

constexpr int kBars = 5;
constexpr int kTruce = 1;

void showTarget(const View& bar, const MsgCaveRavenUnit& target, View::Call raid) {
  const CaveKind& looks = CaveKind::ofCave(target.id());
  bar["name_lbl"].setText(target.role_name());
  bar["power_lbl"].setText(target.fighting());
  bar["kind_lbl"].setText(txt(looks.title));
  bar["kind_img"].setPicture(looks.icon);
  bar["resource_img"].setPicture(looks.resourceIcon);
  bar["head_pos"].put(RoleIcon::createRoleIcon(target.head(), target.vip_level()));
  const bool truce = target.status() == kTruce;
  bar["raid_btn"].bindBTN(truce ? "点击掠夺免战" : "点击掠夺按钮", std::move(raid));
  bar["raid_btn"].setText(txt(truce ? "txt_mianzhanzhong" : "txt_lueduo")).setEnabled(!truce);
}

// The list may have changed while he has set his team. 0 when the target is in it no more.
int placeOf(const MsgAnsCave& caves, const MsgCaveRavenUnit& target) {
  // Places count from 1, as in startRaid. The gid, the name and the cave id must all agree, so
  // another cave of the same player is not taken for the chosen one.
  for (int place = 1; const MsgCaveRavenUnit& listed : caves.raven_list()) {
    if (listed.gid() == target.gid() && listed.role_name() == target.role_name() &&
        listed.id() == target.id()) {
      return place;
    }
    ++place;
  }
  return 0;
}

}  // namespace

CavePlunderLayer::CavePlunderLayer() : Screen("1cave/cavePlunder") {
  bindBack("button_close", "关闭掠夺界面", [this] {
    // This flag outlives the panel. If it is still set when a CaveScene is built, the scene opens
    // the panel again, so closing by hand has to clear it.
    m_caves.isOpenPlunder = false;
    close();
  });
  ui["refresh_btn"].bindBTN("刷新掠夺列表", [this] {
    if (refuseFor(m_caves.whyNotRaid())) return;
    m_caves.reqCaveOpt(CaveData::REFRESH_RAVEN_LIST, onAnswer([this] { showTargets(); }));
  });
  // A target is sent as its place in the list, so the bars must never be older than that.
  on(kRaidTargetsEvent, [this] { showTargets(); });
  showTargets();
}

void CavePlunderLayer::showTargets() {
  const MsgAnsCave& caves = m_caves.getMsgAns();
  const auto tokens = [this] { return m_caves.getMsgAns().cave_info().token_num(); };
  showPrice(ui["raid_cost_lbl"], tokens, caves.cave_info().raven_token());
  showPrice(ui["refresh_cost_lbl"], tokens, caves.cave_info().refresh_token());
  ui["label_empty"].setVisible(caves.raven_list().empty());
  for (int target = 1; target <= kBars; ++target) {
    const View bar = ui[fill("diren%d_pos", target)];
    bar.setVisible(target <= caves.raven_list_size());
    if (target > caves.raven_list_size()) continue;
    // Targets count from 1 and the list from 0: bar 1 shows entry 0.
    const MsgCaveRavenUnit& listed = caves.raven_list(target - 1);
    bar->attach<Subject>().id = listed.gid();
    // The button keeps its own copy of the target, because the list entry may be gone once a newer
    // answer has been taken in.
    showTarget(bar, listed, [this, listed] { raid(listed); });
  }
}

void CavePlunderLayer::raid(const MsgCaveRavenUnit& target) {
  if (refuseFor(m_caves.whyNotRaid())) return;
  const auto ask = [this] { m_caves.reqCaveOpt(CaveData::GET_INFO, onAnswer({}, {})); };
  const auto start = [this, ask, target] {
    // The place is looked up only now, after the team setup: a target that was third may have
    // become first, and the old number would name somebody else.
    const int place = placeOf(m_caves.getMsgAns(), target);
    if (place == 0) return tell("txt_opponent_gone");
    m_caves.startRaid(place, onAnswer([this] { m_caves.enterFight(); }, outdated(ask)));
  };
  challengeWithTeam(
      LEVEL_CAVE, *this,
      [this](const TeamSetting&, const Reply& reply) { m_caves.saveTeam(FIGHT_ATTACK, reply); },
      start);
}

}  // namespace plorx
