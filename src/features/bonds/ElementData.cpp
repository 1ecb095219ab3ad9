/*
 * Asks for the protagonist's growth in the elements and keeps what is answered in a single
 * message. load() and changeElement() send requests of the same type, and setMsgAns() merges their
 * answers into that message. The getters search it and fall back to defaults.
 */
#include "features/bonds/ElementData.h"

#include <algorithm>

#include "msgchange.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "player/RoleRequest.h"
#include "runtime/ErrorCodes.h"
#include "runtime/ScriptMgr.h"

namespace plorx {

// Constructor and destructor stand here because unique_ptr needs the complete message type, which
// the header only declares.
ElementData::ElementData() : m_msg(std::make_unique<MsgAnsChange>()) {}
ElementData::~ElementData() = default;

ElementData& ElementData::getInstance() { return ScriptMgr::current().get<ElementData>(); }

void ElementData::load(const Reply& reply) {
  request(msgType_Change, roleRequest<MsgReqChange>(ELEMENT_SKILLS), reply);
}

int ElementData::changeElement(int element, const Reply& reply) {
  // Exactly 20000 silver is enough; 19999 is refused before anything is sent.
  if (GameRole::getRole().jinqian < kConvertCost) return errorcodes::ERROR_SILVER_LESS;
  MsgReqChange message = roleRequest<MsgReqChange>(CHANGE_ELEMENT);
  message.set_element(element);
  request(msgType_Change, message, reply);
  return 0;
}

void ElementData::setMsgAns(const MsgAnsChange& answer) {
  // Answers to other operations leave the kept message untouched.
  if (answer.opt() != CHANGE_ELEMENT && answer.opt() != ELEMENT_SKILLS) return;
  takePresent(*m_msg, answer);
}

// The result may refer into m_msg, so it should not be held across another answer.
const MsgElementUnit& ElementData::getElement(int element) const {
  const auto found = std::ranges::find(m_msg->element_list(), element, &MsgElementUnit::element);
  return found == m_msg->element_list().end() ? MsgElementUnit::default_instance() : *found;
}

int ElementData::getSkillLevel(int element, int skill) const {
  const auto& skills = getElement(element).skill_list();
  const auto found = std::ranges::find(skills, skill, &MsgElementSkill::skill_id);
  return found == skills.end() ? 0 : found->skill_level();
}

}  // namespace plorx
