/*
 * Keeps fight records in memory under their keys, so that one already held need not be fetched
 * again. isHaveVideo makes a key current and reqRecord sends that same key, so the first has to
 * run before the second. An answer is filed under the key that is current when it is kept.
 */
#include "features/arena/FightRecordData.h"

#include "msgcomm.pb.h"
#include "msgfightrecord.pb.h"
#include "net/MsgType.h"
#include "player/RoleRequest.h"
#include "runtime/ScriptMgr.h"

namespace plorx {
namespace {

constexpr int kFetch = 1;

}  // namespace

FightRecordData::FightRecordData() = default;
FightRecordData::~FightRecordData() = default;

FightRecordData& FightRecordData::getInstance() {
  return ScriptMgr::current().get<FightRecordData>();
}

bool FightRecordData::isHaveVideo(const std::string& key) {
  if (key.empty()) return false;
  m_newKey = key;
  return m_records.contains(key);
}

void FightRecordData::reqRecord(const Reply& reply) {
  auto message = roleRequest<MsgReqFightRecord>(kFetch);
  message.set_record_key(m_newKey);
  request(msgType_FightRecord, message, reply);
}

void FightRecordData::setMsgAns(const MsgAnsFightRecord& answer) { keep(answer.record_data()); }

void FightRecordData::setMsgAnsWithArena(const MsgFightRecordData& record, const std::string& key) {
  m_newKey = key;
  keep(record);
}

void FightRecordData::keep(const MsgFightRecordData& record) {
  // Without a record in its answer the fight can still be asked for.
  if (record.ByteSizeLong() == 0 || m_records.contains(m_newKey)) return;
  // Copied, because the argument belongs to the caller's message. Entries are not replaced or
  // erased here, so pointers handed out earlier stay valid.
  m_records[m_newKey] = std::make_unique<MsgFightRecordData>(record);
}

const MsgFightRecordData* FightRecordData::getFightRecordByKey(const std::string& key) const {
  const auto found = m_records.find(key);
  return found == m_records.end() ? nullptr : found->second.get();
}

}  // namespace plorx
