/*
 * Shows a damage ranking of guilds, the own guild's row and five slots that tell who gets which
 * castle or token. The constructor draws the answer that is already there, asks for a new one and
 * then polls every six seconds. Each answer goes through show(), which redraws the ranking and the
 * slots from the same harm_info. The ranks are counted here from the order of the server's list.
 */
#include "features/fairyau/territory/FairyauTerritoryRankLayer.h"

#include <algorithm>

#include "features/fairyau/FairyauData.h"
#include "features/fairyau/hall/Emblems.h"
#include "features/fairyau/territory/Castle.h"
#include "msgcastle.pb.h"
#include "msgfairyau.pb.h"
#include "net/Poll.h"
#include "tables/columns/Fairyau.h"
#include "widgets/lists/RankTable.h"

namespace plorx {
namespace {

constexpr double kPollSeconds = 6;
// As many as the layout has numbered pairs of labels; castles and tokens share them.
constexpr int kSlots = 5;
constexpr Color kTaken{255, 255, 255}, kWild{158, 158, 158};

struct RankedGuild {
  int rank;
  MsgHarmListUnit guild;
};

void showGuild(const View& row, const RankedGuild& ranked) {
  RankBadge{row}.show(ranked.rank);
  showEmblem(row["Image_Icon"], ranked.guild.fairyau_head());
  row["Txt_Name"].setText(ranked.guild.fairyau_name());
  row["Txt_MengZhu"].setText(ranked.guild.nick_name());
  row["Txt_Val"].setText(ranked.guild.harm_count());
}

// Closes at a touch on its panel as well as with the back key.
class HelpTipLayer : public Window {
 public:
  HelpTipLayer() : Window("1fairyauTerritory/HelpTipLayer") {
    ui["Panel_Touch"].bindTouch("关闭提示", [this] { close(); });
    bindBack([this] { close(); });
  }
};

}  // namespace

struct FairyauTerritoryRankLayer::GuildRow : TableItem<RankedGuild> {
  using TableItem::TableItem;
  void setData(const RankedGuild& ranked) override { showGuild(ui, ranked); }
};

FairyauTerritoryRankLayer::FairyauTerritoryRankLayer()
    : CastlePopup("1fairyauTerritory/paiMing_gai"),
      m_list(TableView<GuildRow>::create(ui["ScrollView_Root"], ui["sample"]["Panel_Root"])) {
  ui["paiMingxinxi"]["Image_1"].setVisible(false);
  for (const char* token : {"Text_4st", "Text_5st"}) {
    ui[token].setText(fill("<%s>", txt("txt_wenzi_ling")));
  }
  ui["btn_guize"].bindBTN("规则", [this] { addChild(make<HelpTipLayer>()); });
  // Drawn before the first request, so the popup does not wait for the network to show something.
  show();
  poll([this] { ask(); });
  ui.every("poll", kPollSeconds, polling([this] { ask(); }));
}

FairyauTerritoryRankLayer::~FairyauTerritoryRankLayer() = default;

void FairyauTerritoryRankLayer::ask() {
  castles().reqCastle(FairyauCastleData::GetHurtRank, toShow([this] { show(); }));
}

void FairyauTerritoryRankLayer::show() {
  showGuilds();
  showSlots();
}

void FairyauTerritoryRankLayer::showGuilds() {
  std::vector<RankedGuild> guilds;
  for (const MsgHarmListUnit& guild : answer().harm_info().harm_list()) {
    // The size before the insertion plus 1 is the rank: the first guild finds an empty vector and
    // gets 1, the next one gets 2.
    guilds.push_back({static_cast<int>(guilds.size()) + 1, guild});
  }
  const auto own = std::ranges::find(guilds, FairyauData::getInstance().getBaseData().fairyau_id(),
                                     [](const RankedGuild& one) { return one.guild.fairyau_id(); });
  const bool ranked = own != guilds.end();
  ui["Text_No_Rank"].setVisible(!ranked);
  ui["paiMingxinxi"].setVisible(ranked);
  // The iterator points into the vector, so the own row has to be filled before the list takes the
  // vector over.
  if (ranked) showGuild(ui["paiMingxinxi"], *own);
  ui["Text_No_List"].setVisible(guilds.empty());
  m_list->showItems(std::move(guilds));
}

void FairyauTerritoryRankLayer::showSlots() {
  int slot = 0;
  const auto show = [&](const auto& entry) {
    // The counter runs on from the castles to the tokens. With three castles and two tokens, the
    // castles fill slots 1 to 3 and the tokens 4 and 5; what comes after the fifth is dropped.
    if (++slot > kSlots) return;
    const Row castle = Castle::rowOf(entry.castle_id());
    // The first entry alone decides the heading: castle type 0 gives one title, any other type the
    // second.
    if (slot == 1) {
      const bool classA = castle.whole(FCASTLE_CASTLE_TYPE) == 0;
      ui["Text_Territory_Name"].setText(txt(classA ? "txt_wuxingzhidi" : "txt_shangguzhanchang"));
    }
    // A guild id of 0 means that nobody holds the slot; it then gets a stock text in grey.
    const bool taken = entry.fairyau_id() != 0;
    ui.at("Txt_Ld_Name_", slot).setText(castle.text(FCASTLE_CASTLE_NAME));
    ui.at("Txt_Name_", slot)
        .setText(taken ? entry.fairyau_name() : txt("txt_yewaishili"))
        .setColor(taken ? kTaken : kWild);
  };
  // Castles have to come before tokens, because the order of these two passes assigns the slots.
  std::ranges::for_each(answer().harm_info().harm_castle(), show);
  std::ranges::for_each(answer().harm_info().token_list(), show);
}

}  // namespace plorx
