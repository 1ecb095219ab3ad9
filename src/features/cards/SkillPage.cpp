/*
 * Raises a card's skills with quick presses that count on screen at once and go to the server
 * together. SkillRaises is held by ScriptMgr, not by a page; it keeps the presses that are still
 * unanswered and lays them over the server's figures to tell where the next press starts.
 * SkillPage draws from that forecast and has each press judged by skillRefusal() before adding it.
 * Waiting presses go out after a second of quiet, when the page is left or when points are to be
 * bought, one card per request, and the answer removes them.
 */
#include <algorithm>
#include <array>

#include "engine/controls/Button.h"
#include "engine/controls/Panel.h"
#include "engine/scene/Scheduler.h"
#include "features/cards/CardPages.h"
#include "msgcard.pb.h"
#include "names/audio_sys.h"
#include "net/CMessageHandlerManager.h"
#include "net/QKMessage.h"
#include "player/CardGrowth.h"
#include "player/RoleRequest.h"
#include "records/HeroData.h"
#include "runtime/Bounded.h"
#include "runtime/ErrorCodes.h"
#include "runtime/QKAudioManager.h"
#include "runtime/ScriptMgr.h"
#include "tables/GameData.h"
#include "tables/SkillLook.h"
#include "ui/QKTool.h"
#include "ui/QKUI.h"
#include "ui/Tell.h"
#include "ui/text/RichLabelHelper.h"
#include "widgets/icons/FrameIcons.h"
#include "widgets/Price.h"

namespace plorx {
namespace {

constexpr double kQuietBeforeSending = 1;

// What he has pressed and the server has not carried out yet. It counts at once, and goes out when
// the finger rests, whichever card he looks at by then.
class SkillRaises : public Owner {
 public:
  static SkillRaises& getInstance() { return ScriptMgr::current().get<SkillRaises>(); }

  int pointsLeft() const {
    // Each waiting press stands for one point: 10 points with 3 presses waiting leave 7.
    return boundedDifference(GameRole::getRole().curJnPoint, static_cast<int>(m_presses.size()));
  }

  // The next press on a skill, behind all these.
  SkillPress next(const HeroData& card, int slot) const {
    int level = card.skills.at(static_cast<size_t>(slot)).level;
    int silver = GameRole::getRole().jinqian;
    // Silver is taken off for presses on whatever card, the level counts only those on this card
    // and slot. With level 5 and 1000 silver, two waiting presses here that cost 100 and 120 give
    // level 7 and 780 silver.
    for (const Press& press : m_presses) {
      silver = boundedDifference(silver, press.silver);
      // The server tells the new level before the points.
      if (press.card == card.getObjectId() && press.slot == slot) {
        // The higher of the two stands, so a raise the server has already told is not counted
        // twice: with the card at 6 and a press that leads to 6, the level stays 6.
        level = std::max(level, press.level);
      }
    }
    return {slot, level, card.heroLevel, pointsLeft(), silver};
  }

  void add(const HeroData& card, int slot) {
    // Nothing is checked here, so the caller must have asked skillRefusal() first. The cost is
    // that of the level the press starts from, fixed now because later presses build on it.
    const int level = next(card, slot).level;
    m_presses.push_back({card.getObjectId(), slot, boundedSum(level, 1),
                         skillCost(GameData::getInstance(), slot, level).value_or(0)});
    // Replacing the timer with each press makes the quiet second count from the latest one.
    m_rest = Timer(kQuietBeforeSending, [this](double) { sendMeanwhile(); });
  }

  // One request after the other: of two alike, only one is sent again when no answer comes.
  void send() {
    if (std::ranges::any_of(m_presses, &Press::sent)) return;
    // Presses on a card that is no longer there are dropped first, since ownCard() is asked for
    // the front one right after.
    std::erase_if(m_presses, [](const Press& press) { return !isCardThere(press.card); });
    if (m_presses.empty()) return;
    const HeroData& card = ownCard(m_presses.front().card);
    std::array<int, kRaisableSkills> levels{};
    for (Press& press : m_presses) {
      // The oldest press decides the card, and only presses on that card are marked and counted.
      // Two presses on slot 0, one on slot 2 and one on another card give 2 and 1 points here; the
      // fourth press waits for a later request.
      press.sent = press.card == card.getObjectId();
      levels.at(static_cast<size_t>(press.slot)) += press.sent;
    }
    MsgReqCard message = roleRequest<MsgReqCard>(CardData::SKILL_UP);
    for (size_t slot = 0; slot < levels.size(); ++slot) {
      if (levels[slot] == 0) continue;
      MsgCardSkillUp& wish = *message.add_skill_list();
      wish.set_card_id(card.getObjectId());
      wish.set_skill_id(card.skills.at(slot).id);
      wish.set_point_num(levels[slot]);
    }
    // Only marked presses go, so those made while the answer was on its way remain for the next
    // request.
    const auto raised = [this] { std::erase_if(m_presses, &Press::sent); };
    const auto refused = [this, refusedCard = card.getObjectId()](int code) {
      std::erase_if(m_presses, [=](const Press& press) {
        // Unsent presses on the refused card go too, because their levels and costs were worked
        // out on top of the refused ones. When offline, the whole list is emptied.
        return press.card == refusedCard || isOffline(code);
      });
      dispatchEvent(kCardsChangedEvent);  // the page goes back to what is true
      CCMessageBoxForErrno(code);
    };
    CardData::getInstance().sendReq(message, onAnswer(*this, raised, refused));
  }

 private:
  struct Press {
    int card, slot;
    int level, silver;  // that it leads to, that it costs
    bool sent = false;
  };

  // He can go on pressing.
  void sendMeanwhile() {
    // The timer runs on after a request, which is how presses left behind by send() get their
    // turn. It stops once the list is empty.
    if (m_presses.empty()) return m_rest.stop();
    // What else he waits for may be a purchase, which must not be tapped twice.
    if (!CMessageHandlerManager::getInstance().awaited().empty()) return;
    send();
    QKMessage::sharedMessage().letPlayerGo();
  }

  std::vector<Press> m_presses;
  Timer m_rest;
};

class SkillPage : public CardPage {
 public:
  explicit SkillPage(int cardId) : CardPage("card/skills", cardId) {
    for (int slot = 0; slot < kRaisableSkills; ++slot) {
      const View row = ui.at("skill_", slot + 1).setVisible(slot < slots());
      // Rows without a skill come last and get no icon, so the place in m_icons is the same as the
      // slot.
      if (slot >= slots()) continue;
      m_icons.emplace_back(row["node_icon"].put(createSkillIcon()));
      row["label_name"].setText(readSkillLook(GameData::getInstance(), skillId(slot)).name);
      // Without the usual pause between two presses.
      QKUI::bindBTN(row["button_raise"].as<Button>(), *this, "技能升级", false, 0).cb_click =
          [this, slot](Button&) { press(slot); };
    }
    ui["button_buy"].bindBTN("购买技能点", [] {
      // Sent before the offer to buy, since sendMeanwhile() holds back while another answer is
      // awaited.
      SkillRaises::getInstance().send();
      CCMessageBoxForErrno(errorcodes::ERROR_CARD_SKILL_UP_LESS_POINT);
    });
    ui.every("points", 0.2, [this] { showPoints(); });
  }

  void refresh() override {
    GameData& data = GameData::getInstance();
    for (int slot = 0; slot < slots(); ++slot) {
      const View row = ui.at("skill_", slot + 1);
      const SkillPress next = nextPress(slot);
      const std::optional<int> cost = skillCost(data, slot, next.level);
      setSkillData(m_icons[static_cast<size_t>(slot)].node(), skillId(slot), next.level);
      row["label_level"].setText(next.level > 0 ? fill("Lv.%d", next.level)
                                                : txt("txt_card_locked"));
      // Plain, since rich text would break a line inside a number.
      row["label_desc"].setText(RichLabelHelper::plainText(
          getJiNengMiaoShu(data, skillId(slot), std::max(1, next.level))));
      row["node_cost"].setVisible(cost.has_value());
      row["label_cost"]
          .setText(cost.value_or(0))
          .setColor(cost > next.silver ? kShortColor : Color::rgb(0x30D4B8));
      row["button_raise"].setVisible(next.level > 0);
    }
    showPoints();
  }

 private:
  // The normal attack stands last among the card's skills.
  int slots() const {
    // The size is made an int before subtracting, so an empty list gives -1 and the loops over
    // slots simply do not run. With 5 skills at most 4 slots are left.
    return std::min(kRaisableSkills, static_cast<int>(card().skills.size()) - 1);
  }
  int skillId(int slot) const { return card().skills.at(static_cast<size_t>(slot)).id; }
  SkillPress nextPress(int slot) const { return SkillRaises::getInstance().next(card(), slot); }

  // Also by itself, since a point that has grown back may light the buttons.
  void showPoints() {
    const int points = SkillRaises::getInstance().pointsLeft();
    const GameRole& role = GameRole::getRole();
    const int period = GameData::getInstance().JN_POINT_CD;
    ui["label_points"].setText(fill("%d/%d", points, role.jn_limit));
    ui["button_buy"].setVisible(points <= 0);
    // Growth goes by the server's own count, since waiting presses have not been spent there. The
    // check on period also guards the remainder below from a division by zero.
    const bool grows = role.curJnPoint < role.jn_limit && period > 0;
    ui["label_next_point"].setText(
        grows ? fill(txt("txt_card_next_point_fmt"),
                     QKTool::sToTMS(static_cast<double>(period - role.jnTime % period)))
              : "");
    for (int slot = 0; slot < slots(); ++slot) {
      const bool may = skillRefusal(GameData::getInstance(), nextPress(slot)) == SkillRefusal::None;
      ui.at("skill_", slot + 1)["button_raise"].setBright(may);
    }
  }

  void press(int slot) {
    GameData& data = GameData::getInstance();
    // Waiting presses are counted in: with 2 points, a quick third press is refused before the
    // server has answered the first.
    switch (skillRefusal(data, nextPress(slot))) {
      case SkillRefusal::None:
        break;
      case SkillRefusal::Locked:
        return;
      case SkillRefusal::CardTooLow:
        return TipsHelper::createPopTipsView(
            fill(txt("txt_card_skill_opens_fmt"), skillLag(data, slot) + 1));
      case SkillRefusal::AtCap:
        return tell("txt_card_skill_at_cap");
      case SkillRefusal::AtCardLevel:
        return tell("txt_level_up_fail");
      case SkillRefusal::NoPoint:
        return CCMessageBoxForErrno(errorcodes::ERROR_CARD_SKILL_UP_LESS_POINT);
      case SkillRefusal::NoSilver:
        return CCMessageBoxForErrno(errorcodes::ERROR_SILVER_LESS);
    }
    SkillRaises::getInstance().add(card(), slot);
    QKAudioManager::sharedAudioManager().playeEffect(res::shengji_mp3);
    refresh();
  }

  // Leaving does not wait for the quiet second. If a request is still out, send() does nothing and
  // the timer brings the rest later.
  void onExit() override { SkillRaises::getInstance().send(); }

  std::vector<View> m_icons;
};

}  // namespace

Ref<CardPage> makeSkillPage(int cardId) { return make<SkillPage>(cardId); }

}  // namespace plorx
