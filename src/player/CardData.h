#pragma once

#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAidCardInfo;
class MsgAnsCard;
class MsgCardUnit;
class MsgReqCard;

namespace plorx {

class QKCSVFile;
class QKMessage;

// Custom event: an answer has told of the player's own cards.
inline constexpr const char* kCardsChangedEvent = "cardsChanged";
// Custom event of an absorbed rank material, with the answer (const MsgAnsCard*).
inline constexpr const char* kCardAbsorbEvent = "cardXiFu";

// What a card request is about; -1 is nothing.
struct CardTarget {
  int card_id = -1, item_id = -1, skill_id = -1, position = -1, equip_key = -1;
};

// The card family: sends its requests and writes its answers into the table of owned cards, from
// which every card reads how far it has grown.
class CardData : public Owner {
 public:
  enum Opt {
    LOAD = 1,
    LEVEL_UP = 3,
    EQUIP_ALL,
    UNEQUIP_ALL,
    STAGE_UP,
    SKILL_UP,
    AID_INFO = 11,
    PLACE_AID,
    COLLECT_AID,
    FRIENDS_AID,
    ACTIVATE,
    PUT_ON,
    TAKE_OFF,
    TRAIN_ELEMENT,
    ABSORB,
    REBIRTH_PREVIEW,
    REBIRTH,
  };

  CardData();
  ~CardData() override;
  static CardData& getInstance();

  void reqCardOpt(Opt opt, const CardTarget& target = {}, const Reply& reply = {});
  // The callback also waits for what a request changes besides: the bag, the equipment, the role.
  void sendReq(const MsgReqCard& message, const Reply& reply = {});

  void setAnsMsg(MsgAnsCard& answer);
  // The last card answer, with its extra fields.
  const MsgAnsCard& getAnsMsg() const;
  const MsgAidCardInfo& getAidCardInfo() const { return *m_aid_card_info; }
  // By the friend's name.
  const std::map<std::string, std::vector<MsgCardUnit>>& getFriendCardList() const {
    return friendCardList;
  }
  bool canUpdateSkill(int cardId) const;
  // What the materials that it has absorbed add to a card's power until its next rank: `fight` is
  // without it, and only the answer to the absorption tells it.
  int absorbedPower(int cardId) const;

  // A unit that the unit table lacks is left out.
  void saveCard2CSV(QKCSVFile& table, const MsgCardUnit& unit, const std::string& playername);

 private:
  void saveAll(const MsgAnsCard& answer);
  void saveChanges(const MsgAnsCard& answer);

  int m_opt = 0;  // of the last answer that names one: others go on with it
  std::unique_ptr<MsgAidCardInfo> m_aid_card_info;
  std::map<std::string, std::vector<MsgCardUnit>> friendCardList;
  std::unordered_map<int, bool> m_canUpdateSkill;
  std::unordered_map<int, int> m_absorbedPower;
};

}  // namespace plorx
