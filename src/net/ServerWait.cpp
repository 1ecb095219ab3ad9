#include "net/ServerWait.h"

#include <cmath>
#include <utility>

#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "net/NetPopups.h"
#include "platform/Clocks.h"
#include "platform/Platform.h"
#include "runtime/EventEmitter.h"
#include "runtime/GlobalEvents.h"

namespace plorx {
namespace {

constexpr int net_overtime = 5;  // seconds
constexpr int kUnseen = 1;       // so long the waiting layer shows nothing
constexpr int kLayerZ = 999999999;

double now() { return Platform::current().clocks->monotonic(); }

}  // namespace

ServerWait::ServerWait(std::function<void()> sendAgain)
    : m_sendAgain(std::move(sendAgain)), m_dialogs(std::make_unique<NetPopups>()) {}

ServerWait::~ServerWait() = default;

void ServerWait::setDialogs(std::unique_ptr<NetDialogs> dialogs) { m_dialogs = std::move(dialogs); }

void ServerWait::sent(bool polled) {
  Node* const layer = this->layer();  // it also marks where the player touches
  // Polls must not put off the time-out of what was sent before them.
  if (polled && m_state != State::Idle) return;
  // Who can ask for something has got past the dialog.
  closeDialog();
  m_state = State::Waiting;
  m_holdsPlayer |= !polled;
  m_lastSent = now();
  if (m_timeOuts == 0) m_started = m_lastSent;
  // Anew, over what has opened since the last request: its buttons must not ask twice, either.
  if (layer && !polled) m_dialogs->hideWaiting(*layer);
  show();
}

void ServerWait::letGo() {
  m_holdsPlayer = false;
  if (Node* layer = this->layer()) m_dialogs->hideWaiting(*layer);
}

void ServerWait::end() {
  closeDialog();
  letGo();
  m_state = State::Idle;
  m_timeOuts = 0;
}

void ServerWait::check(int silentTries) {
  if (m_state == State::Idle) return;
  if (m_state == State::Asking) {
    // With its scene, or by anything but its button: nobody could answer it any more.
    if (!m_dialog || !m_dialog->onStage()) tryAgain();
    return;
  }
  if (std::floor(now()) - std::floor(m_lastSent) > net_overtime)
    return ++m_timeOuts > silentTries ? askPlayer() : tryAgain();
  if (now() - m_started >= kUnseen) EventEmitter::getInstance().emit(ge_stop_xianmen_red_send);
  show();
}

void ServerWait::show() const {
  Node* layer = this->layer();
  if (layer && m_holdsPlayer) m_dialogs->showWaiting(*layer, now() - m_started >= kUnseen);
}

void ServerWait::tryAgain() {
  letGo();
  m_state = State::Idle;
  m_sendAgain();
}

void ServerWait::askPlayer() {
  letGo();
  m_state = State::Asking;
  m_timeOuts = 0;
  const Weak<ServerWait> self = this;
  m_dialog = m_dialogs
                 ->showNetworkError([self] {
                   if (self && self->m_state == State::Asking) self->tryAgain();
                 })
                 .get();
  EventEmitter::getInstance().emit(ge_net_error_warnning);
}

void ServerWait::closeDialog() {
  if (m_dialog) m_dialog->removeFromParent();
  m_dialog = nullptr;
}

// The running scene's, for news of the connection. Made on first use.
Node* ServerWait::layer() const {
  Scene* scene = Director::living() ? Director::living()->runningScene() : nullptr;
  if (!scene) return nullptr;
  if (Node* layer = scene->getChildByName(kNotiLayer)) return layer;
  const Ref<Layer> layer = make<Layer>();
  layer->setName(kNotiLayer);
  scene->addChild(layer, kLayerZ);
  m_dialogs->addTouchEff(*layer);
  return layer.get();
}

}  // namespace plorx
