// The table of events, and those that are played in a few lines.
#include "features/explore/events/Events.h"

#include "features/cave/RiskData.h"
#include "features/explore/board/ExploreLayer.h"
#include "features/explore/ChangeCards.h"
#include "features/explore/ExploreData.h"
#include "features/explore/RewardView.h"
#include "features/shop/Shop.h"
#include "msgexplore.pb.h"
#include "msgrisk.pb.h"
#include "runtime/Bounded.h"
#include "tables/columns/Modes.h"
#include "tables/GameData.h"
#include "ui/dialogs/CommonDialogRichText.h"
#include "widgets/guide/CPlotLayer.h"
#include "widgets/Purchase.h"

namespace plorx {
namespace {

using Event = ExploreEventLayer;

constexpr int kFirstAdventure = 10001;

const MsgAnsExplore& stored() { return ExploreData::getInstance().getAnsMsg(); }

// A dialogue id of 0 or less means there is none, and `then` runs at once. Otherwise it is wrapped
// by event.then and handed to the plot layer.
void afterDialogue(Event& event, View::Call then) {
  const int plot = Event::unit().dlg_id();
  plot > 0 ? CPlotLayer::createCPlotLayer(plot, event.then(std::move(then))) : then();
}

View fadeInView(Event& event, std::string_view layout) {
  const View view = event.showView(layout);
  view->setOpacity(0);
  view->runAction(action::fadeIn(0.1));
  return view;
}

// An event's picture, and the words below it that ask for the tap.
void bindPicture(const View& view, const std::string& opname, const View::Call& tap) {
  for (const char* node : {"shiJian_img", "Text_1"}) view[node].bindTouch(opname, tap);
}

void awakening(Event& event) {
  afterDialogue(event, [&event] { startFight(event); });
}

void story(Event& event) {
  afterDialogue(event, [&event] { event.reportAndReward(Event::kDone); });
}

void pedlar(Event& event) { openPedlar(event.board.getDiffcult(), event.board.getDicenum()); }

// The box is opened by a tap on the picture or the words, or by the back key. The view goes first,
// then the report is sent, and its answer shows the items.
void treasureBox(Event& event) {
  const auto open = [&event] {
    event.removeView();
    event.reportAndReward(Event::kDone);
  };
  const View view = fadeInView(event, "1explore/shijianchufa");
  bindPicture(view, txt("txt_ExploreEventLayer_djhqbx"), open);
  // Comes after fadeInView, because showView rebinds the back action to do nothing.
  event.onBackKey(open);
}

// Reports the event as done and hands the turn back. Without the report the server would not learn
// that the event is over, and without overCheck the board would stay busy.
void nothing(Event& event) {
  event.report(Event::kDone, [&event] { event.overCheck(); });
}

// Floats the first item found, if there is one, and reports when that is finished.
void blank(Event& event) {
  const Awards found = Event::items();
  if (found.empty()) return nothing(event);
  event.board.view().floatGain({found[0].item_id, found[0].item_count},
                               event.then([&event] { nothing(event); }));
}

// The luck is shown before the report; the message with the chance comes in the answer, and
// closing it ends the event. One handler serves both gods and tells them apart by the type, which
// picks the table and the words. The ratio is taken from the row of the board's difficulty, so 30
// there reads as 30%.
void luck(Event& event) {
  event.board.view().showLuck(stored().special_status());
  event.report(Event::kDone, [&event] {
    GameData& tables = GameData::getInstance();
    const bool good = event.type == ExploreData::eLUCK_GOD;
    const int ratio =
        (good ? tables.getExploreFuShenJiangLingCSVFile() : tables.getExploreShuaiShenFuTiCSVFile())
            .getRowDataByKey(event.board.getDiffcult())
            .whole(SHUAISHEN_CONF_RATIO);
    ColourText chance = amountWords(ratio);
    chance.info += "%";
    CommonDialogRichText::addCommonDialogRich(
        {{plainWords(
             txt(good ? "txt_ExploreEventLayer_rslsthbd" : "txt_ExploreEventLayer_hlssyf"))},
         {plainWords(
              txt(good ? "txt_ExploreEventLayer_fsjdgl" : "txt_ExploreEventLayer_ssftjljbj")),
          chance}},
        event.then([&event] { event.overCheck(); }), {}, true);
  });
}

// The order is tap, hero disappears, report, hero appears. The new place is in the stored answer
// only once the report is accepted, so `arrive` must run there: refreshBackGround called earlier
// would put him back on the old tile.
void teleport(Event& event) {
  const auto arrive = [&event] {
    event.board.refreshBackGround();
    event.board.view().heroShowAnimal();
    event.overCheck();
  };
  const int tiles = stored().transfer_num();
  const View view = fadeInView(event, "1explore/shijianchufa_1");
  // The sign picks the direction: -3 gives the words for going back with the number 3.
  view["Text_1_0"].setText(fill(txt(tiles < 0 ? "txt_explore_houtui" : "txt_explore_qianjin"),
                                std::abs(int64_t{tiles})));
  bindPicture(view, "touchsuijishijian", [&event, arrive] {
    event.removeView();
    event.board.view().heroDisappearAnimal(
        event.then([&event, arrive] { event.report(Event::kDone, arrive); }));
  });
}

// The story and the items are read after the report is accepted, from the answer stored by then.
// The story is packed into a MsgRiskUnit so that RiskData can format it, with the hero's present
// look as its card.
void adventure(Event& event) {
  event.report(Event::kDone, [&event] {
    MsgRiskUnit story;
    // Without a dialogue id the story falls back to 10001.
    story.set_event(Event::unit().dlg_id() > 0 ? Event::unit().dlg_id() : kFirstAdventure);
    story.set_result(1);
    story.set_card(changeLook(event.board.view().getChangeId()).unit);
    Awards items = Event::items();
    // Losses are listed by size: a count of -5 appears as 5.
    for (AwardItemStruct& item : items) item.item_count = std::abs(bounded(item.item_count));
    popup<RewardView>("", items, event.then([&event] {
      event.overCheck();
    })).setRichText(RiskData::formatEvet(story, RiskData::Prizes::Hide));
  });
}

// Maps a type to the function that plays it. Several types share a function, which can tell them
// apart by event.type. The search is linear and the first match wins, so a second entry for a type
// would never be reached.
constexpr std::pair<ExploreData::Event, void (*)(Event&)> kEvents[] = {
    {ExploreData::eWUHUNJUEXING, awakening},
    {ExploreData::eSHENJIEQUSHI, story},
    {ExploreData::eYUNYOUXIAOFAN, pedlar},
    {ExploreData::eXIANRENZHIDIAN, story},
    {ExploreData::eXUNHUOBAOWU, treasureBox},
    {ExploreData::eLUYUQIXI, startFight},
    {ExploreData::eXIALUXIANGFENG, startFight},
    {ExploreData::eTIANGUANCIFU, startBlessing},
    {ExploreData::eVENDARISPINTU, startJigsaw},
    {ExploreData::eSPACE, blank},
    {ExploreData::eSHIT_GOD, luck},
    {ExploreData::eLUCK_GOD, luck},
    {ExploreData::eRANDOM, teleport},
    {ExploreData::eTREE, startTree},
    {ExploreData::eHISTORY, startFight},
    {ExploreData::RandomEvent, adventure},
    {ExploreData::YiMaXiaoZhan, startInn},
    {ExploreData::NiRenShiLian, startFight},
    {ExploreData::ZhanShanWeiWang, startFight},
};

}  // namespace

void startEvent(ExploreEventLayer& event) {
  for (const auto& [type, start] : kEvents) {
    if (type == event.type) return start(event);
  }
  // A type missing from the table is still reported and closed, so the turn goes on instead of
  // leaving the board locked.
  nothing(event);
}

}  // namespace plorx
