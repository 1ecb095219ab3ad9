#include "features/cave/CavePlunderLayer.h"

#include "features/cave/CaveKinds.h"
#include "features/team/Team.h"
#include "msgcave.pb.h"
#include "ui/WhyNot.h"
#include "widgets/icons/RoleIcon.h"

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

}  // namespace

CavePlunderLayer::CavePlunderLayer() : Screen("1cave/cavePlunder") {
  bindBack("button_close", "关闭掠夺界面", [this] {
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
  ui["raid_cost_lbl"].setText(caves.cave_info().raven_token());
  ui["refresh_cost_lbl"].setText(caves.cave_info().refresh_token());
  ui["label_empty"].setVisible(caves.raven_list().empty());
  for (int target = 1; target <= kBars; ++target) {
    const View bar = ui[fill("diren%d_pos", target)];
    bar.setVisible(target <= caves.raven_list_size());
    if (target > caves.raven_list_size()) continue;
    showTarget(bar, caves.raven_list(target - 1), [this, target] { raid(target); });
  }
}

void CavePlunderLayer::raid(int target) {
  if (refuseFor(m_caves.whyNotRaid())) return;
  challengeWithTeam(
      LEVEL_CAVE, *this,
      [this](const TeamSetting&, const Reply& reply) { m_caves.saveTeam(FIGHT_ATTACK, reply); },
      [this, target] { m_caves.startRaid(target, onAnswer([this] { m_caves.enterFight(); })); });
}

}  // namespace plorx
