/*
 * Opens the chat window on a thousand world lines and checks that the table builds cells only for
 * the rows near the view, starts at the newest line, and keeps each bubble inside its row.
 */
#include "features/chat/ChatLayer.h"

#include <gtest/gtest.h>

#include "features/chat/ChatScriptData.h"
#include "msgchat.pb.h"
#include "support/ToolkitStage.h"

namespace plorx {
namespace {

struct ChatLayerTest : testing::Test, ToolkitStage {};

TEST_F(ChatLayerTest, AFloodBuildsOnlyTheRowsInSightAndNoneCoversTheNext) {
  MsgAnsChat flood;
  flood.set_opt(ChatScriptData::TYPE_loadAllWorldChat);
  for (int i = 1; i <= 1000; ++i) {
    MsgCtTextUnit& line = *flood.mutable_text_list()->add_text_info();
    line.set_author_gid(7);
    // Short and long texts alternate, so neighbouring rows need different heights. The number at
    // the end tells which line a row shows.
    line.set_content(std::string(i % 2 == 0 ? 50 : 2, 'w') + std::to_string(i));
  }
  ChatScriptData::getInstance().setAnsMsg(flood);
  const auto& list = popup<ChatLayer>().ui["ScrollView"].as<CellTable>();

  const Node* newest = list.cellOf(list.rows() - 1);
  ASSERT_TRUE(newest);
  EXPECT_LT(list.inner().children().size(), 8u);
  for (const Ref<Node>& row : list.inner().children()) {
    const View bubble = View(*row)["blackdi_img"];
    if (bubble->shown()) EXPECT_GE(bubble->worldBox().y, row->worldBox().y);
    if (row == newest) EXPECT_TRUE(View(*row)["word_lbl"].text().ends_with("1000"));
  }
}

}  // namespace
}  // namespace plorx
