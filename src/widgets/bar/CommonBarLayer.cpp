/*
 * Builds up to four slots once, then compares them about ten times a second with the amounts that
 * CommonBar gives. A smaller or a large number is written at once; growth below a million rolls up
 * over 0.3 seconds, and no slot is refreshed until all rolls have ended. Buttons look up what to
 * open at the press, so a source provided later still counts. Pressing a frame or a "?" pops up a
 * note, which the bar takes away itself.
 */
#include "widgets/bar/CommonBarLayer.h"

#include <cmath>

#include "engine/base/Guard.h"
#include "engine/controls/Button.h"
#include "engine/controls/Text.h"
#include "ui/QKUI.h"

namespace plorx {

namespace {

constexpr double kRefreshSeconds = 0.1, kRollSeconds = 0.3, kNoteSeconds = 1;
constexpr double kQuitInterval = 0.6;
constexpr int64_t kAbbreviatedFrom = 1'000'000;
constexpr Color kEmpty = Color::rgb(0xFF0000), kFull = Color::rgb(0xD1DD22),
                kBetween = Color::rgb(0xFFFFFF);

void paint(Text& label, const BarCount& count) {
  if (!count.cap) return;
  // With a cap of 100, 0 is red, 1 to 99 are white, and 100 or more has the full colour.
  label.setColor(count.amount == 0 ? kEmpty : count.amount >= *count.cap ? kFull : kBetween);
}

}  // namespace

Ref<CommonBarLayer> CommonBarLayer::create(Style style, Bar bar) {
  return make<CommonBarLayer>(style, bar);
}

CommonBarLayer& CommonBarLayer::addTo(Node& screen, const View::Call& back, Bar bar) {
  const Ref<CommonBarLayer> layer = create(STYLE_NORMAL, bar);
  layer->setQuitBtnCallback(back);
  layer->bindBack(back);
  screen.addChild(layer);
  return *layer;
}

CommonBarLayer::CommonBarLayer(Style style, Bar bar) : Screen("1commonresource/commbarlayer") {
  setHideQuitBtn(style == STYLE_NORMAL);
  ui.every("refresh", kRefreshSeconds, [this] {
    // A slot's `shown` moves only at the end of its roll, so a refresh in between would see the
    // same growth again and start a second roll.
    if (m_countingUp == 0) refresh();
  });
  const CommonBar::Slots& currencies = CommonBar::currenciesOf(bar);
  for (int number = 1; number <= 4; ++number) {
    buildSlot(number, currencies[static_cast<size_t>(number - 1)], number == 4);
  }
  // `m_quit` is read at the press, so setQuitBtnCallback() can come after the constructor, as it
  // does in addTo().
  QKUI::bindBTN(getQuitButton(), *this, "返回按钮", false, kQuitInterval).cb_click =
      [this](Button&) { callBack(m_quit); };
}

void CommonBarLayer::buildSlot(int number, int currency, bool last) {
  const BarInfo* info = CommonBar::get_barInfo(currency);
  // The slot keeps BAR_NONE, and refresh() passes over it.
  if (!info) return hideIndexBar(number);
  const View button = ui.at("btn_", number), frame = ui.at("img_f", number);
  button.bindBTN(fill("commbar按钮%d", number), [this, button, currency] {
    // A copy, which stays whole even if a new source is provided during the call.
    const auto open = CommonBar::getInstance().source(currency).open;
    if (open) return open(*this);
    if (currency == BAR_HONOR) button.setTouchable(false);
  });
  ui.at("Image_", number).setPicture(info->img);
  button["Text"].setVisible(info->buys);
  button["Text_1"].setVisible(!info->buys);
  if (!info->buys) bindNote(button["Text_1"], number, currency, DetailInfoLayer::GET_VIEW);
  bindNote(frame, number, currency, DetailInfoLayer::USE_VIEW);

  const BarCount count = CommonBar::getInstance().valueOf(currency);
  Slot& slot = m_slots[static_cast<size_t>(number - 1)];
  slot = {currency, &frame["Text"].as<Text>(), nullptr, count.amount};
  QKUI::labelSemplifyNumSetString(*slot.amount, count.amount);
  paint(*slot.amount, count);
  if (!last) return;
  auto& cap = frame["Text_1"].as<Text>();
  cap.setVisible(count.cap.has_value());
  if (count.cap) {
    slot.cap = &cap;
    m_shownCap = *count.cap;
    cap.setText("/" + std::to_string(m_shownCap));
  } else {
    slot.amount->setAnchor({0.5f, 0.5f});
    slot.amount->setPosition(frame->contentSize().width / 2, slot.amount->position().y);
  }
}

void CommonBarLayer::setHideQuitBtn(bool visible) { getQuitButton().setVisible(visible); }

Button& CommonBarLayer::getQuitButton() const { return ui["btn_quit"].as<Button>(); }

void CommonBarLayer::hideIndexBar(int slot) {
  for (const char* part : {"Image_", "btn_", "img_f"}) ui.at(part, slot).setVisible(false);
}

// --- amounts ---

void CommonBarLayer::refresh() {
  for (Slot& slot : m_slots) {
    if (slot.currency != BAR_NONE) refresh(slot);
  }
}

void CommonBarLayer::refresh(Slot& slot) {
  const BarCount count = CommonBar::getInstance().getIconCountById(slot.currency);
  if (slot.cap && count.cap.value_or(0) > m_shownCap) {
    m_shownCap = *count.cap;
    slot.cap->setText("/" + std::to_string(m_shownCap));
  }
  // From 500 to 800 counts up; from 800 to 500, or to 1,000,000 and beyond, is written at once.
  // After a roll the next refresh finds equal numbers, goes on below and paints the colour by the
  // cap.
  if (count.amount > slot.shown && count.amount < kAbbreviatedFrom) return countUp(slot, count);
  QKUI::labelSemplifyNumSetString(*slot.amount, count.amount);
  if (count.amount < kAbbreviatedFrom) paint(*slot.amount, count);
  slot.shown = count.amount;
}

// The lambdas keep a reference to the slot, which holds because the elements of the array m_slots
// stay in place. The counter is a number and not a flag, as several slots can roll at once.
void CommonBarLayer::countUp(Slot& slot, const BarCount& to) {
  ++m_countingUp;
  const int64_t from = slot.shown;
  const auto roll = [&slot, from, to](Node&, float share) {
    const auto way = static_cast<double>(to.amount - from);
    // From 100 to 110 at half the time, 10 * 0.5 gives 105. The small addend keeps a product such
    // as 4.9999 from being floored to 4.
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

void CommonBarLayer::bindNote(const View& place, int slot, int currency,
                              DetailInfoLayer::Kind view) {
  const bool use = view == DetailInfoLayer::USE_VIEW;
  // Needs a currency with a BarInfo; buildSlot() has turned away the others. The frame of BAR_TILI
  // in the fourth slot is named "commbarframe4:10".
  ImageTouch& touch = QKUI::bindImageTouch(place.node(), *this,
                                           fill(use ? "commbarframe%d:%d" : "?号点击效果%d:%d",
                                                slot, CommonBar::get_barInfo(currency)->type));
  touch.onBegan = [this, currency, view](Node& pressed) { showNote(pressed, currency, view); };
  touch.onEnded = [this](Node&) { ui.after("note", kNoteSeconds, [this] { hideNote(); }); };
}

void CommonBarLayer::showNote(const Node& place, int currency, DetailInfoLayer::Kind view) {
  // The timer of an earlier release may still run and would take away the note of this press.
  ui.stop("note");
  if (m_note && m_noteOn == std::pair(currency, view)) return;
  hideNote();
  const Ref<DetailInfoLayer> note = DetailInfoLayer::create(currency, view);
  m_note = note.get();
  m_noteOn = {currency, view};
  WindowsManager::popup(note);
  const Rect box = place.worldBox();
  note->setDetailFramePosition({box.center().x, box.y - 8});
}

void CommonBarLayer::hideNote() {
  if (m_note) m_note->removeFromParent();
  m_note = nullptr;
}

}  // namespace plorx
