/*
 * Fills one layout with either a player's or a guild's details and shows it as a card beside a
 * head. pop() builds the card, places it and hands it to WindowsManager. The constructor chooses
 * the content by `form` and lets both a touch and the back action close the card and then call the
 * close callback.
 */
#include "widgets/lists/PlayerInfoView.h"

#include "engine/scene/Touch.h"
#include "runtime/TimeTexts.h"
#include "widgets/icons/HeadIcon.h"
#include "widgets/icons/RoleIcon.h"

namespace plorx {
namespace {

constexpr float kAvatarScale = 0.5f, kEmblemScale = 0.7f, kHeadScale = 0.6f, kGap = 5;

}  // namespace

void placeBesideHead(Node& card, Vec2 head) {
  const Size size = card.contentSize();
  // Below the head only if the full height fits above y 0. For a card 300 high, a head at y 400
  // puts its middle at 250, while a head at 200 puts it at 350.
  const float down = head.y - size.height >= 0 ? -size.height / 2 : size.height / 2;
  card.setPosition(head + Vec2{size.width / 2, down});
}

void onAnyTouch(Node& layer, std::function<void()> began) {
  const auto anywhere = make<TouchListener>();
  anywhere->onBegan = [began = std::move(began)](Touch&) {
    began();
    // False leaves the touch unclaimed, so it travels on.
    return false;
  };
  layer.addTouchListener(anywhere);
}

Ref<PlayerInfoView> PlayerInfoView::pop(const Data& data, Vec2 head) {
  auto view = make<PlayerInfoView>(data);
  placeBesideHead(view->ui.node(), head);
  WindowsManager::popup(view);
  return view;
}

PlayerInfoView::PlayerInfoView(const Data& data) : Screen("1rankscene/juesexinxi") {
  data.form == Form::Guild ? showGuild(data) : showPlayer(data);
  // m_closed is read when the card closes, so a callback set after pop() has returned is still
  // called.
  const auto leave = [this] {
    close();
    m_closed();
  };
  onAnyTouch(*this, leave);
  bindBack(leave);
}

void PlayerInfoView::showPlayer(const Data& data) {
  ui["Pnl_Head"]
      .put(RoleIcon::createRoleIcon(data.headId, data.vip, RoleIcon::NO_LEVEL, data.title))
      .setScale(kAvatarScale);
  const bool guild = !data.xmName.empty();
  ui["Text_Name"].setText(data.nickName);
  ui["Text_Title"].setText(txt(guild ? "txt_rankplayerinfo_ssxm" : "txt_not_join_fairyau"));
  ui["Text_Content"].setText(data.xmName);
  // The time stands in for the team: neither the team's heading nor its cards are added.
  if (data.form == Form::RecordTime) {
    ui["Text_Time"].setVisible(true);
    ui["Text_Time_Val"].setText(formatCalTime(data.recordTime)).setVisible(true);
    return;
  }
  // Both remaining forms draw `history_team`; they differ only in the heading.
  const bool best = data.form == Form::BestTeam;
  ui["Text_TeamTitle"]
      .setText(txt(best ? "txt_rankplayerinfo_zgzldw" : "txt_rankplayerinfo_dqzfdw"))
      .setVisible(true);
  addTeam(data.history_team);
}

// Uses the player's labels for name and title, hides the content and switches on labels for
// members and notice that showPlayer() leaves alone.
void PlayerInfoView::showGuild(const Data& data) {
  ui["Pnl_Head"].put(HeadIcon::createFairyauHead(data.headId)).setScale(kEmblemScale);
  ui["Text_Name"].setText(data.xmName);
  ui["Text_Title"].setText(txt("txt_rankplayerinfo_cy"));
  ui["Text_Content"].setVisible(false);
  ui["Text_Number"].setText(fill("%d/%d", data.members, data.memberLimit)).setVisible(true);
  ui["Text_36"].setText(fill("【%s】", txt("txt_rank_gonggao"))).setVisible(true);
  ui["Text_37"]
      .setText(data.notice.empty() ? txt("txt_rankplayerinfo_hyjrxm") : data.notice)
      .setVisible(true);
}

// Panel_Role only marks the place: the heads start at its position but hang in its parent.
void PlayerInfoView::addTeam(const std::vector<Card>& team) {
  const Node& place = ui["Panel_Role"].node();
  Vec2 at = place.position();
  for (const Card& card : team) {
    const auto head = HeadIcon::createCardWithId(card.id, HeadIcon::frameOfStage(card.stage));
    head->setScale(kHeadScale);
    head->setLvl("Lv." + std::to_string(card.level));
    head->setPosition(at);
    place.parent()->addChild(head);
    // The content size leaves out the scale, so it is applied here: a head 100 wide moves the next
    // one by 65.
    at.x += head->contentSize().width * kHeadScale + kGap;
  }
}

}  // namespace plorx
