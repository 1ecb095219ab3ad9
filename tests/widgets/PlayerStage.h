/*
 * Gives widget tests a player, a bag and short ways to read what a widget shows. It puts a fake
 * socket in place of the network and sets the player's level before a test's own code runs. Data
 * enters as protobuf text through read, and hold builds such a text for the bag; show, tap, textOf
 * and pictureOf then work on the scene by the names of its nodes.
 */
#pragma once

#include <google/protobuf/text_format.h>
#include <gtest/gtest.h>

#include <memory>
#include <string>

#include "engine/controls/Text.h"
#include "engine/controls/Widget.h"
#include "msgknapsack.pb.h"
#include "player/GameRole.h"
#include "player/ItemData.h"
#include "support/FakeSocket.h"
#include "support/ToolkitStage.h"
#include "ui/QKUI.h"

namespace plorx {

// A stage for widgets that show a player's things, and a player to show.
class PlayerStage : public testing::Test, protected ToolkitStage {
 protected:
  PlayerStage() {
    client.platform.socket = std::make_unique<FakeSocket>();
    GameRole::getRole().teamLevel = 30;
  }

  template <class Message>
  static Message read(const std::string& text) {
    Message message;
    // A text that cannot be parsed fails the test and is printed, but the test goes on with what
    // was read.
    EXPECT_TRUE(google::protobuf::TextFormat::ParseFromString(text, &message)) << text;
    return message;
  }
  // Puts items into the bag, by id and count.
  static void hold(std::initializer_list<std::pair<int, int>> items) {
    std::string text = "opt: 1";
    for (const auto& [id, count] : items) {
      text += " item_list { item_info { item_id: " + std::to_string(id) +
              " item_type: 35 item_num: " + std::to_string(count) + " } }";
    }
    ItemData::getInstance().setAnsKnapsack(read<MsgAnsKnapsack>(text));
  }

  Scene& scene() { return stage.scene(); }
  template <class T>
  Ref<T> show(Ref<T> node, Vec2 at = {500, 300}) {
    node->setPosition(at);
    scene().addChild(node);
    return node;
  }
  void tap(const Node& parent, std::string_view button) {
    stage.tap(QKUI::need(parent, button));
    stage.frames();
  }

  static std::string textOf(const Node& parent, std::string_view name) {
    return QKUI::need<Text>(parent, name).text();
  }
  // The file's name, "" for a hidden node.
  static std::string pictureOf(const Node& parent, std::string_view name) {
    const auto& widget = QKUI::need<Widget>(parent, name);
    if (!widget.visible() || !widget.picture()) return "";
    const std::string& file = widget.picture()->name;
    // Keeps what follows the last slash, "a/b.png" giving "b.png". Without a slash, rfind returns
    // npos, and adding 1 wraps to 0, so the whole name stays.
    return file.substr(file.rfind('/') + 1);
  }
};

}  // namespace plorx
