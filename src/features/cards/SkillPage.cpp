#include <algorithm>
#include <array>

#include "engine/controls/Button.h"
#include "engine/controls/Panel.h"
#include "features/cards/CardPages.h"
#include "msgcard.pb.h"
#include "names/audio_sys.h"
#include "net/CMessageHandlerManager.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "player/CardGrowth.h"
#include "player/RoleRequest.h"
#include "records/HeroData.h"
#include "runtime/Bounded.h"
#include "runtime/ErrorCodes.h"
#include "runtime/QKAudioManager.h"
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

// A press shows at once; the presses go out together when the finger rests. It may go on while they
// are on their way.
class SkillPage : public CardPage {
 public:
  explicit SkillPage(int cardId) : CardPage("card/skills", cardId) {
    for (int slot = 0; slot < kRaisableSkills; ++slot) {
      const View row = ui.at("skill_", slot + 1).setVisible(slot < slots());
      if (slot >= slots()) continue;
      m_icons.emplace_back(row["node_icon"].put(createSkillIcon()));
      row["label_name"].setText(readSkillLook(GameData::getInstance(), skill(slot).id).name);
      // Without the usual pause between two presses.
      QKUI::bindBTN(row["button_raise"].as<Button>(), *this, "技能升级", false, 0).cb_click =
          [this, slot](Button&) { press(slot); };
    }
    ui["button_buy"].bindBTN("购买技能点", [this] {
      if (!m_underWay) send();
      CCMessageBoxForErrno(errorcodes::ERROR_CARD_SKILL_UP_LESS_POINT);
    });
    ui.every("points", 0.2, [this] { showPoints(); });
  }

  void refresh() override {
    catchUp();
    GameData& data = GameData::getInstance();
    for (int slot = 0; slot < slots(); ++slot) {
      const View row = ui.at("skill_", slot + 1);
      const SkillPress next = pressOn(slot);
      const std::optional<int> cost = skillCost(data, slot, next.level);
      setSkillData(m_icons[static_cast<size_t>(slot)].node(), skill(slot).id, next.level);
      row["label_level"].setText(next.level > 0 ? fill("Lv.%d", next.level)
                                                : txt("txt_card_locked"));
      // Plain, since rich text would break a line inside a number.
      row["label_desc"].setText(RichLabelHelper::plainText(
          getJiNengMiaoShu(data, skill(slot).id, std::max(1, next.level))));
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
    return std::min(kRaisableSkills, static_cast<int>(card().skills.size()) - 1);
  }
  const HeroData::Skill& skill(int slot) const {
    return card().skills.at(static_cast<size_t>(slot));
  }

  // What the server has told, with the presses that have not gone out.
  void catchUp() {
    // Levels and points come in two answers, and do not fit together between them.
    if (m_underWay) return;
    const GameRole& role = GameRole::getRole();
    for (int slot = 0; slot < slots(); ++slot) level(slot) = skill(slot).level;
    m_points = role.curJnPoint;
    m_silver = role.jinqian;
    for (const int slot : m_presses) count(slot);
  }

  void count(int slot) {
    const int cost = skillCost(GameData::getInstance(), slot, level(slot)).value_or(0);
    m_silver = boundedDifference(m_silver, cost);
    m_points = boundedDifference(m_points, 1);
    level(slot) = boundedSum(level(slot), 1);
  }

  int& level(int slot) { return m_levels.at(static_cast<size_t>(slot)); }

  SkillPress pressOn(int slot) { return {slot, level(slot), card().heroLevel, m_points, m_silver}; }

  // Also by itself, since a point that has grown back may light the buttons.
  void showPoints() {
    catchUp();
    const GameRole& role = GameRole::getRole();
    const int period = GameData::getInstance().JN_POINT_CD;
    ui["label_points"].setText(fill("%d/%d", m_points, role.jn_limit));
    ui["button_buy"].setVisible(m_points <= 0);
    const bool grows = role.curJnPoint < role.jn_limit && period > 0;
    ui["label_next_point"].setText(
        grows ? fill(txt("txt_card_next_point_fmt"),
                     QKTool::sToTMS(static_cast<double>(period - role.jnTime % period)))
              : "");
    for (int slot = 0; slot < slots(); ++slot) {
      const bool may = skillRefusal(GameData::getInstance(), pressOn(slot)) == SkillRefusal::None;
      ui.at("skill_", slot + 1)["button_raise"].setBright(may);
    }
  }

  void press(int slot) {
    GameData& data = GameData::getInstance();
    const SkillPress next = pressOn(slot);
    switch (skillRefusal(data, next)) {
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
    m_presses.push_back(slot);
    count(slot);
    QKAudioManager::sharedAudioManager().playeEffect(res::shengji_mp3);
    refresh();
    sendSoon();
  }

  void sendSoon() {
    ui.after("send", kQuietBeforeSending, [this] {
      if (m_presses.empty()) return;
      // What else he waits for may be a purchase, which must not be tapped twice.
      if (!CMessageHandlerManager::getInstance().awaited().empty()) return sendSoon();
      send();
      QKMessage::sharedMessage().letPlayerGo();
    });
  }

  void send() {
    if (m_presses.empty()) return;
    MsgReqCard message = roleRequest<MsgReqCard>(CardData::SKILL_UP);
    for (int slot = 0; slot < slots(); ++slot) {
      const auto levels = static_cast<int>(std::ranges::count(m_presses, slot));
      if (levels == 0) continue;
      MsgCardSkillUp& wish = *message.add_skill_list();
      wish.set_card_id(m_cardId);
      wish.set_skill_id(skill(slot).id);
      wish.set_point_num(levels);
    }
    m_presses.clear();
    m_underWay = true;
    // The page may be gone by then; a refusal is still to be told.
    const auto settle = Callback<bool>{this, [this](bool raised) {
                                         if (!raised) m_presses.clear();
                                         m_underWay = false;
                                         refresh();
                                         sendSoon();
                                       }};
    CardData& cards = CardData::getInstance();
    const auto ask = [=, &cards] {
      cards.sendReq(message, plorx::onAnswer(
                                 cards, [=] { settle(true); },
                                 [=](int code) {
                                   settle(false);
                                   CCMessageBoxForErrno(code);
                                 }));
    };
    // Of two on their way, only the last is sent again when no answer comes, and the other may be
    // another card's.
    CMessageHandlerManager& answers = CMessageHandlerManager::getInstance();
    if (!answers.awaits(msgType_Card, CardData::SKILL_UP)) return ask();
    const auto next = [=] {
      isOffline(QKMessage::sharedMessage().getErrorCode()) ? settle(false) : ask();
    };
    answers.addAnHandler(cards, next, {{msgType_Card, CardData::SKILL_UP}});
  }

  void onExit() override {
    if (isCardThere(m_cardId)) send();
  }

  std::vector<View> m_icons;
  std::vector<int> m_presses;  // slots, that have not gone out
  bool m_underWay = false;     // those before them
  // What is shown, with all presses counted in.
  std::array<int, kRaisableSkills> m_levels{};
  int m_points = 0, m_silver = 0;
};

}  // namespace

Ref<CardPage> makeSkillPage(int cardId) { return make<SkillPage>(cardId); }

}  // namespace plorx
