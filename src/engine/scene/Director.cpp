/*
 * Runs the stage: the scene, the overlay drawn after it, time, input and painting. In a frame
 * stepUnseen takes in the input, gives actions, updates and game timers the steps of game time
 * that are due, and then serves the timers in real time; step paints afterwards if there is a
 * renderer. Input goes from m_input to m_waiting, where a new touch is held while a click is due,
 * and from there to the touches, the events or the text receiver. One director may exist at a
 * time, found through s_current.
 */
#include "engine/scene/Director.h"

#include <algorithm>

#include "engine/base/Guard.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Easel.h"
#include "engine/draw/PlainFonts.h"
#include "engine/scene/Scene.h"

namespace plorx {

Director* Director::s_current = nullptr;

Director::Director()
    : m_overlay(make<Layer>()),
      m_plainFonts(std::make_unique<PlainFonts>()),
      m_fonts(m_plainFonts.get()) {
  // Thrown before s_current is set; the destructor does not run then, so the first director stays
  // in place.
  if (s_current) throw ScriptError("a second director");
  s_current = this;
  m_overlay->enter();
}

Director::~Director() {
  // Done while s_current still stands, since nodes that leave may call get().
  clearStage();
  s_current = nullptr;
}

Director& Director::get() {
  if (!s_current) throw ScriptError("no director");
  return *s_current;
}

void Director::step(double realDelta) {
  stepUnseen(realDelta);
  if (!m_renderer) return;
  paint();
  if (!easel()->isHeldBack()) m_renderer->present();
}

void Director::stepUnseen(double realDelta) {
  m_hurry -= realDelta;
  m_realDelta = realDelta;
  m_realTime += realDelta;
  const double scaled = (m_fixedStep > 0 ? m_fixedStep : realDelta) * m_timeScale;
  const double delta = m_quantum > 0 ? m_quantum : scaled;
  const int steps = stepsFor(scaled);

  m_scheduler.beginFrame(TimeBase::Real);
  // The first step begins before the input, so an action that the input starts waits for the next
  // step. With no step due, input and real timers still run while game time stands still.
  if (steps > 0) beginStep(delta);
  handleInput();
  m_finishedWork->run();
  for (int i = 0; i < steps; ++i) {
    if (i > 0) {
      endStep();
      beginStep(delta);
    }
    m_actions.step(m_delta);
    m_updates.step(m_delta);
    m_scheduler.step(TimeBase::Game, m_delta);
  }
  m_scheduler.step(TimeBase::Real, realDelta);
  m_events.prune();
  endStep();
}

void Director::endStep() {
  m_touches.dropAbsent();
  m_pool.drain();
}

void Director::hurry() {
  constexpr double kSeconds = 0.25;
  m_hurry = kSeconds;
}

int Director::stepsFor(double seconds) {
  if (m_quantum <= 0) return 1;
  constexpr double kSlack = 1e-9;  // three thirds are a whole step
  m_carry += seconds;
  const int steps = static_cast<int>((m_carry + kSlack) / m_quantum);
  m_carry -= steps * m_quantum;
  return steps;
}

void Director::beginStep(double delta) {
  m_delta = delta;
  m_time += m_delta;
  m_actions.beginFrame();
  m_updates.beginFrame();
  m_scheduler.beginFrame(TimeBase::Game);
}

void Director::setWholeSteps(double quantum) {
  m_quantum = quantum;
  m_carry = 0;
}

Scene* Director::runningScene() const { return m_scene.get(); }

void Director::replaceScene(Ref<Scene> scene) {
  m_hurry = 0;
  if (m_scene && m_renderer) easel()->beginScreen();
  // More than once when a scene that leaves asks for another one itself.
  while (const Ref<Scene> old = std::exchange(m_scene, nullptr)) {
    // If A, on leaving for B, asks for C, the nested call sets and enters C; the loop then takes C
    // out as well, and B stays.
    old->exit();
    old->cleanup();
  }
  m_scene = std::move(scene);
  if (m_scene) m_scene->enter();
}

Node& Director::overlay() { return *m_overlay; }

void Director::resetOverlay() {
  m_overlay->exit();
  m_overlay->cleanup();
  m_overlay = make<Layer>();
  m_overlay->enter();
}

void Director::clearStage() {
  replaceScene(nullptr);
  resetOverlay();
  m_touches = {};
  m_pool.drain();
}

std::vector<Ref<Node>> Director::roots() const {
  if (!m_scene) return {m_overlay};
  return {m_scene, m_overlay};
}

void Director::queueInput(InputEvent event) { m_input.push_back(std::move(event)); }

void Director::handleInput() {
  for (InputEvent& event : std::exchange(m_input, {})) {
    const bool began = event.kind == InputEvent::TouchBegan;
    if (began && easel() && easel()->isUnseen()) continue;
    // Remembers what lay under the finger on arrival. A touch that had to wait is dropped in
    // handle if something else lies there by then.
    const LastTap::Control meant(began ? takerAt(roots(), event.at) : nullptr);
    // It has come since the frame before this one.
    m_waiting.push_back({std::move(event), m_realTime - m_realDelta, m_realTime, meant});
  }
  handleWaiting();
}

void Director::handleWaiting() {
  while (!m_waiting.empty()) {
    // The click may bring anything, and the player has not seen it yet.
    if (m_clickIsDue && m_waiting.front().event.kind == InputEvent::TouchBegan) return;
    const Input input = std::move(m_waiting.front());
    // Taken out before it is handled, so that neither an error nor a nested call handles it twice.
    m_waiting.pop_front();
    guarded([&] { handle(input); });
  }
}

void Director::handle(const Input& input) {
  const InputEvent& event = input.event;
  switch (event.kind) {
    case InputEvent::TouchBegan:
      if (!input.meant.isNow(takerAt(roots(), event.at))) return;
      if (textField() && !textField()->hits(event.at)) setTextReceiver(nullptr, nullptr);
      return m_touches.began(roots(), event.at, input.earliest);
    case InputEvent::TouchMoved:
      return m_touches.moved(event.at);
    case InputEvent::TouchEnded:
      if (!m_touches.ended(event.at, input.latest)) return;
      m_clickIsDue = true;
      // With two quick taps queued, the first touch and its end are handled; the second touch
      // waits, with all that is behind it, until this call reopens the queue.
      m_scheduler.addOnce(nullptr, 0, [this] {
        m_clickIsDue = false;
        handleWaiting();
      });
      return;
    case InputEvent::TouchCancelled:
      return m_touches.cancelled();
    case InputEvent::Wheel:
      return turnWheel(roots(), event.at, event.by);
    case InputEvent::Back:
      if (textField() && textField()->shown()) return setTextReceiver(nullptr, nullptr);
      return m_events.dispatch(kBackKeyEvent);
    default:
      break;
  }
  // From here on events are for typing. A field beneath a popup counts as none, so they are
  // ignored then.
  if (!textField()) return;
  switch (event.kind) {
    case InputEvent::Text:
      return m_textReceiver->insertText(event.text);
    case InputEvent::Compose:
      return m_textReceiver->compose(event.text);
    case InputEvent::Edit:
      return m_textReceiver->edit(event.key, event.selects);
    case InputEvent::Copy:
    case InputEvent::Cut: {
      const std::string selected = m_textReceiver->selectedText();
      if (selected.empty()) return;
      event.copied(selected);
      if (event.kind == InputEvent::Cut) m_textReceiver->edit(EditKey::EraseBack, false);
      return;
    }
    case InputEvent::Submit:
      return m_textReceiver->submitText();
    default:
      return;
  }
}

void Director::popupOpened(const Node& popup) {
  m_touches.cover(roots(), popup);
  if (m_textField && covers(roots(), popup, m_textField->worldBox().center())) {
    m_overText.emplace_back(&popup);
    m_textReceiver->compose("");  // the input method closes
  }
}

// The field keeps its receiver beneath popups and counts again once none of them is on stage;
// nothing has to report their closing.
const Node* Director::textField() const {
  const auto stands = [](const Weak<const Node>& popup) { return popup && popup->onStage(); };
  return std::ranges::any_of(m_overText, stands) ? nullptr : m_textField.get();
}

void Director::setTextReceiver(Weak<Node> field, TextReceiver* receiver) {
  const Weak<Node> old = std::exchange(m_textField, receiver ? field : nullptr);
  TextReceiver* oldReceiver = std::exchange(m_textReceiver, receiver);
  m_overText.clear();
  // Called last, with the new state in place, since it may set a receiver itself. When the field
  // is gone its receiver is not told, as it may be gone too.
  if (old && oldReceiver != receiver) oldReceiver->focusLost();
}

void Director::setRenderer(Renderer* renderer) {
  m_renderer = renderer;
  m_canvas = renderer ? std::make_unique<Canvas>(*renderer) : nullptr;
}

Easel* Director::easel() const { return m_canvas ? &m_canvas->easel() : nullptr; }

void Director::setFonts(FontSource* fonts) { m_fonts = fonts ? fonts : m_plainFonts.get(); }

void Director::draw() {
  paintAll();
  m_renderer->present();
}

Bitmap Director::screenshot() {
  if (!m_renderer) throw ScriptError("a screenshot needs a renderer");
  paintAll();
  return m_renderer->screenshot();
}

void Director::paintAll() {
  paint();
  while (easel()->finish()) paint();
}

void Director::paint() {
  m_items.clear();
  for (const Ref<Node>& root : roots()) root->collect(m_items, {}, Node::Wanted::Pictures);
  // The sort is stable, so nodes of equal globalZ keep their order: of 0, 1 and 0 the first and
  // third are drawn before the second.
  if (std::ranges::any_of(m_items, [](const DrawItem& item) { return item.globalZ != 0; })) {
    std::ranges::stable_sort(m_items, {}, &DrawItem::globalZ);
  }
  m_renderer->begin();
  m_canvas->beginFrame();
  for (const DrawItem& item : m_items) {
    m_canvas->setItem(item);
    // Guarded one by one, so an error in one node leaves the others drawn.
    guarded([&] { item.node->draw(*m_canvas); });
  }
  m_canvas->flush();
  easel()->endFrame(m_realTime);
}

}  // namespace plorx
