#include "engine/controls/Button.h"
#include "engine/controls/Panel.h"
#include "features/cards/CardPages.h"
#include "msgcard.pb.h"
#include "names/audio_sys.h"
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

// Those that the server has not settled yet.
struct Presses {
  std::vector<int> slots;
  int silver = 0;  // what they will cost
  bool sent = false;

  int on(int slot) const { return static_cast<int>(std::ranges::count(slots, slot)); }
};

// A press shows at once; the presses go out together when the finger rests.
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
      send();
      CCMessageBoxForErrno(errorcodes::ERROR_CARD_SKILL_UP_LESS_POINT);
    });
    ui.every("points", 0.2, [this] { showPoints(); });
  }

  void refresh() override {
    // Levels and points come in two answers; between them the presses would count twice.
    if (m_presses.sent) return;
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

  int pointsLeft() const {
    return boundedDifference(GameRole::getRole().curJnPoint,
                             static_cast<int>(m_presses.slots.size()));
  }

  // With the presses that have not gone out counted in.
  SkillPress pressOn(int slot) const {
    return {slot, skill(slot).level + m_presses.on(slot), card().heroLevel, pointsLeft(),
            boundedDifference(GameRole::getRole().jinqian, m_presses.silver)};
  }

  // Also by itself, since a point that has grown back may light the buttons.
  void showPoints() {
    if (m_presses.sent) return;
    const GameRole& role = GameRole::getRole();
    const int period = GameData::getInstance().JN_POINT_CD;
    ui["label_points"].setText(fill("%d/%d", pointsLeft(), role.jn_limit));
    ui["button_buy"].setVisible(pointsLeft() <= 0);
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
    if (m_presses.sent) return;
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
    m_presses.slots.push_back(slot);
    QKAudioManager::sharedAudioManager().playeEffect(res::shengji_mp3);
    m_presses.silver += *skillCost(data, slot, next.level);
    refresh();
    ui.after("send", kQuietBeforeSending, [this] { send(); });
  }

  void send() {
    if (m_presses.slots.empty() || std::exchange(m_presses.sent, true)) return;
    MsgReqCard message = roleRequest<MsgReqCard>(CardData::SKILL_UP);
    for (int slot = 0; slot < slots(); ++slot) {
      const int levels = m_presses.on(slot);
      if (levels == 0) continue;
      MsgCardSkillUp& wish = *message.add_skill_list();
      wish.set_card_id(m_cardId);
      wish.set_skill_id(skill(slot).id);
      wish.set_point_num(levels);
    }
    // The page may be gone by then; a refusal is still to be told.
    const auto settle = Callback<>{this, [this] { showTruth(); }};
    CardData::getInstance().sendReq(message,
                                    plorx::onAnswer(CardData::getInstance(), settle, [=](int code) {
                                      settle();
                                      CCMessageBoxForErrno(code);
                                    }));
  }

  void showTruth() {
    m_presses = {};
    refresh();
  }

  void onExit() override {
    if (isCardThere(m_cardId)) send();
  }

  std::vector<View> m_icons;
  Presses m_presses;
};

}  // namespace

Ref<CardPage> makeSkillPage(int cardId) { return make<SkillPage>(cardId); }

}  // namespace plorx
