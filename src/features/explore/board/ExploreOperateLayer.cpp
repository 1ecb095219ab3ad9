/*
 * Offers the tiles ahead as icons and buys a move to the chosen one. A tap stores the distance,
 * the use button sends it, and the answer closes this screen and calls m_granted, on which the
 * board plays the move from the stored answer. While the request runs, m_asking blocks both a
 * second one and the close button.
 */
#include "features/explore/board/ExploreOperateLayer.h"

#include "features/explore/ExploreData.h"
#include "features/income/ConvertData.h"
#include "msgexplore.pb.h"
#include "player/GameRole.h"
#include "player/ItemTypes.h"
#include "ui/Tell.h"
#include "widgets/Price.h"

namespace plorx {
namespace {

constexpr int kFaces = 6;

}  // namespace

ExploreOperateLayer::ExploreOperateLayer(int difficulty, Callback<> granted,
                                         Callback<> lacksMovePower)
    : Screen("1explore/ruyishai"),
      m_difficulty(difficulty),
      m_granted(std::move(granted)),
      m_lacksMovePower(std::move(lacksMovePower)) {
  // A move that is being paid for has to be walked.
  bindBack("guanBi_btn", "关闭", [this] {
    if (!m_asking) close();
  });
  ui["shiYon_btn"].bindBTN("使用", [this] { walkUseBtnCB(); });
  showCounts();
  const int left = ExploreData::kLastTile - ExploreData::getInstance().stepOf(difficulty);
  // Tiles past the end are not offered: with 4 left the distances are 1 to 4, with none left no
  // icon is made.
  for (int distance = 1; distance <= std::min(kFaces, left); ++distance) addTile(distance);
}

void ExploreOperateLayer::showCounts() const {
  const MsgAnsExplore& dice = ExploreData::getInstance().getAnsMsg();
  ui["shuLiang_lbl"].setText(dice.luck_num());
  ui["shuoMing_lbl_1_0"].setText(dice.total_luck_num() > 0
                                     ? fill("%s%d/%d", txt("txt_ExploreOperateLayer_ffcs"),
                                            dice.used_luck_num(), dice.total_luck_num())
                                     : txt("txt_ExploreOperateLayer_ffcsw"));
  ui["shuLiang_lbl_1"].setText(GameRole::getRole().xianyu);
  const bool free = dice.less_free_luck() > 0;
  ui["mianFeiCiShu_img"].setVisible(free);
  ui["xiaoHao_lbl"].setVisible(!free);
  constexpr int kJade = 10;  // as the words say
  // Free uses go first, then held dice, then jade. With no free use and 0 dice the price is 10;
  // with 2 dice it is 0 and the words name one die.
  const bool pays = !free && dice.luck_num() <= 0;
  showPrice(ui["ciShu_lbl"], ITEM_TYPE_GOLD_VALUE, pays ? kJade : 0,
            free   ? std::to_string(dice.less_free_luck())
            : pays ? txt("txt_ExploreOperateLayer_10xy")
                   : txt("txt_1_saizi"));
}

void ExploreOperateLayer::addTile(int distance) {
  const ExploreData& data = ExploreData::getInstance();
  const int tile = data.stepOf(m_difficulty) + distance;
  // The placeholder from the layout lends its position and stays hidden.
  const View place = ui.at("FileNode_", distance).setVisible(false);
  const EventIcon& icon = m_tiles.emplace_back(ui["tiles"], place->position());
  icon.ui->setName(fill("distance_%d", distance));
  icon.setEvent(data.eventOf(tile));
  icon.showStep(distance);
  if (tile == ExploreData::kLastTile) icon.setState(EventState::END);
  // `icon` is captured by value: a later emplace_back may move the elements of m_tiles, and a
  // captured reference would then dangle.
  icon.setTouchCallback([this, icon, distance] {
    // Clears the mark on each tile, the tapped one included, so DOING has to be set after the
    // loop.
    for (const EventIcon& other : m_tiles) other.setState(EventState::UNDO);
    icon.setState(EventState::DOING);
    m_distance = distance;
  });
}

void ExploreOperateLayer::walkUseBtnCB() {
  // Comes before the check for a chosen tile, so a player without move points is sent to get some
  // even if nothing is picked.
  if (ConvertData::getInstance().movePoints().held <= 0) return m_lacksMovePower();
  if (m_asking) return;
  if (m_distance == 0) return tell("txt_choose_step");
  // The ticket lives in the callback and ends with it; nothing else here resets m_asking.
  const auto granted = [this, ticket = m_asking.begin()] { closeAfter(m_granted); };
  ExploreData::getInstance().useStepDie(m_difficulty, m_distance, onAnswer(granted));
}

}  // namespace plorx
