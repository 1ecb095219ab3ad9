/*
 * Runs the friends screen, where four tabs share one list widget and one pager while the lent
 * cards have a page of their own. Switching to one of the four clears the list and asks the
 * server; the answer is kept in FriendData, and showPage() copies up to ten entries from there
 * into rows. Taps become requests whose success marks rows, redraws the page or loads the list
 * again, and then asks for the red points. Answers may come late, so they are checked against
 * m_tab or the rows present by then.
 */
#include "features/friends/FriendLayer.h"

#include "engine/controls/TextInput.h"
#include "features/friends/AidPage.h"
#include "features/friends/FriendPopup.h"
#include "features/friends/FriendRules.h"
#include "features/friends/Friends.h"
#include "msgfriend.pb.h"
#include "net/MsgType.h"
#include "net/Poll.h"
#include "runtime/AppReport.h"
#include "ui/BarSystem.h"
#include "ui/Tell.h"
#include "widgets/Outdated.h"

namespace plorx {
namespace {

constexpr double kSilverSeconds = 10;

struct TabRow {
  const char *button, *opname, *panel;
  // Of a tab with a list.
  FriendData::Opt opt{};
  // Null for the tab of lent cards, which is how showPage() knows that it has nothing to draw.
  const FriendData::List& (FriendData::*list)() const = nullptr;
  const char *rowPanel = nullptr, *emptyText = nullptr;
};

// In the order of Tab, which counts from 1: kMessages is 4 and reads kTabs[3].
constexpr TabRow kTabs[] = {
    {"yqFriend_btn", "friend m_friendBtn", "friend_pnl_1", FriendData::FRIENDS,
     &FriendData::getFriendList, "friend_pnl_2", "txt_no_friend"},
    {"yqAdd_btn", "friend m_addBtn", "add_pnl_1", FriendData::STRANGERS,
     &FriendData::getStrangeList, "add_pnl_2", "txt_friend_nobody_found"},
    {"yqHelp_btn", "friend m_helpBtn", "help_pnl"},
    {"yqMessage_btn", "friend m_msgBtn", "message_pnl_1", FriendData::APPLICATIONS,
     &FriendData::getApplyList, "message_pnl_2", "txt_friend_no_application"},
    {"yqBlackList_btn", "friend m_blackBtn", "blackList_pnl_1", FriendData::BLACKLISTED,
     &FriendData::getBlackList, "balckList_pnl_2", "txt_friend_no_black"},
};

const TabRow& rowOf(int tab) { return kTabs[tab - 1]; }
FriendData& friends() { return FriendData::getInstance(); }

}  // namespace

FriendLayer::FriendLayer()
    : Screen("1friend/friend"),
      m_list(TableView<FriendDetail>::create(ui["information_sclv"], ui["friend_row"])),
      m_aid(make<AidPage>(Callback<>{this, [this] { askTips(); }})),
      m_askAgain(pollingAgain(*this, [this] {
        if (m_tab == kFriends || m_tab == kMessages) askPage();
      })) {
  ui["help_pnl"]->addChild(m_aid);
  m_list->touchItemCallback_ = [this](FriendDetail& row, int control) {
    rowTouched(row.entry(), static_cast<FriendDetail::Control>(control));
  };
  bindButtons();
  on(kFriendTipsEvent, [this] { showTips(); });
  switchTab(kFriends);
  onNewDay([this] {
    if (m_tab == kFriends) load();
    if (m_tab == kAid) m_aid->load();
  });
  // Somebody has applied, or has sent a gift.
  onPush({msgType_Friend, FriendData::RED_POINTS}, m_askAgain);
  ui.every("silver", kSilverSeconds, polling([this] {
             if (m_tab == kAid) m_aid->followSilver();
           }));
}

FriendLayer::~FriendLayer() = default;

void FriendLayer::bindButtons() {
  bindBack("close_btn", "friend m_closeBtn", [this] {
    // No callback is given, as the layer closes right after; the answer goes to FriendData by its
    // route.
    poll([] { AnsDataManager::getInstance().reqFriend(FriendData::FRIENDS); });
    closeBarSystem(*this);
  });
  for (const Tab tab : {kFriends, kAdd, kAid, kMessages, kBlack}) {
    ui[rowOf(tab).button].bindBTN(rowOf(tab).opname, [this, tab] { switchTab(tab); });
  }
  // This may ask for a page outside the list: FriendPage::of() brings it back into range.
  ui["fanYe_btn_1"].bindBTN("friend m_backBtn", [this] { turnTo(m_page - 1); });
  ui["fanYe_btn_2"].bindBTN("friend m_nextBtn", [this] { turnTo(m_page + 1); });

  const auto bind = [this](const std::string& button, View::Call click) {
    ui[button].bindBTN("friend " + button, std::move(click));
  };
  bind("refresh_btn_1", [this] { load(); });
  bind("entireGive_btn", [this] {
    if (friends().getFriendList().empty()) return tell("txt_no_friend");
    reqFriend(FriendData::GIVE_TO_ALL, {}, [this] { noteGifts("txt_one_give_ok"); });
  });
  bind("entireReceive_btn", [this] {
    reqFriend(FriendData::TAKE_FROM_ALL, {}, [this] { noteGifts("txt_one_get_ok"); });
  });
  bind("search_btn", [this] { search(); });
  bind("refresh_btn_2", [this] {
    askList(FriendData::OTHER_STRANGERS, {}, [this] {
      m_searched = false;
      turnTo(1);
    });
  });
  bind("entireApply_btn", [this] { applyToPage(); });
  bind("entireRefuse_btn", [this] { settle(FriendData::SETTLE_ALL, 0, false); });
  bind("entireAgree_btn", [this] { settle(FriendData::SETTLE_ALL, 0, true); });

  TextInput& input = ui["input_tf"].as<TextInput>();
  // The hint goes when typing begins and comes back with the next switchTab() to a tab with a
  // list.
  input.setEventHandler([&input](TextInput::Event event) {
    if (event != TextInput::Event::Began) return;
    userop("friend input");
    input.setPlaceholder("");
  });
}

// --- requests ---

void FriendLayer::reqFriend(FriendData::Opt opt, const FriendRequest& request, View::Call ok) {
  // Strangers stay: what he has searched for would go, and they have not changed.
  const auto ask = [this] {
    // askPage() and not load(), so that he keeps his page and the list is not sent to its top.
    if (m_tab != kAdd) askPage();
  };
  AnsDataManager::getInstance().reqFriend(
      opt, request, onAnswer(thenTips(std::move(ok)), outdated(ask, tellFriendRefusal)));
}

void FriendLayer::askList(FriendData::Opt opt, const FriendRequest& request, View::Call ok) {
  AnsDataManager::getInstance().reqFriend(opt, request,
                                          toShow(thenTips(std::move(ok)), tellFriendRefusal));
}

View::Call FriendLayer::thenTips(View::Call ok) {
  // Only a success comes here. `ok` goes first, so the screen is updated without waiting for the
  // red points.
  return [this, ok = std::move(ok)] {
    ok();
    askTips();
  };
}

// He can go on at once, to the next friend or another tab.
void FriendLayer::askTips() {
  poll([this] {
    // The callbacks have nothing to do: the answer reaches FriendData by its route, and showTips()
    // redraws the marks on kFriendTipsEvent.
    AnsDataManager::getInstance().reqFriend(FriendData::RED_POINTS, {}, onAnswer([] {}, {}));
  });
}

void FriendLayer::showTips() const {
  ui["tiShi_img_1"].setVisible(friends().getvitalityTips());
  ui["tiShi_img_3"].setVisible(friends().getAidTips());
  ui["tiShi_img_4"].setVisible(friends().getApplyTips());
}

// --- tabs and pages ---

void FriendLayer::switchTab(Tab tab) {
  m_tab = tab;
  m_page = 1;
  m_searched = false;
  std::vector<std::string> buttons;
  for (const TabRow& row : kTabs) {
    // rowOf() returns a reference into kTabs, so the addresses can be compared.
    const bool chosen = &row == &rowOf(tab);
    ui[buttons.emplace_back(row.button)].setTouchable(!chosen);
    ui[row.panel].setVisible(chosen);
  }
  ui.selectTab(buttons, tab);
  ui["exceptHelp_pnl"].setVisible(tab != kAid);
  if (tab == kAid) return m_aid->load();

  // The list is shared: without this the rows of the last tab would stay, with their buttons,
  // until the answer comes.
  m_list->showItems({});
  ui["paging"].setVisible(false);
  ui["label_empty"].setVisible(false);
  ui["input_tf"].as<TextInput>().setPlaceholder(txt("txt_input_id"));
  load();
}

void FriendLayer::load() {
  // An answer that calls this may come after a switch to the lent cards, whose row has no
  // operation to ask for: its `opt` is 0.
  if (m_tab == kAid) return;
  m_list->jumpToTop();
  askPage();
}

void FriendLayer::noteGifts(const char* tip) {
  tell(tip);
  turnTo(m_page);
  m_askAgain();
}

void FriendLayer::askPage() {
  // The tab is remembered as it was when asking. If he has gone from friends to messages
  // meanwhile, the answer still updates the two friend counts, but it does not draw a page, since
  // m_page now belongs to the other tab.
  askList(rowOf(m_tab).opt, {}, [this, asked = m_tab] {
    if (asked == kFriends) {
      ui["friendNumber_lbl"].setText(friends().getFriendList().size());
      ui["totalNumber_lbl"].setText(fill("/%d", friends().getFriendLimit()));
    }
    if (asked == m_tab) showPage(m_page);
  });
}

void FriendLayer::showPage(int wanted) {
  const TabRow& tab = rowOf(m_tab);
  if (!tab.list) return;
  const FriendData::List& list = (friends().*tab.list)();
  // With 23 entries and page 5 wanted, there are 3 pages, the number becomes 3, and the rows are
  // the 3 entries from index 20.
  const FriendPage page = FriendPage::of(list.size(), wanted);
  // The corrected number is kept, so the next turn starts from the page on view. An empty list
  // leaves 0 here, which is raised to 1 once there are entries.
  m_page = page.number;
  ui["paging"].setVisible(true);
  ui["yeShu_lbl_1"].setText(fill("%d/", page.number));
  ui["yeShu_lbl_2"].setText(page.total);
  ui["fanYe_btn_1"].setVisible(page.number > 1);
  ui["fanYe_btn_2"].setVisible(page.number < page.total);
  ui["label_empty"].setText(txt(tab.emptyText)).setVisible(list.empty());
  ui["applyNumber_lbl_2"].setText(friends().getApplyList().size());

  std::vector<FriendEntry> entries;
  for (int i = page.first; i < page.first + page.count; ++i) {
    // Each row gets a copy of its own, so what rowTouched() notes in it does not touch the list in
    // FriendData.
    entries.push_back({std::make_shared<MsgFriendUnit>(list[i]), tab.rowPanel});
  }
  m_list->showItems(std::move(entries));
}

void FriendLayer::turnTo(int page) {
  showPage(page);
  m_list->jumpToTop();
}

// --- what the player does ---

void FriendLayer::rowTouched(const FriendEntry& entry, FriendDetail::Control control) {
  const std::shared_ptr<MsgFriendUnit> unit = entry.unit;
  const FriendRequest him{.target_gid = unit->gid()};
  const FriendRequest named{.target_gid = unit->gid(), .target_name = unit->name()};
  // In the list as it is by then: it may have been on its way.
  const auto noted = [this, gid = unit->gid()](void (MsgFriendUnit::*flag)(int32_t),
                                               const char* tip) {
    // Builds the success handler for one flag. For a gift it is set_send: the row with this gid
    // gets 1, and after the reload its button reads as done and is disabled. If the row is no
    // longer listed, nothing is marked.
    return [this, gid, flag, tip] {
      if (tip) tell(tip);
      for (const FriendEntry& row : m_list->entries()) {
        if (row.unit->gid() == gid) ((*row.unit).*flag)(1);
      }
      m_list->reload();
    };
  };
  switch (control) {
    case FriendDetail::kHead:
      return addChild(make<FriendPopup>(
          *unit, Callback<FriendData::Opt>{this, [this, him](FriendData::Opt opt) {
                                             reqFriend(opt, him, [this] { load(); });
                                           }}));
    case FriendDetail::kGive:
      return reqFriend(FriendData::GIVE_STAMINA, named,
                       noted(&MsgFriendUnit::set_send, "txt_give_ok"));
    case FriendDetail::kTake:
      return reqFriend(FriendData::TAKE_STAMINA, named,
                       noted(&MsgFriendUnit::set_get, "txt_get_ok"));
    case FriendDetail::kApply:
      return reqFriend(FriendData::APPLY, him, noted(&MsgFriendUnit::set_apply, nullptr));
    case FriendDetail::kAgree:
    case FriendDetail::kRefuse:
      return settle(FriendData::SETTLE, unit->gid(), control == FriendDetail::kAgree);
    case FriendDetail::kPardon:
      return reqFriend(FriendData::UNBLACKLIST, him, [this] { load(); });
  }
}

void FriendLayer::settle(FriendData::Opt opt, int gid, bool agreed) {
  // The page is redrawn from FriendData without asking for the list. Should the list shrink from
  // 11 to 10 while he is on page 2, showPage() falls back to page 1.
  reqFriend(opt, {.target_gid = gid, .apply_result = agreed}, [this] {
    showPage(m_page);
    // The friend list is not fetched on this tab, so its size could be behind; the number kept
    // from the settling is used.
    ui["friendNumber_lbl"].setText(friends().getFriendNum());
  });
}

void FriendLayer::search() {
  const std::string name = ui["input_tf"].text();
  if (name.empty()) return tell("txt_search_empty");
  askList(FriendData::SEARCH, {.target_gid = 0, .target_name = name}, [this] {
    // Tells applyToPage() that the rows are search results and not the strangers offered by the
    // server.
    m_searched = true;
    turnTo(1);
  });
}

void FriendLayer::applyToPage() {
  std::vector<int32_t> ids;
  // Takes only the rows on view, at most ten, and leaves out those he has already applied to.
  for (const FriendEntry& entry : m_list->entries()) {
    if (entry.unit->apply() != 1) ids.push_back(entry.unit->gid());
  }
  if (ids.empty()) tell("txt_already_apply");
  reqFriend(FriendData::APPLY_TO_ALL, {.id_list = ids}, [this] {
    // Search results are asked for afresh, while strangers are redrawn from FriendData.
    if (m_searched) return search();
    showPage(m_page);
    tell("txt_all_apply_ok");
  });
}

}  // namespace plorx
