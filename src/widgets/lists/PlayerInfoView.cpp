#include "widgets/lists/PlayerInfoView.h"

#include "engine/scene/Touch.h"
#include "widgets/icons/HeadIcon.h"
#include "widgets/icons/RoleIcon.h"

namespace plorx {
namespace {

constexpr float kAvatarScale = 0.5f, kHeadScale = 0.6f, kGap = 5;

}  // namespace

Ref<PlayerInfoView> PlayerInfoView::pop(const Data& data, Vec2 head) {
  auto view = make<PlayerInfoView>(data);
  const Size size = view->ui["Image_354"]->contentSize();
  const float down = head.y - size.height >= 0 ? -size.height / 2 : size.height / 2;
  view->ui->setPosition(head + Vec2{size.width / 2, down});
  WindowsManager::popup(view);
  return view;
}

PlayerInfoView::PlayerInfoView(const Data& data) : Screen("1rankscene/juesexinxi") {
  for (const char* other : {"Text_Time", "Text_Time_Val", "Panel_Role", "Pnl_Head", "Text_36",
                            "Text_37", "Text_Number"}) {
    ui[other].setVisible(false);
  }
  const Node& place = ui["Pnl_Head"].node();
  const Ref<RoleIcon> avatar = RoleIcon::createRoleIcon(data.headId, data.vip);
  avatar->setScale(kAvatarScale);
  avatar->setPosition(place.position());
  place.parent()->addChild(avatar, place.localZ());

  const bool guild = !data.xmName.empty();
  ui["Text_Name"].setText(data.nickName);
  ui["Text_Title"].setText(txt(guild ? "txt_rankplayerinfo_ssxm" : "txt_not_join_fairyau"));
  ui["Text_Content"].setText(data.xmName);
  ui["Text_TeamTitle"].setText(txt("txt_rankplayerinfo_zgzldw"));
  addTeam(data.history_team);

  const auto anywhere = make<TouchListener>();
  anywhere->onBegan = [this](Touch&) {
    close();
    m_closed();
    return false;
  };
  addTouchListener(anywhere);
}

void PlayerInfoView::addTeam(const std::vector<Card>& team) {
  const Node& place = ui["Panel_Role"].node();
  Vec2 at = place.position();
  for (const Card& card : team) {
    const auto head = HeadIcon::createCardWithId(card.id, HeadIcon::frameOfStage(card.stage));
    head->setScale(kHeadScale);
    head->setLvl("Lv." + std::to_string(card.level));
    head->setPosition(at);
    place.parent()->addChild(head);
    at.x += head->contentSize().width * kHeadScale + kGap;
  }
}

}  // namespace plorx
