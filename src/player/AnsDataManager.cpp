/*
 * Sends the requests that fill the other data managers after a login, and repeats some of them on
 * events. Once userLogin has been answered, readData clears leftovers, registers one handler for a
 * list of awaited answers and sends the load. It ends with keepUpToDate, which listens for passed
 * hours, reconnections and refused requests. The req methods build a message for the role and hand
 * it to request, with a Reply where somebody waits. Announcements are separate: a queue that holds
 * texts until they may be shown.
 */
#include "player/AnsDataManager.h"

#include <algorithm>

#include "engine/controls/Text.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "msgact.pb.h"
#include "msgcave.pb.h"
#include "msgequip.pb.h"
#include "msgfairyau.pb.h"
#include "msgfriend.pb.h"
#include "msgfriendship.pb.h"
#include "msggm.pb.h"
#include "msgguide.pb.h"
#include "msgincome.pb.h"
#include "msgknapsack.pb.h"
#include "msglogin.pb.h"
#include "msgmatrix.pb.h"
#include "msgrank.pb.h"
#include "msgrisk.pb.h"
#include "msgshop.pb.h"
#include "msgtask.pb.h"
#include "msgteamlevel.pb.h"
#include "msgtrump.pb.h"
#include "msgvip.pb.h"
#include "net/MsgType.h"
#include "net/Poll.h"
#include "net/QKMessage.h"
#include "player/AccountData.h"
#include "player/CardData.h"
#include "player/guide/GuideData.h"
#include "player/guide/GuideManager.h"
#include "player/InstanceData.h"
#include "player/LevelDataManager.h"
#include "player/Modules.h"
#include "player/RoleRequest.h"
#include "player/TeamSettings.h"
#include "runtime/AppConfig.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"
#include "tables/columns/Stages.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"
#include "tables/ServerClock.h"
#include "ui/QKUI.h"
#include "ui/Waiting.h"

namespace plorx {
namespace {

constexpr int kLoad = 1;        // the load operation of most families
constexpr int kOwnedRunes = 4;  // of the shop

// A development server marks all forced guides as done.
void passGuides() {
  constexpr int kPassGuides = 36;
  MsgReqGM order;
  order.set_opt(kPassGuides);
  order.set_token(std::to_string(GameRole::getRole().gid));
  request(msgType_Gm, order);
}

// What a load that was refused half-way, perhaps of another role, has left in the tables. The rest
// of it went as this login began.
void forgetEarlierLoad() {
  GameData& data = GameData::getInstance();
  // Cards and treasures lose their rows, whereas the rune objects stay listed and only drop to
  // zero, so a rune that the new load leaves out keeps no old number.
  data.getKapaiBaoCSVFile().clear();
  data.getFaBaoBaoCSVFile().clear();
  data.curMagicKeyId = 0;
  for (const Ref<Rune>& rune : data.runes()) rune->o_num = 0;
}

}  // namespace

AnsDataManager& AnsDataManager::getInstance() { return ScriptMgr::current().get<AnsDataManager>(); }

// --- login ---

void AnsDataManager::userLogin(LoginKind kind) {
  if (kind == LoginKind::Background && !isLogin) return;
  MsgReqLogin message;
  message.set_gid(static_cast<int32_t>(GameRole::getRole().gid));
  message.set_user_token(AppConfig::getInstance().m_net_conf.user_token);
  // With a store login this code comes from the account server's answer, which must therefore have
  // arrived before.
  message.set_device_code(AccountData::getInstance().getCommonDeveiceCode());
  request(msgType_Login, message);
}

void AnsDataManager::readData(const Reply& reply) {
  // Must come before the requests below, or it could wipe rows that this load has just brought.
  forgetEarlierLoad();
  if (guideTag && AppConfig::getInstance().isDevVersion()) passGuides();
  // Each family listed here is requested below. Act, Cave and Risk are requested too but not
  // awaited, so the login does not hang on them.
  std::vector<Condition> awaited{{msgType_Instance}, {msgType_TeamLevel}, {msgType_Friend},
                                 {msgType_Rank},     {msgType_Card},      {msgType_Task},
                                 {msgType_Income},   {msgType_Vip},       {msgType_Guide},
                                 {msgType_Matrix},   {msgType_Napsack},   {msgType_Equip}};
  // These three conditions match those in reqOptionalOpenData. If they drifted apart, the handler
  // could wait for an answer that nobody has requested, and the callback would not come.
  if (isModuleOpen(MODULE_ZD_FBCL)) awaited.push_back({msgType_Trump});
  if (isModuleOpen(MODULE_ZD_FLCL)) awaited.push_back({msgType_Shop});
  if (isModuleOpen(MODULE_XM)) awaited.push_back({msgType_Fairyau});
  showInitialising();
  // Registered before the first request goes out, so that no answer can slip past the handler.
  CMessageHandlerManager::getInstance().addAnHandler(
      *reply.listener,
      [this, callback = reply.callback] {
        if (QKMessage::sharedMessage().getErrorCode() != 0) {
          hideInitialising();
        } else {
          // The tutorial's answer came before bag and cards, on which some guides depend.
          GuideManager::getInstance().getNewForceGuide();
          GuideManager::getInstance().ifTrueCheckTipGuide();
        }
        callback();
      },
      std::move(awaited));

  InstanceData::getInstance().sendInstanceReqOpt(InstanceData::LOAD);
  reqTeamLevel(kLoad);
  // After chapters and team level: the tutorial's state depends on them.
  MsgReqGuide guide = roleRequest<MsgReqGuide>(kLoad);
  guide.set_guide_id(0);
  request(msgType_Guide, guide);
  reqOptionalOpenData();
  reqEquip(ItemData::EQUIP_LOAD);
  reqKnaspack(ItemData::BAG_LOAD);
  reqFriend(kLoad);
  reqRank(kLoad);
  CardData::getInstance().reqCardOpt(CardData::LOAD);
  reqTask(kLoad);
  reqActState();
  reqIncome(kLoad);
  request(msgType_Vip, roleRequest<MsgReqVip>(kLoad));
  reqMatrixTeam(MatrixData::ALL_MODES);
  keepUpToDate();
}

// The rest of what changes with the day is asked by the screens that show it.
void AnsDataManager::keepUpToDate() {
  CustomEvents& events = Director::get().events();
  // This method runs with each load. If the listeners of the last login stayed, a second login
  // would make each event send its requests twice.
  events.removeOwner(*this);
  // After a sleep the line may be dead. Somebody waits for the last answer of each, or else the
  // next one to anything would end the wait, and nobody would ask again.
  const Reply heard{this, [] {}};
  const auto ask = pollingAgain(*this, [this, heard] {
    reqFriend(kLoad);
    request(msgType_Vip, roleRequest<MsgReqVip>(kLoad));
    // heard belongs on the last request, so one added to this group goes above this line.
    InstanceData::getInstance().sendInstanceReqOpt(InstanceData::LOAD, heard);
  });
  // On the server alone energy, action points and the tokens for raids grow, two in an hour, and a
  // card meets adventures.
  const auto askGrown = pollingAgain(*this, [this, heard] {
    reqCaves();
    reqIncome(kLoad, heard);
  });
  events.listen(kHourEvent, *this, [ask, askGrown](const std::any& passed) {
    // A new day sends both groups, any other hour only the grown one. The event has to carry
    // PassedHours, since any_cast to a reference throws on another type.
    if (std::any_cast<const PassedHours&>(passed).hasNewDay()) ask();
    askGrown();
  });
  // The server tells once what the player has gained, and which guides he has behind him. Of his
  // currencies only jade can be asked for.
  const auto loadHoldings = [this, &events] {
    // events refers to the director's object, not to a local, so the callbacks below can use it
    // after this method has returned. Cards are requested before the bag, whose answer sets off
    // the guide check.
    CardData::getInstance().reqCardOpt(CardData::LOAD);
    if (isModuleOpen(MODULE_ZD_FBCL)) reqMagic(TreasureData::LOAD);
    request(msgType_Vip, roleRequest<MsgReqVip>(kLoad),
            {this, [&events] { events.dispatch(kRoleChangeEvent); }});
    reqKnaspack(ItemData::BAG_LOAD, 0, 0, 0, {this, [&events] {
                                                events.dispatch(kBagChangedEvent);
                                                // Some guides wait for a card or its souls.
                                                events.dispatch(kCheckGuideEvent);
                                              }});
    reqEquip(ItemData::EQUIP_LOAD);
  };
  const auto reload = polling([this, loadHoldings] {
    // Team level and guides are repeated after a broken connection but not after a refused
    // request, for which loadHoldings or a single family is enough.
    reqTeamLevel(kLoad);
    GuideData::getInstance().reqGuide(GuideData::GetInfo, 0);
    loadHoldings();
  });
  events.listen(kReconnectedEvent, *this, [reload](const std::any&) { reload(); });
  // Another device of his may have used, taken or changed what he wanted here.
  const auto reloadFamily = [this, loadHoldings](int refused) {
    switch (refused) {
      // These four families share goods: putting on equipment, say, changes both card and
      // equipment. A refusal in one of them therefore reloads the whole group.
      case msgType_Card:
      case msgType_Trump:
      case msgType_Equip:
      case msgType_Napsack:
        return loadHoldings();
      case msgType_Instance:
        return InstanceData::getInstance().sendInstanceReqOpt(InstanceData::LOAD);
      case msgType_Income:
        return reqIncome(kLoad);
      default:
        break;
    }
  };
  events.listen(kRefusedEvent, *this, [reloadFamily](const std::any& refused) {
    // refused is captured by reference, which works only as long as poll runs the lambda before it
    // returns. The event's value must be exactly an int.
    poll([&] { reloadFamily(std::any_cast<int>(refused)); });
  });
}

void AnsDataManager::showInitialising() {
  constexpr int kAboveScreens = 1000;
  const Ref<Node> overlay = QKUI::getUI("waitingnet");
  QKUI::need<Text>(*overlay, "hint_txt").setText(txt("txt_zhengzaichushihua"));
  spin(QKUI::need(QKUI::need(*overlay, "juhua"), "juhua"));
  Director::get().runningScene()->addChild(overlay, kAboveScreens);
  // The scene owns the overlay and this pointer does not. Once the scene has gone, the pointer is
  // empty and hideInitialising finds nothing to remove.
  m_initialising = overlay.get();
}

void AnsDataManager::hideInitialising() {
  if (m_initialising) m_initialising->removeFromParent();
}

void AnsDataManager::reqOptionalOpenData() {
  if (isModuleOpen(MODULE_ZD_FBCL)) reqMagic(TreasureData::LOAD);
  if (isModuleOpen(MODULE_ZD_FLCL)) request(msgType_Shop, roleRequest<MsgReqShop>(kOwnedRunes));
  reqCaves();
  if (isModuleOpen(MODULE_XM)) request(msgType_Fairyau, roleRequest<MsgReqFairyau>(kLoad));
  if (!needreqinstance()) return;
  // Somebody waits for it, so it is asked for again when the connection breaks.
  InstanceData::getInstance().sendInstanceReqOpt(InstanceData::LOAD, {this, [] {}});
}

void AnsDataManager::reqCaves() {
  // Both families hang on this one module. The test is made again with each hourly call, so a
  // module that opens during play is picked up by the next one.
  if (!isModuleOpen(MODULE_DTFD)) return;
  request(msgType_Cave, roleRequest<MsgReqCave>(kLoad));
  request(msgType_Risk, roleRequest<MsgReqRisk>(kLoad));
}

bool AnsDataManager::needreqinstance() const {
  const int furthest = LevelDataManager::getInstance().getMaxOpenedLevel(plot_normal);
  // Stage numbers hold the chapter in the hundreds: from 305, 305 / 100 + 1 is 4, which gives 401,
  // the first stage of the next chapter.
  const int next = (furthest / 100 + 1) * 100 + 1;
  const std::optional<Row> stage = GameData::getInstance().getLevelConfigByID(next, plot_normal);
  // Without a row there is no further chapter to ask for, and the result is false. The opening
  // level falls back to 0, so a stage that names none is no bar.
  return stage && GameRole::getRole().teamLevel >= stage->number(CHAPTER_open_level, 0);
}

// --- requests ---

void AnsDataManager::reqTask(int opt, int task_id, const Reply& reply) {
  MsgReqTask message = roleRequest<MsgReqTask>(opt);
  message.set_task_id(task_id);
  request(msgType_Task, message, reply);
}

void AnsDataManager::reqMagic(TreasureData::Opt opt, int trump_id, const Reply& reply) {
  MsgReqTrump message = roleRequest<MsgReqTrump>(opt);
  message.set_trump_id(trump_id);
  request(msgType_Trump, message, reply);
}

void AnsDataManager::reqIncome(int opt, const Reply& reply) {
  request(msgType_Income, roleRequest<MsgReqIncome>(opt), reply);
}

void AnsDataManager::reqTeamLevel(int opt) {
  request(msgType_TeamLevel, roleRequest<MsgReqTeamLevel>(opt));
}

void AnsDataManager::reqFriendship(int opt, int id, const Reply& reply) {
  MsgReqFriendship message = roleRequest<MsgReqFriendship>(opt);
  message.set_id(id);
  request(msgType_Friendship, message, reply);
}

void AnsDataManager::reqFriend(int opt, const FriendRequest& wanted, const Reply& reply) {
  MsgReqFriend message = roleRequest<MsgReqFriend>(opt);
  message.set_target_gid(wanted.target_gid);
  message.set_target_name(wanted.target_name);
  message.set_apply_result(wanted.apply_result);
  // Copies the ids, so the span's owner has to keep them only until this call returns.
  message.mutable_id_list()->Add(wanted.id_list.begin(), wanted.id_list.end());
  request(msgType_Friend, message, reply);
}

void AnsDataManager::reqKnaspack(ItemData::BagOpt opt, int item_id, int item_type, int item_num,
                                 const Reply& reply) {
  MsgReqKnapsack message = roleRequest<MsgReqKnapsack>(opt);
  if (item_id != 0 && item_type != 0 && item_num != 0) {
    message.set_item_id(item_id);
    message.set_item_type(item_type);
    message.set_item_num(item_num);
  }
  request(msgType_Napsack, message, reply);
}

void AnsDataManager::reqEquip(ItemData::EquipOpt opt, int sub_opt, int equip_id,
                              const Reply& reply) {
  MsgReqEquip message = roleRequest<MsgReqEquip>(opt);
  message.set_sub_opt(sub_opt);
  message.set_equip_id(equip_id);
  request(msgType_Equip, message, reply);
}

void AnsDataManager::reqRank(int opt, const Reply& reply) {
  request(msgType_Rank, roleRequest<MsgReqRank>(opt), reply);
}

void AnsDataManager::reqMatrixTeam(MatrixData::Opt opt) {
  request(msgType_Matrix, roleRequest<MsgReqMatrix>(opt));
}

void AnsDataManager::reqActState() { request(msgType_Act, roleRequest<MsgReqAct>(kLoad)); }

// --- announcements ---

void AnsDataManager::appendBroadcastContent(MarqueeEntry entry) {
  m_broadcast_content_queue.push_back(std::move(entry));
}

std::optional<std::string> AnsDataManager::getFrontCanShowBroadcast() {
  // Searches from the oldest. With A held back, then B and C ready, three calls return B, C and
  // nothing, and A keeps its place until it is released.
  const auto found = std::ranges::find_if(m_broadcast_content_queue, &MarqueeEntry::showable);
  if (found == m_broadcast_content_queue.end()) return {};
  // Moved out before the erase, after which found is no longer valid.
  std::string text = std::move(found->text);
  m_broadcast_content_queue.erase(found);
  return text;
}

void AnsDataManager::setTJYCBroadcastCanShowByHeroName(const std::string& heroName) {
  for (MarqueeEntry& entry : m_broadcast_content_queue) {
    // Releases each waiting entry of this card, not just the first. They keep their places, so
    // they go ahead of entries that were added later.
    if (!entry.showable && entry.cardName == heroName) entry.showable = true;
  }
}

}  // namespace plorx
