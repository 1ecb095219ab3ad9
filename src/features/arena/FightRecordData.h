#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsFightRecord;
class MsgFightRecordData;

namespace plorx {

// Recorded arena fights, by the key under which the server stores them. Each is fetched once. The
// current one is the one that a replay plays.
class FightRecordData : public Owner {
 public:
  FightRecordData();
  ~FightRecordData() override;
  static FightRecordData& getInstance();

  // Makes the key current, unless it is empty; whether its record is held.
  bool isHaveVideo(const std::string& key);
  // Asks for the current one.
  void reqRecord(const Reply& reply = {});

  void setMsgAns(const MsgAnsFightRecord& answer);
  // The record of a fight that the player has just fought.
  void setMsgAnsWithArena(const MsgFightRecordData& record, const std::string& key);
  // Null when it is not held.
  const MsgFightRecordData* getFightRecordByKey(const std::string& key) const;
  const MsgFightRecordData* getDefaultData() const { return getFightRecordByKey(m_newKey); }

 private:
  // Under the current key, once.
  void keep(const MsgFightRecordData& record);

  std::map<std::string, std::unique_ptr<MsgFightRecordData>> m_records;
  std::string m_newKey;
};

}  // namespace plorx
