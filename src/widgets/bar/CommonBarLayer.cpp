#include "widgets/bar/CommonBarLayer.h"

#include <cmath>

#include "engine/controls/Button.h"
#include "engine/controls/Image.h"
#include "engine/controls/Text.h"
#include "engine/scene/Director.h"
#include "ui/QKUI.h"

namespace plorx {

namespace {

constexpr double kRefreshSeconds = 0.1, kRollSeconds = 0.3, kNoteSeconds = 1;
constexpr double kQuitInterval = 0.6;
constexpr int kNoteZ = 5;
constexpr int64_t kAbbreviatedFrom = 1'000'000;
constexpr Color kEmpty = Color::rgb(0xFF0000), kFull = Color::rgb(0xD1DD22),
                kBetween = Color::rgb(0xFFFFFF);

void paint(Text& label, const BarCount& count) {
  if (!count.cap) return;
  label.setColor(count.amount == 0 ? kEmpty : count.amount >= *count.cap ? kFull : kBetween);
}

// Scenes whose last slot is the stamina, which grows with the team's level.
bool showsStaminaCap(int scene) { return scene == 1 || scene == 17 || scene == 18; }

std::string numbered(const char* name, int slot) { return name + std::to_string(slot); }

}  // namespace

Ref<CommonBarLayer> CommonBarLayer::create(Style style, int scene) {
  const Ref<CommonBarLayer> bar = make<CommonBarLayer>();
  bar->build(scene);
  bar->setHideQuitBtn(style == STYLE_NORMAL);
  return bar;
}

void CommonBarLayer::build(int scene) {
  m_scene = scene;
  m_ui = QKUI::getUI("1commonresource/commbarlayer");
  addChild(m_ui);
  m_ui->runAction(
      action::repeatForever(action::sequence({action::delay(kRefreshSeconds), action::call([this] {
                                                if (m_countingUp == 0) refresh();
                                              })})));
  const CommonBar::Slots* currencies = CommonBar::getInstance().get_sceneBar(scene);
  for (int number = 1; number <= 4; ++number) {
    const int currency = currencies ? (*currencies)[static_cast<size_t>(number - 1)] : BAR_NONE;
    buildSlot(number, currency, number == 4);
  }
  QKUI::bindBTN(getQuitButton(), *this, "返回按钮", false, kQuitInterval).cb_click =
      [this](Button&) {
        const auto quit = m_quit;
        if (quit) quit();
      };
}

void CommonBarLayer::buildSlot(int number, int currency, bool last) {
  const BarInfo* info = CommonBar::get_barInfo(currency);
  if (!info) return hideIndexBar(number);
  auto& button = QKUI::need<Button>(*m_ui, numbered("btn_", number));
  QKUI::bindBTN(button, *this, numbered("commbar按钮", number)).cb_click =
      [this, currency](Button& pressed) {
        const auto open = CommonBar::getInstance().source(currency).open;
        if (open) return open(*this);
        if (currency == BAR_HONOR) pressed.setEnabled(false);
      };
  QKUI::need<Image>(*m_ui, numbered("Image_", number)).showPicture(info->img);
  Node& how = QKUI::need(button, "Text_1");
  QKUI::need(button, "Text").setVisible(info->buys);
  how.setVisible(!info->buys);
  if (!info->buys) bindNote(how, currency, DetailInfoLayer::GET_VIEW);

  Node& frame = QKUI::need(*m_ui, numbered("img_f", number));
  bindNote(frame, currency, DetailInfoLayer::USE_VIEW);
  const BarCount count = CommonBar::getInstance().valueOf(currency);
  Slot& slot = m_slots[static_cast<size_t>(number - 1)];
  slot = {currency, &QKUI::need<Text>(frame, "Text"), nullptr, count.amount};
  QKUI::labelSemplifyNumSetString(*slot.amount, count.amount);
  paint(*slot.amount, count);
  if (!last) return;
  auto& cap = QKUI::need<Text>(frame, "Text_1");
  cap.setVisible(count.cap.has_value());
  if (count.cap) {
    slot.cap = &cap;
    m_shownCap = *count.cap;
    cap.setText("/" + std::to_string(m_shownCap));
  } else {
    slot.amount->setAnchor({0.5f, 0.5f});
    slot.amount->setPosition(frame.contentSize().width / 2, slot.amount->position().y);
  }
}

void CommonBarLayer::setHideQuitBtn(bool visible) { getQuitButton().setVisible(visible); }

Button& CommonBarLayer::getQuitButton() const { return QKUI::need<Button>(*m_ui, "btn_quit"); }

void CommonBarLayer::hideIndexBar(int slot) {
  for (const char* part : {"Image_", "btn_", "img_f"}) {
    QKUI::need(*m_ui, numbered(part, slot)).setVisible(false);
  }
}

// --- amounts ---

void CommonBarLayer::refresh() {
  for (Slot& slot : m_slots) {
    if (slot.currency != BAR_NONE) refresh(slot);
  }
}

void CommonBarLayer::refresh(Slot& slot) {
  const BarCount count = CommonBar::getInstance().getIconCountById(slot.currency);
  if (slot.cap && showsStaminaCap(m_scene) && count.cap.value_or(0) > m_shownCap) {
    m_shownCap = *count.cap;
    slot.cap->setText("/" + std::to_string(m_shownCap));
  }
  if (count.amount > slot.shown && count.amount < kAbbreviatedFrom) return countUp(slot, count);
  QKUI::labelSemplifyNumSetString(*slot.amount, count.amount);
  if (count.amount < kAbbreviatedFrom) paint(*slot.amount, count);
  slot.shown = count.amount;
}

void CommonBarLayer::countUp(Slot& slot, const BarCount& to) {
  ++m_countingUp;
  const int64_t from = slot.shown;
  const auto roll = [&slot, from, to](Node&, float share) {
    const auto way = static_cast<double>(to.amount - from);
    const BarCount now{from + static_cast<int64_t>(std::floor(way * share + 1e-3)), to.cap};
    slot.amount->setText(std::to_string(now.amount));
    if (now.cap && now.amount > *now.cap) slot.amount->setColor(kFull);
  };
  slot.amount->runAction(
      action::sequence({action::custom(kRollSeconds, roll), action::call([this, &slot, to] {
                          slot.shown = to.amount;
                          --m_countingUp;
                        })}));
}

// --- the note on a currency ---

void CommonBarLayer::bindNote(Node& place, int currency, DetailInfoLayer::View view) {
  const bool use = view == DetailInfoLayer::USE_VIEW;
  ImageTouch& touch =
      QKUI::bindImageTouch(place, *this, numbered(use ? "commbarframe" : "?号点击效果", currency));
  touch.onBegan = [this, currency, view](Node& pressed) { showNote(pressed, currency, view); };
  touch.onEnded = [this](Node&) {
    Director::get().scheduler().remove(m_hiding);
    m_hiding = Director::get().scheduler().addOnce(this, kNoteSeconds, [this] { hideNote(); });
  };
}

void CommonBarLayer::showNote(const Node& place, int currency, DetailInfoLayer::View view) {
  Director::get().scheduler().remove(std::exchange(m_hiding, 0));
  if (m_note && m_noteOn == std::pair(currency, view)) return;
  hideNote();
  const Ref<DetailInfoLayer> note = DetailInfoLayer::create(currency, view);
  m_note = note.get();
  m_noteOn = {currency, view};
  Director::get().runningScene()->addChild(note, kNoteZ);
  const Rect box = place.worldBox();
  note->setDetailFramePosition({box.center().x, box.y - 8});
}

void CommonBarLayer::hideNote() {
  if (m_note) m_note->removeFromParent();
  m_note = nullptr;
}

}  // namespace plorx
