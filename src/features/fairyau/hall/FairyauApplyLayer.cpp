/*
 * Lets a player without a guild search the list, join a guild or found one. The list comes from
 * the guild data, and a selection leads through a refusal check and a question to the join
 * request. Since neither joining nor founding reports the guild itself, both go on to ask for it
 * and open the hall only once membership is confirmed. Applications that were sent are remembered
 * by guild id and marked in the rows.
 */
#include "features/fairyau/hall/FairyauApplyLayer.h"

#include "engine/controls/TextInput.h"
#include "features/fairyau/FairyauCustomDialogView.h"
#include "features/fairyau/FairyauData.h"
#include "features/fairyau/FairyauScene.h"
#include "features/fairyau/hall/Emblems.h"
#include "msgfairyau.pb.h"
#include "net/WrittenTexts.h"
#include "player/ItemTypes.h"
#include "ui/ModulesManager.h"
#include "ui/Tell.h"
#include "ui/WhyNot.h"
#include "widgets/Price.h"

namespace plorx {
namespace {

constexpr int kOpenToAll = 2;

// One number carries both the rules and a minimum level. The three known rules are tested first
// and the rest is read as a level, so 30 becomes "30" followed by the word for level.
std::string ruleText(int rule) {
  if (rule == FairyauData::JOIN_CLOSED) return txt("txt_limitTxt_0");
  if (rule == FairyauData::JOIN_BY_APPLICATION) return txt("txt_limitTxt_1");
  if (rule == kOpenToAll) return txt("txt_limitTxt_2");
  return fill("%d%s", rule, txt("txt_jibie"));
}

// Neither a founding nor a joining tells of the guild: it is asked for before the hall opens.
void enterHall(const Owner& asker, const Callback<>& notAdmitted = {}) {
  // The callback is copied, as the answer arrives after this function has returned. It runs when
  // the player turns out not to be a member.
  const auto told = [notAdmitted] {
    if (!FairyauData::getInstance().isMember()) return notAdmitted();
    if (!isInCity()) FairyauScene::running().showHall();  // he may have left in this very frame
  };
  FairyauData::getInstance().reqFairyau(FairyauData::GET_INFO, onAnswer(asker, told));
}

}  // namespace

// One row of the list. The mark for an application overwrites the text of the join rule, so it has
// to be set after setData.
class FairyauTableItem : public TableItem<MsgFairyauList> {
 public:
  using TableItem::TableItem;

  void setData(const MsgFairyauList& guild) override {
    showEmblem(ui["Image_Icon"], guild.fairyau_icon());
    ui["Text_XianMeng_Name"].setText(guild.name());
    ui["Text_MengZhu_Name"].setText(guild.chief_name());
    ui["Text_Level"].setText(guild.level());
    ui["Text_Count"].setText(guild.now_num());
    ui["Text_Max_Count"].setText(fill("/%d", guild.count_num()));
    ui["Text_Limit_Lvl"].setText(ruleText(guild.join_level_limit()));
  }
  void showApplied() const { ui["Text_Limit_Lvl"].setText(txt("txt_fairyau_apply")); }
};

// --- the list ---

FairyauApplyLayer::FairyauApplyLayer()
    : Screen("1fairyau/rumeng"),
      m_list(RankTableView<FairyauTableItem>::create(ui["ScrollView_List"], ui["Panel_Root"])) {
  // The selection is a row index and not a guild id, so it only holds for the list that is on
  // screen.
  m_list->setItemClickCallback([this](FairyauTableItem& row) { m_selected = row.getIdx(); });
  // The table's own callback is kept and runs first; assigning a new one alone would drop its
  // work. The mark is set on each update, because setData writes the join rule into the same text.
  m_list->updateItemCallback_ = [this, mark = m_list->updateItemCallback_](FairyauTableItem& row) {
    mark(row);
    if (m_applied.contains(row.entry().fairyau_id())) row.showApplied();
  };
  ui["Button_Close"].bindBTN("关闭", [] { goToCity(); });
  ui["Button_Find"].bindBTN("查找", [this] { find(); });
  ui["Button_Join"].bindBTN("加入", [this] { askToJoin(); });
  ui["Button_Create"].bindBTN("创建", [this] { addChild(make<CreateFairyauLayer>()); });
  FairyauData::getInstance().reqFairyau(FairyauData::GET_INFO, toShow([this] { showGuilds(); }));
}

FairyauApplyLayer::~FairyauApplyLayer() = default;

void FairyauApplyLayer::showGuilds() {
  const auto& guilds = FairyauData::getInstance().getMsgAns().fairyau_list();
  // The index would point at a different guild in the new list, so the selection is dropped before
  // the rows change.
  m_selected = -1;
  m_applied.clear();
  m_list->showItems({guilds.begin(), guilds.end()});
  ui["Text_No_List"].setVisible(guilds.empty());
}

void FairyauApplyLayer::find() {
  const std::string name = ui["TextField_Find"].text();
  if (name.empty()) return tell("txt_fairyau_name_not_null");
  FairyauData::getInstance().search(name, toShow([this] {
                                      showGuilds();
                                      // The search fills the same list as the first request, so
                                      // its result is judged by the rows that showGuilds has just
                                      // set.
                                      if (m_list->entries().empty()) tell("txt_not_find_fairyau");
                                    }));
}

void FairyauApplyLayer::askToJoin() {
  if (m_selected < 0) return tell("txt_select_one_fairyau");
  const MsgFairyauList& guild = m_list->entries().at(static_cast<size_t>(m_selected));
  if (refuseFor(FairyauData::getInstance().whyNotJoin(guild))) return;
  const bool byApplication = guild.join_level_limit() == FairyauData::JOIN_BY_APPLICATION;
  // The question is answered later, when the list may have been replaced. The handler therefore
  // copies the id and the rule and keeps no reference to the row.
  FairyauCustomDialogView::ask(
      txt("txt_is_add_fairyau") + guild.name() + txt("txt_fairyau"),
      {this, [this, id = guild.fairyau_id(), byApplication] { join(id, byApplication); }});
}

void FairyauApplyLayer::join(int guild, bool byApplication) {
  const auto applied = [=, this] {
    m_applied.insert(guild);
    // The rows have to be updated again for the new mark to appear.
    m_list->reload();
    tell("txt_faiayau_shenqing_sucess");
  };
  // Since it was listed the guild may have come to ask for applications.
  FairyauData::getInstance().join(guild, onAnswer([=, this] {
                                    // A guild listed as open is first expected to have taken the
                                    // player in. If the guild data then shows no membership,
                                    // enterHall calls applied, and the row is marked just as for a
                                    // plain application.
                                    byApplication ? applied() : enterHall(*this, {this, applied});
                                  }));
}

// --- founding ---

CreateFairyauLayer::CreateFairyauLayer() : Screen("1fairyau/chuangJian") {
  bindClose("Button_Close", "关闭");
  bindClose("Button_Cancle", "取消");
  ui["TextField_Name"].as<TextInput>().setLimit(kGuildName);
  // The price comes from the guild data that the list screen has asked for, and no request is made
  // here.
  showPrice(ui["Text_Cost_Num"], ITEM_TYPE_GOLD_VALUE,
            FairyauData::getInstance().getMsgAns().create_consume());
  // This also replaces the initial 0 in m_emblem, so founding without a choice sends the first
  // emblem.
  setFairyauHead(kFirstEmblem);
  ui["Button_Set_Icon"].bindBTN("设置图标", [this] {
    addChild(
        make<SelectHeadIconLayer>(Callback<int>{this, [this](int id) { setFairyauHead(id); }}));
  });
  ui["Button_Create"].bindBTN("创建", [this] { create(); });
}

void CreateFairyauLayer::setFairyauHead(int emblem) {
  m_emblem = emblem;
  showEmblem(ui["Image_Icon"], emblem);
}

void CreateFairyauLayer::create() {
  const std::string name = ui["TextField_Name"].text();
  if (name.empty()) return tell("txt_fairyau_name_not_null");
  FairyauData::getInstance().create(name, m_emblem, onAnswer([this] { enterHall(*this); }));
}

}  // namespace plorx
