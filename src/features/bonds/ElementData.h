#pragma once

#include <memory>
#include <string>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsChange;
class MsgElementUnit;

namespace plorx {

// What the player may change about himself. The role itself takes what an answer says of it; kept
// here is how far the protagonist has come in each of the five elements.
class ElementData : public Owner {
 public:
  enum Opt { CHANGE_ELEMENT = 1, ELEMENT_SKILLS = 5 };
  static constexpr int kConvertCost = 20000;  // silver

  ElementData();
  ~ElementData() override;
  static ElementData& getInstance();

  void load(const Reply& reply);
  // The error code of a purse that is too light, and nothing is asked; else 0.
  int changeElement(int element, const Reply& reply);

  void setMsgAns(const MsgAnsChange& answer);
  // Empty while the server has not told the element.
  const MsgElementUnit& getElement(int element) const;
  // 0 for a skill that the protagonist does not have there.
  int getSkillLevel(int element, int skill) const;

 private:
  std::unique_ptr<MsgAnsChange> m_msg;
};

}  // namespace plorx
