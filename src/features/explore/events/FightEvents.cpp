// The seven events that lead to a battle.
#include "features/explore/board/ExploreLayer.h"
#include "features/explore/EventInfo.h"
#include "features/explore/events/Events.h"
#include "features/explore/ExploreData.h"
#include "features/explore/RewardView.h"
#include "features/fight/Fight.h"
#include "features/team/Team.h"
#include "msgexplore.pb.h"
#include "names/originalRes_background.h"
#include "player/BattleTeam.h"
#include "tables/columns/Units.h"
#include "tables/Rows.h"
#include "widgets/cards/EnemyHeads.h"
#include "widgets/icons/HeadIcon.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/icons/RoleIcon.h"

namespace plorx {
namespace {

using Event = ExploreEventLayer;

// The result_type that wordsOfOutcome has no words for: after such a fight showFightReward shows
// just the items.
constexpr int kOrdinaryOutcome = 2;
constexpr float kSlotScale = 0.85f;

// --- the battle ---

void startBattle() {
  // Takes everything about the enemy from the stored answer, which is why it needs no arguments
  // and can be handed over as a plain function. If that answer lacks the player's team or the
  // enemy list, no battle starts.
  const MsgEventUnit& unit = Event::unit();
  if (!unit.has_attack_team() || !unit.has_enemy_list()) return;
  BattleSetup setup = BattleSetup::against(fight_type_tansuoPVE, unit.enemy_list(), res::cj_026);
  if (unit.has_summon_card_info()) setup.level.setSummonInfo(unit.summon_card_info());
  BattleTeam::getInstance().mark(BattleTeam::ExploreEventLayer);
  enterBattle(setup);
}

// Hands challengeWithTeam two steps: `send`, which asks ExploreData to prepare the fight for this
// board's difficulty, event type and dice number, and startBattle. The chosen TeamSetting is not
// used by `send`. The lambda holds the event by reference, so the event must still be there when
// it runs.
void challenge(Event& event) {
  const auto send = [&event](const TeamSetting&, const Reply& reply) {
    ExploreData::getInstance().prepareFight(event.board.getDiffcult(), event.type,
                                            event.board.getDicenum(), reply);
  };
  challengeWithTeam(LEVEL_EXPLORE_PVE, event, send, startBattle);
}

// --- the opponents ---

// Slots beyond the list are hidden; one whose entry has no id stays empty.
template <class List, class Show>
void fillSlots(const View& view, std::string_view prefix, const List& list, Show show) {
  // Slots and entries advance together. With four slots and two entries the first two are shown
  // and filled and the last two hidden; entries beyond the last slot are dropped.
  auto next = list.begin();
  for (const View& slot : view.all(prefix)) {
    slot.setVisible(next != list.end());
    if (next != list.end()) show(slot, *next++);
  }
}

// The first card of the enemy list stands for the boss. With an empty list the "boss" part is
// hidden and the labels are left alone, since there is no card to look up.
void showBoss(const View& view) {
  const auto& cards = Event::unit().enemy_list().card_list();
  view["boss"].setVisible(!cards.empty());
  if (cards.empty()) return;
  const Row row = unitRow(cards[0].id());
  view["mingZi_lbl"].setText(row.text(KPJC_MingZi));
  view["dengJi_lbl"].setText(fill("LV.%d", cards[0].level()));
  view["wuXing_img"].setPicture(fill("img_ty_wxsx_%d.png", row.whole(KPJC_WuXing)));
  view["zhanWei_img"].setPicture(fill("img_ty_zhanwei_%d.png", row.whole(KPJC_ZhanWei)));
  view["zhiYe_img"].setPicture(fill("img_ty_zhiye_%d.png", row.whole(KPJC_ZhiYeDingWei)));
}

// The opponent is another player here, so head, name and guild come from the answer's role_info
// and not from the unit table. An empty guild name is replaced by the words for having joined
// none.
void showRival(const View& view) {
  const MsgOtherRoleInfo& rival = Event::unit().role_info();
  view["touXiang"].put(RoleIcon::createRoleIcon(rival.head(), rival.vip_level()));
  view["mingZi_lbl"].setText(rival.nick_name());
  view["xianMengMing_lbl"].setText(rival.fairyau_name().empty() ? txt("txt_not_join_fairyau")
                                                                : rival.fairyau_name());
}

// Picks the layout by event type and fills what only that layout has: nothing more for the first
// pair, the boss for the second. Each type not named here lands in the default and shows a rival,
// so a new event without a rival needs its own case.
View showKindOfView(Event& event) {
  switch (event.type) {
    case ExploreData::eLUYUQIXI:
    case ExploreData::NiRenShiLian:
      return event.showView("1explore/xuanguan_3");
    case ExploreData::eWUHUNJUEXING:
    case ExploreData::eHISTORY: {
      const View view = event.showView("1explore/xuanguan_2");
      showBoss(view);
      return view;
    }
    default: {
      const View view = event.showView("1explore/xuanguan_1");
      showRival(view);
      return view;
    }
  }
}

// Fills what the three layouts share. Each of them must therefore carry the title, description,
// picture, the enemy_ and reward_ slots and the challenge button under these names.
void showOpponents(Event& event) {
  const View view = showKindOfView(event);
  const EventInfo info = EventInfo::of(event.type);
  view["biaoTi_lbl"].setText(info.name);
  view["miaoShu_lbl"].setText(info.description);
  view["shiJian_img"].setPicture(info.picture);
  fillSlots(view, "enemy_", Event::unit().enemy_list().card_list(),
            [](const View& slot, const MsgCardUnit& card) {
              if (card.id() <= 0) return;
              putHead(slot, card.id(), HeadIcon::frameOfStage(card.stage()), kSlotScale);
            });
  fillSlots(view, "reward_", Event::items(), [](const View& slot, const AwardItemStruct& item) {
    if (item.item_id <= 0) return;
    slot.put(ItemIcon::create(item.item_id, item.item_count)).setScale(kSlotScale);
  });
  view["tiaoZhan_btn"].bindBTN("点击挑战按钮", [&event] { challenge(event); });
  // Closing reports -1 for NiRenShiLian and 0 for the others.
  event.allowClosing(event.type == ExploreData::NiRenShiLian ? Event::kClosedTrial
                                                             : Event::kClosed);
}

// --- without a battle ---

std::string wordsOfOutcome(int outcome) {
  // 2 is absent and, like any number not listed, gives an empty string; 3 gives
  // txt_ExploreScene_error_3.
  constexpr std::pair<int, const char*> kWords[] = {{1, "txt_ExploreScene_error_1"},
                                                    {3, "txt_ExploreScene_error_3"},
                                                    {4, "txt_ExploreScene_error_4"},
                                                    {5, "txt_ExploreScene_error_5"}};
  for (const auto& [known, words] : kWords) {
    if (known == outcome) return txt(words);
  }
  return "";
}

// Has the same signature as Event::showItems, so that announcePass can take either of them as its
// showGain.
void showMountainOutcome(Callback<> then) {
  popup<RewardView>(wordsOfOutcome(Event::unit().result_type()), Event::items(), std::move(then));
}

// Two popups in a row: the first only announces the pass and carries no awards, and its end opens
// showGain, whose end runs `end`. The items are read when showGain runs, not when the first popup
// opens. Both steps are bound to the event through then().
void announcePass(Event& event, void (*showGain)(Callback<>), View::Call end) {
  popup<RewardView>(txt("txt_ExploreEventLayer_dzmy"), Awards{},
                    event.then([showGain, end = event.then(std::move(end))] { showGain(end); }));
}

void pass(Event& event) {
  // These two types still have to report kDone, and their popups wait until the report is
  // accepted, because the items shown are those of the stored answer.
  const bool mountain = event.type == ExploreData::ZhanShanWeiWang;
  if (mountain || event.type == ExploreData::YiMaXiaoZhan) {
    return event.report(Event::kDone, [&event, mountain] {
      announcePass(event, mountain ? showMountainOutcome : Event::showItems,
                   [&event] { event.overCheck(); });
    });
  }
  // The others were settled with the move.
  announcePass(event, Event::showItems, [&event] {
    // The move is settled in ExploreData before the board is refreshed, and overCheck comes last,
    // after the board shows the result.
    ExploreData::getInstance().settleMove(event.board.getDiffcult(), event.board.view().tile());
    event.board.refreshUI();
    event.overCheck();
  });
}

}  // namespace

// A spared event skips the opponents' view, and with it the team choice and the battle. The inn
// comes through here too once its talk has ended in a fight.
void startFight(ExploreEventLayer& event) { event.spared ? pass(event) : showOpponents(event); }

// Gets no event, so the type is taken from ExploreData. For ZhanShanWeiWang a result_type of 3
// brings its words together with the items, while 2 brings the items alone, as for the other
// events.
void showFightReward(Callback<> then) {
  const bool told = ExploreData::getInstance().eventId == ExploreData::ZhanShanWeiWang &&
                    Event::unit().result_type() != kOrdinaryOutcome;
  told ? showMountainOutcome(std::move(then)) : Event::showItems(std::move(then));
}

}  // namespace plorx
