/*
 * Runs the bar in which a chat line is typed and sent, with a choice of channel and a countdown on
 * the send button. The channel and the switch for flying comments are kept in ChatScriptData, so
 * they outlive the bar. send checks the wait and the text before it passes the line on, and toggle
 * opens the history or the settings above the bar. Leaving only plays an animation, whose "gone"
 * frame closes the screen.
 */
#include "features/chat/ChatModelLayer.h"

#include "engine/controls/TextInput.h"
#include "features/chat/ChatLayer.h"
#include "features/chat/ChatRules.h"
#include "features/chat/ChatSystemLayer.h"
#include "ui/BarSystem.h"
#include "ui/WhyNot.h"

namespace plorx {
namespace {

using Channel = ChatScriptData::Channel;

ChatScriptData& chat() { return ChatScriptData::getInstance(); }

Channel otherThan(Channel channel) {
  return channel == Channel::WORLD ? Channel::GUILD : Channel::WORLD;
}

void showChannel(const View& place, Channel channel) {
  place["label_channel"]
      .setText(txt(channel == Channel::WORLD ? "txt_shi_jie" : "txt_fairyau"))
      .setColor(colorOfChannel(channel));
}

// Only the world channel makes the player wait.
int64_t secondsToWait() {
  return chat().sendChannel == Channel::WORLD ? chat().secondsToWorldChat() : 0;
}

}  // namespace

ChatModelLayer::ChatModelLayer() : Screen("1chat/sj_danmu") {
  const auto leave = [this] { ui.play("disappear"); };
  ui["layer_mask"].bindTouch("关闭聊天", leave);
  bindBack(leave);
  ui.onFrameEvent("gone", [this] { close(); });
  ui["button_send"].bindBTN("发送", [this] { send(); });
  TextInput& field = ui["input_field"].as<TextInput>();
  field.setEventHandler([this, &field](TextInput::Event event) {
    if (event != TextInput::Event::Returned) return;
    send();
    nexttick(*this, [&field] { field.focus(); });  // for the next line
  });
  ui["button_record"].bindBTN("聊天记录", [this] { toggle<ChatLayer>("node_record_place"); });
  ui["button_system"].bindBTN("弹幕设置", [this] { toggle<ChatSystemLayer>("node_system_place"); });
  // Sets just the variable, which the flying comments read once a second; onExit hands the final
  // choice to setIsShowDanMu.
  ui["checkBox_danmu"].setChecked(chat().getIsShowDanMu()).bindCheck([](bool shown) {
    chat().isShowDanmu = shown;
  });
  bindChannels();
  showChannels();
  if (FunctionBar::shown()) coverFunctionBar();
  // Often enough for no second to be skipped.
  ui.every("cooldown", 0.25, [this] { showSendCaption(); });
  ui.play("show");
}

void ChatModelLayer::onExit() {
  Screen::onExit();
  chat().setIsShowDanMu(chat().isShowDanmu);
}

void ChatModelLayer::coverFunctionBar() {
  const View high = ui["ground_city"].setVisible(true), low = ui["ground"].setVisible(false);
  // Lifts the foot by half the difference between the two grounds: heights of 160 and 100 give 30.
  ui["foot"]->setPosition({0, (high->contentSize().height - low->contentSize().height) / 2});
}

void ChatModelLayer::bindChannels() {
  // Follows the frames of the animation and not the touches, so the flag changes only when the
  // list has reached that state.
  const auto listIs = [this](bool open) {
    isSendTypeOpen = open;
    ui["image_status"]->setRotation(open ? 180 : 0);
    ui["image_msg_up"].setTouchable(open);
  };
  ui.onFrameEvent("opened", [listIs] { listIs(true); });
  ui.onFrameEvent("shut", [listIs] { listIs(false); });
  ui["image_msg_down"].bindTouch("选择频道",
                                 [this] { ui.play(isSendTypeOpen ? "msgDown" : "msgUp"); });
  ui["image_msg_up"].bindTouch("切换频道", [this] {
    chat().sendChannel = otherThan(chat().sendChannel);
    // Locked at once, since the "shut" frame comes later and a second touch in between would
    // switch the channel back.
    ui["image_msg_up"].setTouchable(false);
    showChannels();
    ui.play("msgDown");
  });
  listIs(false);
}

void ChatModelLayer::showChannels() {
  showChannel(ui["image_msg_down"], chat().sendChannel);
  showChannel(ui["image_msg_up"], otherThan(chat().sendChannel));
  showSendCaption();
}

void ChatModelLayer::showSendCaption() {
  const int64_t wait = secondsToWait();
  const char* ready = chat().sendChannel == Channel::WORLD ? "txt_chat_send" : "txt_fa_song";
  ui["button_send"].setBright(wait == 0).setText(
      wait > 0 ? fill("%d %s", wait, txt("txt_shijian_sec")) : txt(ready));
}

void ChatModelLayer::send() {
  // Checked here as well, because the return key calls send without the button.
  if (secondsToWait() > 0) return;
  const std::string text = ui["input_field"].text();
  if (refuseFor(ChatScriptData::whyNotSend(text))) return;
  // A refused line stays, and so does what he has typed meanwhile.
  chat().sendLine(chat().sendChannel, text, onAnswer([this, text] {
                    const View field = ui["input_field"];
                    const std::string typed = field.text();
                    // Removes only what was sent: if "hello" went out and the field now holds
                    // "hello you", " you" remains. If he has changed the beginning, the field is
                    // left alone.
                    if (typed.starts_with(text)) field.setText(typed.substr(text.size()));
                  }));
}

// The button of the open panel just closes it; the other button swaps the panels. The old one is
// closed before the mask is hidden, because its ending callback shows the mask again. With the
// mask away, a touch beside the panel does not close the whole chat.
template <class Panel>
void ChatModelLayer::toggle(const char* place) {
  Window* open = m_panel && !m_panel->closed() ? m_panel.get() : nullptr;
  if (open) open->close();
  if (dynamic_cast<Panel*>(open)) return;
  const View mask = ui["layer_mask"].setVisible(false);
  const Ref<Panel> panel = make<Panel>(Callback<>{this, [mask] { mask.setVisible(true); }});
  ui[place]->addChild(panel);
  m_panel = panel.get();
}

}  // namespace plorx
