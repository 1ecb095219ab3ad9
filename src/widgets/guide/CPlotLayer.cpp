/*
 * Plays a dialogue from one row of the plot table, in a popup window. createCPlotLayer() puts the
 * window up and calls next() for the first line, and a tap on Panel_1 calls it again. next()
 * counts m_nextLine up and has showLine() fill the layout. Once no line is left, the window closes
 * and hands control to `m_finish`, directly or by way of a guide tip.
 */
#include "widgets/guide/CPlotLayer.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/Guard.h"
#include "engine/nodes/Armature.h"
#include "engine/nodes/Sprite.h"
#include "engine/scene/Director.h"
#include "player/GameRole.h"
#include "records/HeroData.h"
#include "runtime/Values.h"
#include "tables/columns/Stages.h"
#include "tables/columns/Units.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"
#include "tables/Rows.h"
#include "ui/WindowsManager.h"
#include "widgets/guide/GuideTip.h"

namespace plorx {
namespace {

// Lines lie in equal blocks of columns, so adding line * kLineColumns to a column of the first
// line gives that of another: JQ_DH1JSID + 1 * kLineColumns is JQ_DH2JSID.
constexpr int kLines = 5, kLineColumns = JQ_DH2JSID - JQ_DH1JSID;
constexpr int kMainCharacter = 0, kGuideFairy = 9046;
constexpr float kFairyScale = 0.865f;

struct Side {
  const char *holder, *box, *arrow, *name, *words;
};
constexpr Side kSides[] = {{"Image_2", "Image_1", "Image_3", "Text_1", "Text_1_0"},
                           {"Image_2_0", "Image_1_0", "Image_3_0", "Text_1_1", "Text_1_0_0"}};

Ref<Node> fairyAt(Vec2 place) {
  const Ref<Armature> fairy = Armature::create("yingdao");
  fairy->play("animation", Armature::Loop::Forever);
  fairy->setScale(kFairyScale);
  fairy->setPosition(place);
  return fairy;
}

// The table counts from the upper left corner.
Ref<Node> portraitAt(const std::string& picture, Vec2 place, bool mirrored) {
  const std::string folder = "originalRes/cardresources/";
  Ref<Sprite> portrait = picture.empty() ? nullptr : Sprite::create(folder + picture);
  if (!portrait) portrait = Sprite::create(folder + "kp0_lh.png");
  // A negative scale flips the picture about its anchor. With the anchor on the right edge, the
  // mirrored one still reaches from place.x to the right.
  portrait->setAnchor({mirrored ? 1.f : 0.f, 1});
  portrait->setScale(mirrored ? -1 : 1, 1);
  portrait->setPosition(place.x, kWorldSize.height - place.y);
  return portrait;
}

}  // namespace

void CPlotLayer::createCPlotLayer(int plotId, Callback<> finish, int guideTipId) {
  const Ref<CPlotLayer> plot = make<CPlotLayer>(plotId, std::move(finish), guideTipId);
  WindowsManager::popup(plot);
  plot->next();
}

bool CPlotLayer::isPlaying() {
  return std::ranges::any_of(Director::get().runningScene()->children(), [](const Ref<Node>& node) {
    const auto* plot = dynamic_cast<const CPlotLayer*>(node.get());
    return plot && !plot->closed();
  });
}

CPlotLayer::CPlotLayer(int plotId, Callback<> finish, int guideTipId)
    : Window("1commonresource/duihua"),
      m_plot(GameData::getInstance().getJuQingCSVFile().getRowDataByKey(plotId)),
      m_finish(std::move(finish)),
      m_guideTipId(guideTipId) {
  setName("CPlotLayer");
  setTag(MODULE_JQ);
  ui["Panel_1"].bindTouch(fmt::format("剧情背景点击，剧情id{}", plotId), [this] { next(); });
}

// A fault of the table is reported and ends the plot: a battle may be waiting for that.
void CPlotLayer::next() {
  // Stays false if showLine() throws, so a fault takes the same way out as the end. After five
  // lines m_nextLine is 5 and showLine() is not asked again.
  bool shown = false;
  guarded([&] { shown = m_nextLine < kLines && showLine(m_nextLine++); });
  if (shown) return;
  closeAfter([this] {
    if (m_guideTipId <= 0) return m_finish();
    GuideTip::addGuideTipWithGuideId(m_finish);
  });
}

bool CPlotLayer::showLine(int line) {
  const int first = line * kLineColumns;
  const std::string words = m_plot.text(first + JQ_DH1NR);
  // The first empty line ends the plot, even if later ones have words.
  if (words.empty()) return false;

  const int speaker = m_plot.whole(first + JQ_DH1JSID);
  std::string name, picture;
  if (speaker == kMainCharacter) {
    const Ref<HeroData>& hero = GameRole::getRole().zhujue;
    if (!hero) return false;
    name = hero->getHeroName();
    picture = hero->duiHuaZiYuan;
  } else {
    const Row card = unitRow(speaker);
    if (!card) {
      throw ScriptError(
          fmt::format("剧情配置错误：plotId,{} iCount:{}", m_plot.whole(JQ_ID), line));
    }
    name = card.text(KPJC_MingZi);
    picture = card.text(KPJC_DuiHuaZiYuan);
  }

  const Vec2 place = PointFromString(m_plot.text(first + JQ_DH1ZB));
  const Side& own = kSides[m_plot.whole(first + JQ_DH1JSWZ) == 0 ? 0 : 1];
  // `own` refers into kSides, so comparing addresses tells which side speaks; the other is hidden
  // whole.
  for (const Side& side : kSides) {
    for (const char* part : {side.holder, side.box, side.arrow, side.name, side.words}) {
      ui[part].setVisible(&side == &own);
    }
  }
  // The portrait of this side's previous speaker may still be there.
  ui[own.holder]->removeAllChildren();
  // The fairy needs her row for the name, but its picture goes unused.
  ui[own.holder]->addChild(speaker == kGuideFairy
                               ? fairyAt(place)
                               : portraitAt(picture, place, m_plot.whole(first + JQ_DH1FZ) > 0));
  ui[own.name].setText(name + ":");
  ui[own.words].setText(words);
  return true;
}

}  // namespace plorx
