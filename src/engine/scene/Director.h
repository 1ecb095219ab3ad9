#pragma once

#include <deque>
#include <memory>
#include <vector>

#include "engine/base/Attachments.h"
#include "engine/base/FrameQueue.h"
#include "engine/base/Ref.h"
#include "engine/base/ReleasePool.h"
#include "engine/scene/ActionManager.h"
#include "engine/scene/CustomEvents.h"
#include "engine/scene/Input.h"
#include "engine/scene/Scheduler.h"
#include "engine/scene/Touch.h"
#include "engine/scene/UpdateList.h"

namespace plorx {

class Canvas;
class Easel;
class FontSource;
class Renderer;
class Scene;
struct Bitmap;
struct DrawItem;

// Runs the game frame by frame, with or without a window. One lives at a time; get() gives it.
class Director {
 public:
  static constexpr double kFrameInterval = 1.0 / 60;

  Director();
  ~Director();
  Director(const Director&) = delete;
  Director& operator=(const Director&) = delete;
  static Director& get();
  // Null before the game starts and while it ends.
  static Director* living() { return s_current; }

  // One frame: input and finished work, actions, updates, timers, real timers, the end of what
  // nobody holds, drawing. What is registered during a frame first runs in the next one. Battles
  // depend on this order.
  void step(double realDelta);
  // The same without the drawing.
  void stepUnseen(double realDelta);

  // The player waits for a chain of steps and answers, one a frame: tells whoever runs the frames
  // not to hold them back for the display. Lasts a quarter of a second, or until the scene ends.
  void hurry();
  bool hurries() const { return m_hurry > 0 && m_fixedStep == 0; }

  // Asks whoever runs the frames to stop: the player leaves the game.
  void end() { m_ended = true; }
  bool ended() const { return m_ended; }

  // Seconds of game time since the start, and those of the frame that runs.
  double time() const { return m_time; }
  double delta() const { return m_delta; }
  void setTimeScale(double scale) { m_timeScale = scale; }
  double timeScale() const { return m_timeScale; }
  // Every frame then counts as this long, whatever the clock says; 0 switches it off.
  void setFixedStep(double seconds) { m_fixedStep = seconds; }
  double fixedStep() const { return m_fixedStep; }
  // Actions, updates and timers then always step by exactly this much, as often as the scaled time
  // of the frames holds it: the same battle at every speed. 0 switches it off.
  void setWholeSteps(double quantum);

  Scene* runningScene() const;
  // At once: the old scene leaves the stage, then the new one enters it.
  void replaceScene(Ref<Scene> scene);
  // Stands above every scene and outlives them; a logout begins a new one.
  Node& overlay();
  void resetOverlay();
  // The game is over: ends the scene, what lies above it and all that nobody holds, while the
  // managers and the window that they use are still there.
  void clearStage();
  // What is on stage, from below.
  std::vector<Ref<Node>> roots() const;

  Scheduler& scheduler() { return m_scheduler; }
  ActionManager& actions() { return m_actions; }
  UpdateList& updates() { return m_updates; }
  CustomEvents& events() { return m_events; }
  // Kept by workers, which post to it what they have finished.
  const std::shared_ptr<FrameQueue>& finishedWork() const { return m_finishedWork; }

  const TouchDispatcher& touches() const { return m_touches; }
  // Handled at the start of the next frame. A finger that is faster than that waits until the click
  // of its last tap has been handled, and touches only what still lies there then.
  void queueInput(InputEvent event);
  // To be told of each popup once it stands. A press that it covers is cancelled; a text field that
  // it covers keeps the focus, but hears no key until the popup is gone.
  void popupOpened(const Node& popup);
  void setTextReceiver(Weak<Node> field, TextReceiver* receiver);
  bool wantsText() const { return textField() != nullptr; }
  // The field that hears the keys; null without one.
  const Node* textField() const;
  // Where the next letter comes, in world space; empty without a field.
  Rect typingPlace() const { return textField() ? m_textReceiver->typingPlace() : Rect{}; }

  // Without a renderer nothing is drawn; without fonts, text is measured by a rule of thumb.
  void setRenderer(Renderer* renderer);
  Renderer* renderer() const { return m_renderer; }
  void setFonts(FontSource* fonts);
  FontSource& fonts() const { return *m_fonts; }
  // Paints slow pictures ahead of their first drawing; null without a renderer.
  Easel* easel() const;
  // What the layers above keep for as long as the director lives, such as `Art`.
  Attachments& attached() { return m_attached; }
  // Both show the scene as it stands now and, unlike a frame, wait until all of it is painted.
  void draw();
  Bitmap screenshot();

 private:
  struct Input {
    InputEvent event;
    double earliest, latest;  // when it can have come, by the player's own time
    LastTap::Control meant;   // what lay there then
  };

  int stepsFor(double seconds);
  void beginStep(double delta);
  void paint();
  void paintAll();
  void endStep();
  void handleInput();
  void handleWaiting();
  void handle(const Input& input);

  static Director* s_current;

  ReleasePool m_pool;  // first in, last out: what ends below falls into it
  Scheduler m_scheduler;
  ActionManager m_actions;
  UpdateList m_updates;
  CustomEvents m_events;
  TouchDispatcher m_touches;
  std::shared_ptr<FrameQueue> m_finishedWork = std::make_shared<FrameQueue>();
  std::vector<InputEvent> m_input;
  std::deque<Input> m_waiting;
  bool m_clickIsDue = false;  // that of the last tap
  Weak<Node> m_textField;
  TextReceiver* m_textReceiver = nullptr;
  std::vector<Weak<const Node>> m_overText;  // the popups that have come over the field

  Attachments m_attached;
  Ref<Scene> m_scene;
  Ref<Node> m_overlay;
  Renderer* m_renderer = nullptr;
  std::unique_ptr<Canvas> m_canvas;
  std::vector<DrawItem> m_items;  // kept for its room
  std::unique_ptr<FontSource> m_plainFonts;
  FontSource* m_fonts;
  bool m_ended = false;
  double m_time = 0, m_delta = 0, m_timeScale = 1, m_fixedStep = 0;
  double m_quantum = 0, m_carry = 0, m_hurry = 0;
  double m_realTime = 0, m_realDelta = 0;  // the player's own
};

}  // namespace plorx
