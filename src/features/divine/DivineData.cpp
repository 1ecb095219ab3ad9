/*
 * Keeps the server's fortune and turns its numbers into pictures and words. Answers enter through
 * setMsgAns, which stores them and then dispatches kChanged; the getters compute their results
 * afresh from the stored message, so nothing else has to be updated. Phrases come from tables by
 * id, while bonuses are looked up in kFavoured by the server's module number.
 */
#include "features/divine/DivineData.h"

#include <algorithm>
#include <cstdlib>

#include "msgdivine.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "player/RoleRequest.h"
#include "runtime/Fill.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"
#include "runtime/Values.h"
#include "tables/columns/Modes.h"
#include "tables/GameData.h"
#include "tables/ServerClock.h"
#include "ui/Window.h"

namespace plorx {
namespace {

struct Favoured {
  const char *module, *effect;
};

// By the server's number, from 1.
constexpr Favoured kFavoured[] = {
    {"txt_main_city_tjyc", "txt_divine_effect_wupin"},
    {"txt_main_city_linglidazuo", "txt_divine_effect_jiesuan"},
    {"txt_main_city_yaoqian", "txt_divine_effect_jinbi"},
    {"txt_main_city_swxq", "txt_divine_effect_wupin"},
    {"txt_main_city_dtfd", "txt_divine_effect_jiesuan"},
    {"txt_main_city_juling", "txt_divine_effect_lingli"},
    {"txt_main_city_whyj", "txt_divine_effect_jingpo"},
    {"txt_main_city_ts", "txt_divine_effect_wupin"},
    {"txt_main_city_richang", "txt_divine_effect_yueli"},
    {"txt_main_city_dbdh", "txt_divine_effect_jifen"},
    {"txt_main_city_duanzao", "txt_divine_effect_xiaohao"},
    {"txt_main_city_xldp", "txt_divine_effect_xiatiao"},
};

// The sign of the number is ignored: 3 and -3 both give the third entry, index 2, while 0 and 13
// give nullptr. Widening to 64 bits comes before std::abs, because the smallest int has no
// positive counterpart in 32 bits.
const Favoured* favoured(const MsgDivineUnit& bonus) {
  const int64_t number = std::abs(int64_t{bonus.module_id()});
  return number < 1 || number > std::ssize(kFavoured) ? nullptr : &kFavoured[number - 1];
}

std::string wordsOf(const QKCSVFile& phrases, int id) {
  return phrases.getRowDataByKey(id).text(DIVINE_WORDS);
}

}  // namespace

DivineData::DivineData() : m_msg_ans(std::make_unique<MsgAnsDivine>()) {}
DivineData::~DivineData() = default;

DivineData& DivineData::getInstance() { return ScriptMgr::current().get<DivineData>(); }

void DivineData::sendDivineReq(Opt opt, const Reply& reply) {
  request(msgType_Divine, roleRequest<MsgReqDivine>(opt), reply);
}

// The event goes out last, so that listeners which read the getters find the new fortune.
void DivineData::setMsgAns(const MsgAnsDivine& answer) {
  takeAllBut(*m_msg_ans, answer, {MergeRule::inside(MsgAnsDivine::kDivineInfoFieldNumber)});
  dispatchEvent(kChanged);
}

int DivineData::get_left_id() const { return m_msg_ans->divine_info().left_words_id(); }
int DivineData::get_right_id() const { return m_msg_ans->divine_info().right_words_id(); }
int DivineData::get_consume_gold() const { return m_msg_ans->divine_info().consume_gold(); }

// Never negative: a renewal at 1000 seen at 1300 gives 0, not -300.
int64_t DivineData::secondsToRenewal() const {
  const int64_t renewal = m_msg_ans->divine_info().update_time();
  return std::max<int64_t>(0, renewal - ServerClock::getInstance().getNowTime());
}

// Ids below 10 are their own group, others are grouped by their tens. So 22 falls into group 2 and
// gives picture 1, and 3 gives picture 3. An id of 60 makes group 6, which lies past the table and
// gives 0, as negative ids do.
int DivineData::picture() const {
  constexpr int kPictures[] = {0, 2, 1, 3, 4, 5};  // by group: the ids of group 2 are 21 to 23
  const int id = get_left_id();
  const int group = id < 10 ? id : id / 10;
  return group < 0 || group >= std::ssize(kPictures) ? 0 : kPictures[group];
}

std::string DivineData::leftPhrase() const {
  return wordsOf(GameData::getInstance().get_divine_left_words_conf_CSVFile(), get_left_id());
}

std::string DivineData::rightPhrase() const {
  return wordsOf(GameData::getInstance().get_divine_right_words_conf_CSVFile(), get_right_id());
}

// Keeps the server's order and length: an id that the table lacks adds an empty string instead of
// being dropped. Fitting the list to the screen is left to the caller.
std::vector<std::string> DivineData::thingsToAvoid() const {
  std::vector<std::string> things;
  for (const int id : m_msg_ans->divine_info().bad_list()) {
    things.push_back(wordsOf(GameData::getInstance().get_divine_bad_words_conf_CSVFile(), id));
  }
  return things;
}

// Compares only the number of bonuses with the size of kFavoured, so an entry added there also
// raises the number needed here.
bool DivineData::favoursAll() const {
  return m_msg_ans->divine_info().divine_list_size() == std::ssize(kFavoured);
}

std::string DivineData::moduleText(const MsgDivineUnit& bonus) {
  const Favoured* known = favoured(bonus);
  return known ? txt(known->module) : "";
}

std::string DivineData::effectText(const MsgDivineUnit& bonus) {
  const Favoured* known = favoured(bonus);
  if (!known) return "";
  // The sign is not shown. A value of 15 reads as 15 with type 0, and as 1.5% with another type,
  // since a tenth of a thousandth figure is its percentage.
  const double value = std::abs(static_cast<double>(bonus.value()));
  const bool fixed = bonus.type() == 0;  // else in thousandths
  return fill(txt(known->effect), fixed ? numberText(value) : numberText(value / 10) + "%");
}

}  // namespace plorx
