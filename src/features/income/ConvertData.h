#pragma once

#include <deque>
#include <memory>
#include <optional>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsIncome;
class MsgIncomeInfo;

namespace plorx {

// The income family: premium currency into silver and spirit power, and the purchases of stamina,
// energy, skill points and action points. Prices, gains and limits are all the server's.
class ConvertData : public Owner {
 public:
  enum Opt {
    GET_INFO = 1,
    CONVERT_MONEY,
    CONVERT_FAIRY,
    GET_CLEAN_ITEM,
    BUY_POWER,
    BUY_SKILL_POINT,
    BUY_FAIRY,
    GET_FAIRY,
    BUY_MOVE,
  };

  struct Purchases {
    int used = 0, limit = 0;
  };
  struct MovePoints {
    int held = 0, limit = 0;
  };
  // The next conversion, or the next few.
  struct Conversion {
    int gold = 0, gain = 0;
    int left = 0, limit = 0;  // today
  };
  // One that has been made; a lucky one gives a multiple.
  struct Converted {
    int gold = 0, gain = 0, multiple = 1;
  };
  enum class Obstacle { none, noneLeft, tooLittleGold, full };

  ConvertData();
  ~ConvertData() override;
  static ConvertData& getInstance();

  void reqIncome(Opt opt, const Reply& reply = {});

  void setMsgAns(const MsgAnsIncome& answer);
  // What a purchase has not changed its answer may leave out: that stays as it was told last.
  const MsgIncomeInfo& info() const;

  Purchases staminaPurchases() const;
  Purchases energyPurchases() const;
  Purchases movePurchases() const;
  // Exploring needs one.
  MovePoints movePoints() const;

  // These three are for CONVERT_MONEY or CONVERT_FAIRY. A batch without a price costs and gives 0.
  Conversion conversion(Opt opt, int times = 1) const;
  // The newest that the last answer tells of.
  std::optional<Converted> lastConverted(Opt opt) const;
  // The last ten since login, oldest first.
  const std::deque<Converted>& log(Opt opt) const { return m_logs[opt == CONVERT_FAIRY]; }

  // For the two conversions and the purchases of stamina, energy and action points.
  Obstacle whyNot(Opt opt) const;
  // Below a fixed sum energy is not even offered, whatever its price.
  static bool isEnergyOffered();

 private:
  std::unique_ptr<MsgAnsIncome> m_msg_ans;
  std::deque<Converted> m_logs[2];
};

}  // namespace plorx
