/*
 * Shows small floating notes about items, cards, prizes or ready-made labels, one at a time. Each
 * kind is built from a layout and handed to show(), which drops the note before it. Notes beside
 * something are placed by the size of their picture and the room left on the screen. Closing by
 * removeLayer() waits for the next tick, while dropCurrent() acts at once.
 */
#include "widgets/popups/InfoLayerManager.h"

#include <algorithm>

#include "engine/nodes/Sprite.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "names/ui_commonResource1.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"
#include "tables/columns/Items.h"
#include "tables/columns/Units.h"
#include "tables/Rows.h"
#include "tables/StageMaps.h"
#include "ui/QKUI.h"
#include "ui/View.h"
#include "ui/WindowsManager.h"
#include "widgets/icons/ItemLooks.h"

namespace plorx {
namespace {

constexpr const char* kNote = "1commonresource/xiaoxinxitanchuang";

Ref<Node> makeNote(const char* layout, const std::string& title, const std::string& text) {
  Ref<Node> note = QKUI::getUI(layout);
  View(*note)["Text_1"].setText(title);
  View(*note)["Text_1_0"].setText(text);
  return note;
}

Ref<Node> makePlainNote(const std::string& title, const std::string& text) {
  Ref<Node> note = makeNote(kNote, title, text);
  // These two lines stay hidden in a plain note; createPrizeItemTip() shows the second of them
  // again for the level.
  View(*note)["Text_1_0_0"].setVisible(false);
  View(*note)["Text_1_0_0_0"].setVisible(false);
  return note;
}

void fillLine(Node& note, const std::string& place, const std::string& name,
              const std::string& value) {
  // `place` is the ending shared by a pair of nodes: "1_0" fills title1_0 and content1_0.
  View(note)["title" + place].setText(name).setVisible(true);
  View(note)["content" + place].setText(value).setVisible(true);
}

Ref<Node> makeEquipmentNote(int itemId, const Row& item) {
  Ref<Node> note = makeNote("1commonresource/daojuxuanfukuang", item.text(DAOJU_MingZi),
                            item.text(DAOJU_XiaoGuoShuoMing));
  fillLine(*note, "1_0", txt("txt_equip_level") + ":", item.text(DAOJU_XuQiuDengJi));
  // The note has two lines: of more values the last one stays.
  const std::vector<EquipStat> stats = equipStats(itemId);
  if (!stats.empty()) fillLine(*note, "1", stats.front().name, stats.front().value);
  if (stats.size() > 1) fillLine(*note, "2", stats.back().name, stats.back().value);
  return note;
}

}  // namespace

InfoLayerManager::Spot InfoLayerManager::Spot::of(const Node& node) {
  // The point is the node's anchor in world coordinates, and the size takes in the node's own
  // scale: 100 wide at scale 0.5 gives 50.
  const Size size = node.contentSize();
  const Vec2 anchor{size.width * node.anchor().x, size.height * node.anchor().y};
  return {node.convertToWorldSpace(anchor),
          {size.width * node.scaleX(), size.height * node.scaleY()}};
}

InfoLayerManager& InfoLayerManager::getInstance() {
  return ScriptMgr::current().get<InfoLayerManager>();
}

InfoLayerManager::~InfoLayerManager() { dropCurrent(); }

void InfoLayerManager::createItemInfoLayer(int itemId, const Spot& beside) {
  const Row item = itemRow(itemId);
  // An unknown id still closes the note on show, so that it isn't taken for the answer to this
  // request.
  if (!item) return dropCurrent();
  showBeside(isEquipment(item.whole(DAOJU_LeiBie))
                 ? makeEquipmentNote(itemId, item)
                 : makePlainNote(item.text(DAOJU_MingZi), item.text(DAOJU_XiaoGuoShuoMing)),
             beside);
}

void InfoLayerManager::createCardInfoLayer(int cardId, Vec2 at) {
  const Row card = unitRow(cardId);
  if (!card) return dropCurrent();
  const Ref<Node> note = makePlainNote(card.text(KPJC_MingZi), card.text(KPJC_JieShao2));
  // Unlike showBeside(), this takes the point as given and doesn't fit the note to the screen.
  note->setPosition(at);
  show(note);
}

void InfoLayerManager::createPrizeItemTip(int stageKind, int level, const Spot& beside) {
  // Whatever isn't plot_box gets the other pair of texts.
  const bool chest = stageKind == plot_box;
  const Ref<Node> note = makePlainNote(txt(chest ? "txt_baoxiang_desc" : "txt_ruishou_desc"),
                                       txt(chest ? "txt_baoxiang_desc_1" : "txt_ruishou_desc_1"));
  const View line = View(*note)["Text_1_0_0_0"].setVisible(true);
  line.setText(txt("txt_level_fmt") + "Lv" + std::to_string(level));
  line->setPosition(line->position() + Vec2{6, 0});
  showBeside(note, beside);
}

void InfoLayerManager::floatWindowWithLbls(const std::vector<Ref<Node>>& labels, Vec2 at) {
  const auto layer = make<Node>();
  layer->setPosition(at);
  const auto window = make<Sprite>();
  window->showPicture(res::ty_xiaoheisetanchuang);
  for (const Ref<Node>& label : labels) window->addChild(label);
  layer->addChild(window);
  show(layer);
  // The timer is set on the layer rather than on the manager, which ties it to the note it is
  // meant to close.
  layer->scheduleOnce([this] { removeLayer(); }, 2);
}

Vec2 InfoLayerManager::adjustPos(const Node& node, Vec2 point) {
  const Size size = node.contentSize();
  // Takes a lower left corner and returns the centre. On a screen 1000 wide, a node of 200 asked
  // for at 900 is moved to 800 and gets the centre 900. Only the right and upper edges are
  // bounded.
  return {std::min(point.x, kWorldSize.width - size.width) + size.width / 2,
          std::min(point.y, kWorldSize.height - size.height) + size.height / 2};
}

void InfoLayerManager::ok_button_callBack() {
  removeLayer();
  // The removal is put off to the next tick, so the callback runs first. The copy lets it replace
  // m_confirmed while it runs.
  if (const auto call = m_confirmed) call();
}

// It touches what it stands beside at a corner: the upper right one, as long as it stays on the
// screen there.
void InfoLayerManager::showBeside(const Ref<Node>& note, const Spot& spot) {
  // The picture gives the visible size of the note, which is what has to fit.
  const Size size = QKUI::need(*note, "Image_1").contentSize();
  const auto place = [](float middle, float beside, float own, float end) {
    // This is the distance between the two centres when the edges touch. With a middle of 100, a
    // spot of 80 and a note of 200 on a screen of 1000, the far end would be 340, so the note
    // stands at 240. With a middle of 900 it would be 1140, so the note flips to 760.
    const float away = (beside + own) / 2;
    return middle + beside / 2 + own > end ? middle - away : middle + away;
  };
  // Each axis is decided by itself, so the note may flip to the left and still stand above.
  note->setPosition(place(spot.middle.x, spot.size.width, size.width, kWorldSize.width),
                    place(spot.middle.y, spot.size.height, size.height, kWorldSize.height));
  show(note);
}

void InfoLayerManager::show(Ref<Node> layer) {
  // The old note has to go before the member is overwritten, or nothing here could remove it any
  // more.
  dropCurrent();
  m_current_layer = std::move(layer);
  WindowsManager::popup(m_current_layer);
}

void InfoLayerManager::dropCurrent() {
  if (m_current_layer) m_current_layer->removeFromParent();
  m_current_layer = nullptr;
}

void InfoLayerManager::removeLayer() {
  // A removal already waiting, no note, or a note that has left its parent: in these cases there
  // is nothing to schedule.
  if (m_removing || !m_current_layer || !m_current_layer->parent()) return;
  m_removing = true;
  // The delay lets a handler or timer of the note finish before the note is dropped. m_removing
  // folds repeated calls in the meantime into one.
  nexttick(*this, [this] {
    m_removing = false;
    dropCurrent();
  });
}

void InfoLayerManager::delayRemoveLayer() {
  if (!m_current_layer) return;
  m_current_layer->runAction(action::sequence({action::fadeOut(1), action::removeSelf()}));
  // Letting go at once frees the place for a new note while the old one fades for a second. Its
  // parent holds it until then, and the last action removes it.
  m_current_layer = nullptr;
}

}  // namespace plorx
