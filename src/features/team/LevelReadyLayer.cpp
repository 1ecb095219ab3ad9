/*
 * Runs the team setup screen on top of a TeamDraft, which holds the rules while this code draws
 * and asks. A tap changes the draft, and showTeam() then redraws figures, slots and grid from it.
 * Friends' cards come later with a server answer and are kept apart in m_lent. press() checks the
 * team and may ask a question; confirm() writes the scratch slot and then either saves a defence
 * or plays the setting out and calls onOk. The tutorial leads the player through the same taps.
 */
#include "features/team/LevelReadyLayer.h"

#include <algorithm>

#include "features/team/LoadoutPicker.h"
#include "msgcard.pb.h"
#include "msgcomm.pb.h"
#include "names/audio_sys.h"
#include "net/Poll.h"
#include "net/QKMessage.h"
#include "player/CardData.h"
#include "player/Modules.h"
#include "player/RoleRequest.h"
#include "tables/columns/Skills.h"
#include "tables/columns/System.h"
#include "tables/GameData.h"
#include "tables/SkillLook.h"
#include "ui/dialogs/CommonDialogLayer.h"
#include "ui/Grid.h"
#include "ui/Tell.h"
#include "widgets/cards/CardLooks.h"
#include "widgets/guide/Guidance.h"
#include "widgets/icons/HeadIcon.h"
#include "widgets/icons/ItemLooks.h"
#include "widgets/team/StandingFigure.h"

namespace plorx {
namespace {

constexpr int kColumns = 4;
constexpr double kSettingOutSeconds = 0.4, kNewsSeconds = 1.5;
const std::vector<std::string> kTabs{"tab_1", "tab_2", "tab_3", "tab_4", "tab_5"};

int currentGuide() { return GuideManager::getInstance().getCurrentGuideId(); }

std::string rowOf(const HeroData& card) {
  constexpr const char* kRows[] = {"txt_team_tab_front", "txt_team_tab_middle",
                                   "txt_team_tab_back"};
  // Priorities 1 to 3 pick kRows[0] to kRows[2]; another value gives an empty text instead of a
  // read outside the array.
  const int row = card.positionPriority;
  return row >= 1 && row <= std::ssize(kRows) ? txt(kRows[row - 1]) : "";
}

// On the city's wall nobody may fight behind the enemies or divide himself.
bool losesGreatSkill(const HeroData& card, int kind) {
  if (kind != LEVEL_DEFENSE && kind != LEVEL_DEFENSE_EXT) return false;
  GameData& tables = GameData::getInstance();
  return std::ranges::any_of(card.skills, [&](const HeroData::Skill& skill) {
    const Row row = tables.getJiNengCSVFile().getRowDataByKey(skill.id);
    // Both must hold: the table forbids the skill here, and it is an active one. One such skill is
    // enough for the note on the card.
    return row.whole(JNCSV_IS_FORBIDDEN_SWXQ) == 1 && readSkillLook(tables, skill.id).active;
  });
}

void showSlot(const View& place, const TeamDraft::Slot& slot, const Loadout& thing,
              const char* caption) {
  // An Absent slot is hidden but still filled below, which does no harm to the view; a Locked one
  // returns early, so `thing` is not drawn for it.
  place.setVisible(slot.state != TeamDraft::Slot::Absent);
  if (slot.state == TeamDraft::Slot::Locked) return LoadoutSlot{place}.showLocked(txt(caption));
  LoadoutSlot{place}.show(thing, txt(caption));
}

}  // namespace

// m_request is declared before m_draft and so is filled first; the draft reads kind and side from
// it, not from the parameter that has been moved from.
LevelReadyLayer::LevelReadyLayer(TeamRequest request)
    : Screen("1level/beizhan"),
      m_request(std::move(request)),
      m_draft(m_request.kind, m_request.side),
      m_list(GridView::create(ui["cards"], ui["card"], kColumns)) {
  bindBack("button_close", "关闭", [this] { closeAfter([this] { m_request.onCancel(); }); });
  const bool defence = m_draft.isDefence();
  ui["label_title"].setText(txt(defence ? "txt_team_defence" : "txt_team_attack"));
  ui["button_confirm"].setText(txt(defence ? "txt_team_save" : "txt_team_fight"));
  ui["button_confirm"].bindBTN("战斗", [this] { press(); }).setClickEffect(res::startfight_mp3);
  ui["treasure"]["slot"].bindTouch("法宝", [this] { tapTreasure(); });
  ui["rune"]["slot"].bindTouch("符箓", [this] { tapRune(); });
  ui.at("tab_", kFriends).setVisible(m_draft.takesFriend());
  ui.bindTabs(kTabs, kAll, "卡牌页签", [this](int tab) {
    showTab(tab);
    return true;
  });
  // The tab comes first because it gives the grid its cards, and showTeam() ends with a reload of
  // that grid.
  showTab(kAll);
  showTeam();
  if (m_draft.takesFriend()) {
    askFriends();
    // After a refusal the friends' cards are fetched again, but only while one of them is in the
    // team, since it may no longer be on offer.
    on<int>(kRefusedEvent, [this, ask = polling([this] { askFriends(); })](int) {
      if (std::ranges::any_of(m_draft.cards(), &HeroData::isFriendKp)) ask();
    });
  }

  // Waits until the figures have finished their entrance. The callback handed out presses with
  // byHand false, so it gets past the question of press() but not past its other checks.
  ui.after("entered", StandingFigure::kEffectSeconds, [this] {
    const Callback<> setOut{this, [this] { press(false); }};
    m_request.onShown(setOut);
  });
  // lead() calls playsGuide without testing it, so guides are followed only if the mode has
  // supplied that function.
  if (m_request.playsGuide) {
    followGuide(ui, [this](int guide) { return lead(guide); }, ui["button_close"]);
  }
}

LevelReadyLayer::~LevelReadyLayer() = default;

void LevelReadyLayer::askFriends() {
  CardData::getInstance().sendReq(
      roleRequest<MsgReqCard>(CardData::FRIENDS_AID), toShow([this] {
        // The list is rebuilt from nothing, so a repeated answer adds no duplicates. Its cards are
        // new objects, however, and the draft compares cards by address; renewLentMember()
        // therefore has to exchange a lent card that is already placed.
        m_lent.clear();
        for (const auto& [name, cards] : CardData::getInstance().getFriendCardList()) {
          for (const MsgCardUnit& card : cards) {
            m_lent.push_back(HeroData::createFriendHeroData(card, name));
          }
        }
        std::ranges::stable_sort(m_lent, std::greater(), &HeroData::fight);
        renewLentMember();
        // Another tab is left alone, as showTab() would throw its list back to the top.
        if (m_tab == kFriends) showTab(kFriends);
      }));
}

void LevelReadyLayer::renewLentMember() {
  const auto member = std::ranges::find_if(m_draft.cards(), &HeroData::isFriendKp);
  if (member == m_draft.cards().end()) return;
  // A reference of its own, because remove() erases the element behind `member` while the card is
  // still needed for the message.
  const Ref<HeroData> card = *member;
  // Compared by the friend's name and the card's id, because the fresh list holds different
  // objects for the same cards.
  const auto offered = std::ranges::find_if(m_lent, [&card](const Ref<HeroData>& one) {
    return one->friendRoleName == card->friendRoleName && one->getObjectId() == card->getObjectId();
  });
  m_draft.remove(*card);
  if (offered != m_lent.end()) {
    m_draft.place(*offered);
  } else {
    // Once he has read the refusal, which does not name it.
    const std::string news =
        plorx::fill(txt("txt_team_withdrawn_fmt"), *card->friendRoleName, rankedName(*card));
    // Tries again until nothing covers the screen, and stops itself before showing the tip, so
    // that it appears once.
    ui.every("withdrawn", 0, [this, news] {
      if (isCovered(ui.node())) return;
      ui.stop("withdrawn");
      TipsHelper::createPopTipsView(news, kNewsSeconds);
    });
  }
  showTeam();
}

void LevelReadyLayer::showTab(int tab) {
  m_tab = tab;
  CardList cards = tab == kFriends ? m_lent : m_draft.candidates();
  if (tab != kAll && tab != kFriends) {
    // Tabs 2 to 4 stand for priorities 1 to 3: tab 3 keeps the cards whose positionPriority is 2.
    // All and friends are not filtered.
    std::erase_if(cards, [tab](const auto& card) { return card->positionPriority != tab - kAll; });
  }
  ui["label_empty"]
      .setText(txt(tab == kFriends ? "txt_team_no_lender" : "txt_team_no_card"))
      .setVisible(cards.empty());
  // The list is moved away here, so whether it is empty had to be read before.
  m_list->show(std::move(cards),
               [this](const View& cell, const Ref<HeroData>& card, int) { showCard(cell, card); });
  m_list->jumpToTop();
}

void LevelReadyLayer::showCard(const View& cell, const Ref<HeroData>& card) {
  const bool placed = m_draft.has(*card), fallen = m_draft.isFallen(*card);
  HeadIcon& head = cell["head"].put(HeadIcon::createCardWithHero(card.get()));
  head.setLvl(std::to_string(card->heroLevel));
  head.setWuxing(pictureOf(ElementSprieteTable, card->wuXing));
  if (fallen) head.setIconGray();
  cell["name"].setText(rankedName(*card));
  cell["power"].setText(card->fight);
  const std::string row =
      rowOf(*card) +
      (losesGreatSkill(*card, m_request.kind) ? txt("txt_team_great_skill_off") : "");
  // One note at a time: the friend's name goes before the mark of the fallen, and that before the
  // row with its warning about the skill.
  cell["note"].setText(card->friendRoleName.value_or(fallen ? txt("txt_team_fallen") : row));
  cell["tick"].setVisible(placed);
  const int cave = m_draft.caveOf(*card);
  cell["cave"].setPicture(caveBadge(cave)).setVisible(cave > 0);
  cell["card_panel"].setSkin(placed ? "chosen" : "row");
  cell["card_panel"].bindTouch("选择卡牌", [this, card] { tapCard(card); });
}

// Has to follow each change of the members: the grid is reloaded too, because showCard() takes
// tick, skin and cave badge from the draft.
void LevelReadyLayer::showTeam() {
  showFigures();
  showSlots();
  ui["label_count"].setText(
      fill(txt("txt_team_count_fmt"), m_draft.cards().size(), TeamDraft::kPlaces));
  m_list->reload();
}

void LevelReadyLayer::showFigures() {
  CardList cards = m_draft.cards();
  // Sorts a copy, as the draft's own order puts the main character first, while the figures stand
  // purely by their reach.
  std::ranges::stable_sort(cards, {}, &HeroData::getAttrAttackRange);
  // The old figures move to `before`. Each one whose card is still in the team is taken out again,
  // so what is left at the end are those who must leave.
  auto before = std::exchange(m_figures, {});
  for (int i = 0; i < TeamDraft::kPlaces; ++i) {
    const View place = ui.at("place_", i + 1);
    const Ref<HeroData> card = i < std::ssize(cards) ? cards[static_cast<size_t>(i)] : nullptr;
    place["vacant"].setVisible(!card);
    place["member"].setVisible(static_cast<bool>(card)).setText(card ? rankedName(*card) : "");
    // tapCard() toggles, so the callback first makes sure that the card is still in the team;
    // otherwise a late tap would place it again. A null card is a vacant place.
    place.bindTouch("下阵", [this, card] {
      if (card && m_draft.has(*card)) tapCard(card);
    });
    if (!card) continue;

    // The feet belong to another node than the figures, so their centre goes through world
    // coordinates into those of the figures' parent.
    const Vec2 feet = ui["figures"]->convertToNodeSpace(place["feet"]->worldBox().center());
    const auto known = std::ranges::find(before, card, &StandingFigure::card);
    if (known != before.end()) {
      // The reference is copied into m_figures before erase() drops the one in `before`, so the
      // figure keeps an owner throughout.
      m_figures.emplace_back(*known)->stepTo(feet);
      before.erase(known);
    } else {
      m_figures.emplace_back(make<StandingFigure>(card))->setPosition(feet);
      ui["figures"]->addChild(m_figures.back());
    }
  }
  for (const Ref<StandingFigure>& figure : before) figure->leave();
}

void LevelReadyLayer::showSlots() {
  showSlot(ui["treasure"], m_draft.treasure, Loadout::ofTreasure(m_draft.treasure.id),
           "txt_team_treasure");
  showSlot(ui["rune"], m_draft.rune, Loadout::ofRune(m_draft.rune.id), "txt_team_rune");
  ui["label_power"].setText(m_draft.power());
}

// A toggle: a placed card leaves without a question. Any other must first pass the refusal, then
// perhaps a question, and is placed only after that.
void LevelReadyLayer::tapCard(const Ref<HeroData>& card) {
  if (m_draft.has(*card)) {
    m_draft.remove(*card);
    return showTeam();
  }
  if (const auto refusal = m_draft.whyNotPlace(*card); !refusal.empty()) return tell(refusal);
  // May run long after the check above, once the question is answered; the draft's place() checks
  // again and ignores a card that no longer fits.
  const auto place = [this, card] {
    m_draft.place(card);
    showTeam();
  };
  const std::string_view question = m_draft.questionToPlace(*card);
  question.empty() ? place() : CommonDialogLayer::ask(txt(question), {this, place});
}

void LevelReadyLayer::tapTreasure() {
  if (refuseLocked(MODULE_ZD_FBCL)) return;
  pick<LevelTrumpSelectLayer>(m_draft.treasure, ForceType_trumpWear);
}

void LevelReadyLayer::tapRune() {
  if (refuseLocked(MODULE_ZD_FLCL)) return;
  pick<LevelRuneSelectLayer>(m_draft.rune, ForceType_selectRune);
}

// `guide` is the one that teaches this slot.
template <class Picker>
void LevelReadyLayer::pick(TeamDraft::Slot& slot, int guide) {
  // `slot` is held by reference; it is a member of m_draft and so lives as long as this screen.
  const auto picked = [this, &slot, guide](int id) {
    slot = {TeamDraft::Slot::Open, id};
    showSlots();
    // The guide is compared again at the time of the choice, so choosing outside its own guide
    // reports nothing.
    if (currentGuide() == guide) reportGuide(guide);
  };
  Picker& picker = popup<Picker>(slot.id, Callback<int>(this, picked));
  if (currentGuide() == guide) picker.lead();
}

void LevelReadyLayer::press(bool byHand) {
  // These checks also hold for the press that onShown handed out: nothing happens during the
  // setting out, after closing, or when the mode's screen is gone.
  if (m_settingOut || closed() || refuseTooLate()) return;
  if (m_draft.cards().empty()) return tell("txt_team_empty");
  const std::string_view question = m_draft.questionToConfirm();
  // The question is put only to a player who pressed the button himself and is under no guide;
  // otherwise the team is confirmed at once. An empty team has been refused before in either case.
  if (question.empty() || !byHand || currentGuide() > 0) return confirm();
  CommonDialogLayer::ask(txt(question), {this, [this] { confirm(); }});
}

bool LevelReadyLayer::refuseTooLate() {
  // A defence goes out through `save`, so it does not depend on onOk here; an attack without onOk
  // has nowhere to go.
  if (m_draft.isDefence() || m_request.onOk) return false;
  tell("txt_team_too_late");
  close();
  return true;
}

void LevelReadyLayer::confirm() {
  // Comes before both branches, because save and onOk take the team from the scratch slot and not
  // from the draft.
  m_draft.writeScratch();
  if (m_draft.isDefence()) {
    if (m_saving) return;
    // The callback holds the ticket, so the save counts as under way for as long as the callback
    // lives. After a refusal the button works again.
    const auto saved = [this, ticket = m_saving.begin()] {
      closeAfter([this] { m_request.onOk(); });
    };
    return m_request.save(onAnswer(saved));
  }

  // Blocks press() for the 0.4 seconds of the setting out, so a second press cannot call onOk
  // twice. It is cleared afterwards because the screen stays open and may be confirmed again.
  m_settingOut = true;
  ui["setting_out"].setVisible(true);
  ui.play("set_out");
  ui.after("set_out", kSettingOutSeconds, [this] {
    m_settingOut = false;
    ui["setting_out"].setVisible(false);
    if (refuseTooLate()) return;  // midnight has come over the question, or just now
    const int guide = currentGuide();
    // playsGuide may be unset, hence the test before its call. The guide is reported before onOk()
    // hands control to the mode.
    if (GuideManager::getInstance().getGuideConfigBool(guide, guideItem_enterFightFinish) &&
        m_request.playsGuide && m_request.playsGuide(guide)) {
      reportGuide(guide);
    }
    m_request.onOk();
  });
}

// The result says whether the guide belongs to this screen, not whether a pointer was shown. The
// two slot guides have their own ways; the rest place cards first, and then either report
// themselves finished or point at the confirm button.
bool LevelReadyLayer::lead(int guide) {
  if (!m_request.playsGuide(guide)) return false;
  const auto anyHeld = [](const TeamDraft::Slot& slot, const std::vector<Loadout>& things) {
    // all_of is true for an empty list, so having no things at all counts as nothing held, just
    // like having only used up ones.
    return slot.state == TeamDraft::Slot::Open && !std::ranges::all_of(things, &Loadout::usedUp);
  };
  if (guide == ForceType_selectRune) {
    leadToSlot(guide, "rune", anyHeld(m_draft.rune, LevelRuneSelectLayer::offer()));
  } else if (guide == ForceType_trumpWear) {
    leadToSlot(guide, "treasure", anyHeld(m_draft.treasure, LevelTrumpSelectLayer::offer()));
  } else if (!leadToCard(guide)) {
    if (GuideManager::getInstance().getGuideConfigBool(guide, guideItem_configTeamFinish)) {
      reportGuide(guide);
    } else {
      pointAt(ui["button_confirm"]);
    }
  }
  return true;
}

// False when no card of the guide is left to be placed. An empty team gets the first of the list.
bool LevelReadyLayer::leadToCard(int guide) {
  const GuideManager& guides = GuideManager::getInstance();
  const CardList& cards = m_draft.candidates();
  // With members already placed, only the guide's two card ids count. A placed card is refused as
  // the same card, so each round finds the next one.
  const auto wanted = std::ranges::find_if(cards, [&](const Ref<HeroData>& card) {
    const int id = card->getObjectId();
    return m_draft.whyNotPlace(*card).empty() &&
           (m_draft.cards().empty() || id == guides.getGuideConfig(guide, cardconfig_ready1) ||
            id == guides.getGuideConfig(guide, cardconfig_ready2));
  });
  if (wanted == cards.end()) return false;

  // The index counts in candidates(), which matches the grid only on the tab of all cards; so that
  // tab is shown before the grid scrolls to the entry.
  const int index = static_cast<int>(wanted - cards.begin());
  ui.selectTab(kTabs, kAll);
  showTab(kAll);
  m_list->scrollToEntry(index);
  const View cell = m_list->cellOfEntry(index);
  // Calls lead() again after the tap, which moves on to the guide's next card or, when none is
  // left, past the cards.
  const auto place = [this, card = *wanted] {
    tapCard(card);
    lead(currentGuide());
  };
  pointAt(cell["card_panel"], {this, place}).aimAt(cell["head"]);
  return true;
}

void LevelReadyLayer::leadToSlot(int guide, const char* slot, bool anythingToPick) {
  // Without anything to pick, the guide is reported at once instead of pointing at a slot that
  // could not satisfy it.
  if (!anythingToPick) return reportGuide(guide);
  GuideTip::addGuideTipWithGuideId({this, [this, slot] { pointAt(ui[slot]["slot"]); }});
}

}  // namespace plorx
