#pragma once

// All that most screens need; see "A screen" in docs/architecture.md.

#include <functional>
#include <string_view>
#include <utility>

#include "net/Request.h"
#include "runtime/Texts.h"
#include "ui/Callback.h"
#include "ui/TipsHelper.h"
#include "ui/Window.h"
#include "ui/WindowsManager.h"
#include "widgets/MessageErrno.h"

namespace plorx {

using Refused = std::function<void(int code)>;

// The reply to a request, and the one place that reads its result code: `ok` for 0, else `refused`.
// A `refused` of one's own takes the place of the usual way out, so it mostly ends by calling that.
Reply onAnswer(const Owner& owner, View::Call ok, Refused refused = CCMessageBoxForErrno);

enum Hours { EveryHour, NewDays };
void listenForHours(Node& owner, Hours hours, View::Call ask);

template <class Base>
class Answered : public Base {
 protected:
  using Base::Base;

  Reply onAnswer(View::Call ok, Refused refused = CCMessageBoxForErrno) const {
    return plorx::onAnswer(*this, std::move(ok), std::move(refused));
  }
  // The same for what the screen shows: while the server is too busy for it, the question is put
  // again by itself. So `ok` may come late, when the player has gone on to another page.
  Reply toShow(View::Call ok, Refused refused = CCMessageBoxForErrno) const {
    Reply reply = onAnswer(std::move(ok), std::move(refused));
    reply.asksAgain = true;
    return reply;
  }
  // Every answer of that id, or of its one opt, for which no request waits: what the server sends
  // unasked.
  void onPush(Condition answer, View::Call call) const {
    CMessageHandlerManager& answers = CMessageHandlerManager::getInstance();
    const auto hear = [&answers, answer, call = std::move(call)] {
      if (answers.isTold(answer)) call();
    };
    answers.addAnHandler(*this, hear, {answer}, true);
  }

  // When the server's clock has passed a full hour, and once after a sleep over many. What `ask`
  // sends goes out as polls.
  void onHour(View::Call ask) { listenForHours(*this, EveryHour, std::move(ask)); }
  void onNewDay(View::Call ask) { listenForHours(*this, NewDays, std::move(ask)); }
  // For what changes with the day: asks now, and again with each new one.
  void askDaily(const View::Call& ask) {
    ask();
    onNewDay(ask);
  }
};

// A popup, a page or a bar:
//
//   MailLayer::MailLayer() : Screen("1email/tanChuang") {
//     bindClose("close", "关闭");
//     ui["count"].setText(count());
//     ui["get"].bindBTN("领取", [this] { claim(onAnswer([this] { refresh(); })); });
//   }
class Screen : public Answered<Window> {
 protected:
  explicit Screen(std::string_view layout) : Answered(layout) {}
};

// The same for what fills the window. It ends by the next scene: bindBack("back", "返回", ...).
class SceneScreen : public Answered<WithLayout<Scene>> {
 protected:
  explicit SceneScreen(std::string_view layout, int tag = kNoTag) : Answered(layout, tag) {}
};

// Makes a screen and shows it over everything.
template <class S, class... Args>
S& popup(Args&&... args) {
  const Ref<S> screen = make<S>(std::forward<Args>(args)...);
  WindowsManager::popup(screen);
  return *screen;
}

}  // namespace plorx
