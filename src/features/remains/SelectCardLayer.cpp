/*
 * Prepares the next fight of a run: the team comes on stage, one of up to three offered cards can
 * join it, and treasure and rune can be changed. Choices live in m_chosen, m_treasure and m_rune
 * and are sent by start(); the fight is then built from the run as the server answered it. The run
 * is read live from EventRemainsData, so it can change beneath the popup. m_offer and m_won keep
 * what was shown, to notice a new offer or a run that has moved on.
 */
#include "features/remains/SelectCardLayer.h"

#include "features/fight/Fight.h"
#include "features/remains/EventRemainsData.h"
#include "features/shop/RuneData.h"
#include "features/team/Team.h"
#include "msggoddess.pb.h"
#include "names/originalRes_background.h"
#include "player/ItemTypes.h"
#include "player/Modules.h"
#include "player/TreasureData.h"
#include "runtime/Bounded.h"
#include "runtime/ErrorCodes.h"
#include "tables/ForceType.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"
#include "tables/SceneResources.h"
#include "ui/WhyNot.h"
#include "widgets/cards/CardLooks.h"
#include "widgets/guide/Guidance.h"
#include "widgets/Outdated.h"
#include "widgets/Price.h"
#include "widgets/Purchase.h"
#include "widgets/team/LoadoutSlot.h"
#include "widgets/team/StandingFigure.h"

namespace plorx {
namespace {

// Fighters, treasure and rune are the server's, not what the player owns or has chosen.
void enterFight(const MsgGoddessInfo& run) {
  constexpr int kExperience = 100;
  // A run without enemies gets the empty default message, since entry 0 of an empty list must not
  // be read. Both are references to objects that outlive this line.
  const MsgCommTeam& enemies =
      run.monster_list().empty() ? MsgCommTeam::default_instance() : run.monster_list(0);
  BattleSetup setup = BattleSetup::against(fight_type_huodong2, enemies, res::cj_008);
  setup.level.experience = kExperience;
  setup.level.setSummonInfo(run.summon_card_info());
  setup.level.item_list_.assign(run.award_list().begin(), run.award_list().end());
  for (const MsgCardUnit& member : run.team_list()) {
    // A card that cannot be created is left out, and the fight starts with the others.
    if (const Ref<HeroData> card = HeroData::createWithCard(member)) setup.cards.push_back(card);
  }
  // These globals are set before the battle is entered, as they are not part of the setup.
  GameData& next = GameData::getInstance();
  next.curlevelId = 0;
  next.curMagicKeyId = run.attack_item().trump_id();
  next.curRuneId = run.attack_item().charm_id();
  enterBattle(setup);
}

// Null for a card that the tables lack.
Ref<StandingFigure> stand(const View& place, int cardId) {
  const Ref<HeroData> card = HeroData::create(cardId);
  if (!card) return nullptr;
  const auto figure = make<StandingFigure>(card);
  place["feet"]->addChild(figure);
  return figure;
}

}  // namespace

void refuseTrial(int code) {
  CCMessageBoxForErrno(code);
  refusedInGuide(ForceType_nvwa, code);
}

SelectCardLayer::SelectCardLayer(int difficulty, Callback<> changed)
    : Screen("1eventRemain/xuanzeduiyou"),
      m_difficulty(difficulty),
      m_won(run().stage()),
      m_changed(std::move(changed)),
      m_treasure(run().attack_item().trump_id()),
      m_rune(run().attack_item().charm_id()) {
  loadResourceForScene(ui_levelready);
  const MagicKeyData* first = TreasureData::getInstance().getDefaultMagicKeyId();
  // The run's own treasure and rune come first; an id of 0 or less means none, and the default
  // takes its place.
  if (m_treasure <= 0 && first) m_treasure = first->getObjectId();
  if (m_rune <= 0) m_rune = RuneData::getInstance().getDefaultRune();

  bindClose("button_close", "關閉界面");
  ui["btn_into_battle"].bindBTN("開始战斗", [this] { start(); });
  ui["button_change"].bindBTN("刷新", [this] { refreshOffer(); });
  ui["image_magic"]["slot"].bindTouch("法宝", [this] { pickTreasure(); });
  ui["image_tiger_tally"]["slot"].bindTouch("符箓", [this] { pickRune(); });
  for (const View& slot : {ui["image_magic"]["slot"], ui["image_tiger_tally"]["slot"]}) {
    slot.bindHold([slot] { slot["slot_picture"]->setScale(0.95f); },
                  [slot] { slot["slot_picture"]->setScale(1); });
  }
  for (int card = 1; card <= kOffered; ++card) {
    ui.at("node_hero_card_", card)["mid_pnl"].bindTouch("选择卡牌",
                                                        [this, card] { tapCard(card); });
  }
  for (int place = 1; place <= kPlaces; ++place) {
    ui.at("node_hero_place_", place).bindTouch("选择卡牌", [this, place] { tapFigure(place); });
  }
  // Counts the fight to come: with 2 of 10 won it says 3 of 10. A run already complete stays at 10
  // of 10.
  ui["label_trial"].setText(fill(txt("txt_remains_trial_fmt"),
                                 std::min(boundedSum(run().stage(), 1), run().total_stage()),
                                 run().total_stage()));
  showOffer();
  showLoadout();
  bringOnStage(0);
  followGuide(ui, [this](int guide) {
    if (guide == ForceType_nvwa) lead();
  });
}

SelectCardLayer::~SelectCardLayer() = default;

const MsgGoddessInfo& SelectCardLayer::run() const {
  return EventRemainsData::getInstance().getStageInfo(m_difficulty);
}

EventRemainsData& SelectCardLayer::selected() const {
  EventRemainsData& remains = EventRemainsData::getInstance();
  remains.setCurrentSelectStage(m_difficulty);
  return remains;
}

// --- what is shown ---

// One after the other; until all stand, nothing can be tapped.
void SelectCardLayer::bringOnStage(int member) {
  // `member` counts from 0 and the places from 1. With a team of two, calls 0 and 1 each place a
  // figure and the call with 2 lifts the mask; an empty team lifts it at once. A card without a
  // figure does not stop the sequence.
  const bool more = member < std::min(kPlaces, run().team_list_size());
  ui["layer_protect_mask"].setVisible(more);
  if (!more) return;
  stand(ui.at("node_hero_place_", member + 1), run().team_list(member).id());
  ui.after("entrance", StandingFigure::kEffectSeconds / 2,
           [this, member] { bringOnStage(member + 1); });
}

std::vector<int> SelectCardLayer::offered() const {
  std::vector<int> heroes;
  for (const MsgGoddessCard& card : run().card_list()) heroes.push_back(card.id());
  return heroes;
}

void SelectCardLayer::showOffer() {
  // Kept for start(), which compares it with the offer at that moment.
  m_offer = offered();
  const auto& offer = run().card_list();
  for (int card = 1; card <= kOffered; ++card) {
    const View face = ui.at("node_hero_card_", card).setVisible(card <= offer.size());
    if (card > offer.size()) continue;
    CardFace{face}.show(offer[card - 1].id());
    face["label_wuxing_level"].setText(offer[card - 1].element_level());
  }
  // m_chosen is a position in the offer, so after a new offer the old one could mean another hero.
  choose(0);
  ui["node_lock"].setVisible(offer.empty());
  ui["button_change"].setEnabled(!offer.empty());
  showPrice(ui["label_cost_count"], ITEM_TYPE_GOLD_VALUE,
            EventRemainsData::getInstance().getMsgAns().refresh_gold());
}

void SelectCardLayer::showLoadout() {
  const LoadoutSlot treasure{ui["image_magic"]};
  // In the tutorial the popup can appear before the module is open; the treasure is then shown as
  // locked.
  if (isModuleOpen(MODULE_WHYJ)) {
    treasure.show(Loadout::ofTreasure(m_treasure), txt("txt_team_treasure"));
  } else {
    treasure.showLocked(txt("txt_team_treasure"));
  }
  LoadoutSlot{ui["image_tiger_tally"]}.show(Loadout::ofRune(m_rune), txt("txt_team_rune"));

  const MagicKeyData* owned = TreasureData::getInstance().getMagicKeyById(m_treasure);
  // Adds the treasure, if he owns it, and the team. The rune and the chosen candidate are not
  // counted.
  int64_t power = owned ? owned->mk_fight : 0;
  for (const MsgCardUnit& member : run().team_list()) power += member.fighting();
  ui["label_embattle_battle_power"].setText(power);
}

// --- choosing ---

void SelectCardLayer::tapCard(int card) {
  constexpr double kRestSeconds = 0.5;
  // Each card rests for half a second after a tap, so a quick double tap does not choose and
  // withdraw it at once. The other cards stay responsive.
  if (std::exchange(m_justTapped.at(card - 1), true)) return;
  ui.after(fill("rest_%d", card), kRestSeconds, [this, card] { m_justTapped[card - 1] = false; });
  // A tap on the chosen card withdraws it.
  choose(card == m_chosen ? 0 : card);
}

// As a tap on the offered card of the same hero, if there is one.
void SelectCardLayer::tapFigure(int place) {
  const auto& team = run().team_list();
  // The place after the team is the candidate's: with two members, a tap on place 3 acts as
  // another tap on his card and sends him away. Places beyond that do nothing.
  if (place == team.size() + 1 && m_chosen > 0) return tapCard(m_chosen);
  for (int card = 1; place <= team.size() && card <= std::min(kOffered, run().card_list_size());
       ++card) {
    if (run().card_list(card - 1).id() == team[place - 1].id()) return tapCard(card);
  }
}

void SelectCardLayer::choose(int card) {
  // A position past the end of the offer counts as none, so the reads of card_list() below stay in
  // range.
  m_chosen = card <= run().card_list_size() ? card : 0;
  for (int other = 1; other <= kOffered; ++other) {
    CardFace{ui.at("node_hero_card_", other)}.setChosen(other == m_chosen);
  }
  if (const Ref<StandingFigure> former = std::exchange(m_candidate, nullptr)) {
    // If another card follows, the former figure goes at once to free the place; otherwise it may
    // take its leave.
    m_chosen > 0 ? former->removeFromParent() : former->leave();
  }
  // Beside a full team there is only the mark.
  const View place = ui.find(fill("node_hero_place_%d", run().team_list_size() + 1));
  if (!place) return;
  place["vacant"].setVisible(m_chosen == 0 && !run().card_list().empty());
  if (m_chosen > 0) m_candidate = stand(place, run().card_list(m_chosen - 1).id());
}

void SelectCardLayer::pickTreasure() {
  if (refuseLocked(MODULE_ZD_FBCL)) return;
  openTreasurePicker(m_treasure, {this, [this](int id) {
                                    // An id of 0 or less keeps the former treasure. The loadout is
                                    // drawn again either way, as the power depends on it.
                                    if (id > 0) m_treasure = id;
                                    showLoadout();
                                  }});
}

void SelectCardLayer::pickRune() {
  if (refuseLocked(MODULE_ZD_FLCL)) return;
  openRunePicker(m_rune, {this, [this](int id) {
                            if (id > 0) m_rune = id;
                            showLoadout();
                          }});
}

// --- requests ---

void SelectCardLayer::refreshOffer() {
  if (refuseShortOfJade(selected().getMsgAns().refresh_gold())) return;
  // The new offer replaces the cards and clears the choice, but leaves team and loadout alone.
  selected().eventRemainsMsgReqOpt(EventRemainsData::REFRESH_CARD,
                                   onAnswer([this] { showOffer(); }));
}

void SelectCardLayer::askAnew() {
  selected().eventRemainsMsgReqOpt(EventRemainsData::GET_INFO, onAnswer([this] { showAnew(); }));
}

// The same number of wins means that only the offer may differ. If it was 3 on opening and is 4
// now, this popup belongs to a past fight and closes.
void SelectCardLayer::showAnew() { run().stage() == m_won ? showOffer() : closeAfter(m_changed); }

void SelectCardLayer::start() {
  // He is sent as his place among those offered.
  if (offered() != m_offer) {
    refuseTrial(errorcodes::ERROR_PLACE_RENEWED);
    return showAnew();
  }
  if (refuseFor(selected().whyNotFight(m_difficulty, m_chosen))) return;
  selected().startFight(
      m_chosen, m_treasure, m_rune,
      onAnswer([this] { enterFight(run()); }, outdated([this] { askAnew(); }, refuseTrial)));
}

void SelectCardLayer::lead() {
  if (run().card_list().empty()) return reportGuide(ForceType_nvwa);
  // Uses choose() and not tapCard(), which would withdraw the card if it was already chosen.
  pointAt(ui["node_hero_card_1"]["mid_pnl"], {this, [this] {
                                                choose(1);
                                                pointAt(ui["btn_into_battle"]);
                                              }});
}

}  // namespace plorx
