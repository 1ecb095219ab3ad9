// Of the guild, what the city and the profile need: the veteran has one, and can leave it.
#include "devserver/Crowd.h"
#include "devserver/Family.h"
#include "msgfairyau.pb.h"

namespace plorx::devserver {
namespace {

constexpr int kQuit = 20, kRedList = 21;

void quit(Visit& visit, const MsgReqFairyau&, MsgAnsFairyau&) {
  visit.state<MsgAnsFairyau>().Clear();
}

// Asked every few seconds, also by those who have no guild: it never refuses.
void tellRedList(Visit& visit, const MsgReqFairyau&, MsgAnsFairyau& answer) {
  *answer.mutable_red_list() = visit.state<MsgAnsFairyau>().red_list();
}

void joinVeteran(Visit& visit) {
  MsgAnsFairyau& state = visit.state<MsgAnsFairyau>();
  state.set_in_fairyau(1);
  MsgFairyauList& guild = *state.mutable_fairyau_data()->mutable_fairyau_unit();
  guild.set_fairyau_id(Crowd::kVeteransGuild);
  guild.set_name(Crowd::guilds().at(Crowd::kVeteransGuild - 1));
  guild.set_level(1);
}

}  // namespace

void addFairyau(Rules& rules) {
  rules.answer(msgType_Fairyau, {kQuit}, quit);
  rules.answer(msgType_Fairyau, {kRedList}, tellRedList);
  rules.on<VeteranOwns>(joinVeteran);
}

}  // namespace plorx::devserver
