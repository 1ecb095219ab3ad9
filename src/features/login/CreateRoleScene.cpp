/*
 * Lets the player choose sex, element and name, and makes the role from them. m_sex and m_element
 * hold the choice; selectSex() and selectWuXing() change them and then call updateHero(), which
 * redraws the pictures, figure and skills from both. enter() checks the name and either registers
 * or, when that has already succeeded, goes straight to the login. An accepted registration sets
 * isRegister and hands over to LoginModel, which logs the role in.
 */
#include "features/login/CreateRoleScene.h"

#include "engine/base/Guard.h"
#include "engine/controls/Button.h"
#include "engine/controls/TextInput.h"
#include "features/login/LoginModel.h"
#include "features/login/LoginScene.h"
#include "msgregister.pb.h"
#include "net/MsgType.h"
#include "net/NetPopups.h"
#include "net/QKMessage.h"
#include "net/WrittenTexts.h"
#include "player/AccountData.h"
#include "player/GameRole.h"
#include "player/RoleReports.h"
#include "records/HeroData.h"
#include "runtime/AppConfig.h"
#include "runtime/ErrorCodes.h"
#include "runtime/QKAudioManager.h"
#include "runtime/Values.h"
#include "tables/GameData.h"
#include "tables/SystemTexts.h"
#include "ui/QKUI.h"
#include "ui/Scenes.h"
#include "ui/ScreenTools.h"
#include "ui/Tell.h"
#include "ui/text/RichLabelHelper.h"
#include "widgets/icons/SkillFigure.h"

namespace plorx {
namespace {

constexpr int kMusic = 1003;
constexpr const char* kSheet = "ui/createRole.plist";

struct Element {
  const char *name, *job, *place;
};
// Ordered by element, which counts from 1, so element 1 is found at index 0.
constexpr Element kElements[] = {{"txt_jin", "img_ty_zhiye_1.png", "img_ty_zhanwei_1.png"},
                                 {"txt_mu", "img_ty_zhiye_4.png", "img_ty_zhanwei_3.png"},
                                 {"txt_shui", "img_ty_zhiye_5.png", "img_ty_zhanwei_2.png"},
                                 {"txt_huo", "img_ty_zhiye_2.png", "img_ty_zhanwei_3.png"},
                                 {"txt_tu", "img_ty_zhiye_3.png", "img_ty_zhanwei_1.png"}};
constexpr int kElementCount = static_cast<int>(std::size(kElements));
constexpr int kSkillSlots = 4;

constexpr std::pair<const char*, int> kSexes[] = {{"image_women", GameRole::SEX_Girl},
                                                  {"image_men", GameRole::SEX_Boy}};

}  // namespace

CreateRoleScene::CreateRoleScene()
    : SceneScreen("1createRole/chuangJian"),
      m_figure(SkillFigure::standOn(ui["armature"].as<Widget>())),
      m_sex(GameRole::SEX_Girl),
      m_element(1 + GameData::getInstance().getRand() % kElementCount) {
  QKAudioManager::sharedAudioManager().playeMusicByMusicId(kMusic);
  bindBack("button_back", "创建英雄返回", [] {
    // The connection is given up before the way back, so the login screen starts without it.
    QKMessage::sharedMessage().logout();
    g_gotoScene(make<LoginScene>(false));
  });
  ui["but_enter"].bindBTN("进入游戏", [this] { enter(); });
  bindName();
  for (const auto& [name, sex] : kSexes) {
    // The initialiser capture copies the value, since the handler outlives the loop.
    ui[name].as<Widget>().setClickHandler([this, sex = sex] { selectSex(sex); });
  }
  for (int i = 1; i <= kElementCount; ++i) {
    const View button = ui.at("button_type_", i);
    button["label_text"].setText(txt(kElements[i - 1].name));
    button["highlight_lbl"].setText(txt(kElements[i - 1].name));
    button.bindBTN(fill("标签五行列表翻页%d", i), [this, i] { selectWuXing(i); });
  }
  for (int i = 1; i <= kSkillSlots; ++i) {
    ui.at("node_skill_", i).as<Widget>().setClickHandler([this, i] { clickSkillIcon(i); });
  }
  // selectWuXing() isn't used for the first element, as it would first take the highlight from a
  // former one.
  highlight(ui.at("button_type_", m_element).as<Button>());
  // Choosing the current sex again does the first painting: frames, hero, skills and, where random
  // names are on, a first name. It comes last because it relies on the members and the name field
  // set up above.
  selectSex(m_sex);
}

CreateRoleScene::~CreateRoleScene() = default;

// Taken on entering and released on leaving, so the two calls must stay paired and use the same
// sheet.
void CreateRoleScene::onEnter() { g_addAndRetainPlist(kSheet); }
void CreateRoleScene::onExit() { g_releasePlist(kSheet); }

// --- who ---

void CreateRoleScene::selectWuXing(int element) {
  // exchange() yields the former element for its button while m_element already has the new one,
  // which updateHero() reads. Cancelling comes first, so choosing the same element again leaves
  // its button highlighted.
  cancelHighlight(ui.at("button_type_", std::exchange(m_element, element)).as<Button>());
  highlight(ui.at("button_type_", element).as<Button>());
  updateHero();
}

void CreateRoleScene::selectSex(int sex) {
  m_sex = sex;
  for (const auto& [name, its] : kSexes) {
    // The chosen picture takes no touches, so tapping it again can't draw another name.
    ui[name].as<Widget>().setTouches(its == sex ? Widget::Touches::Off : Widget::Touches::On);
    ui[name]->setScale(its == sex ? 1.2f : 1);
    ui[name]["frame"].setVisible(its == sex);
  }
  updateHero();
  // The random name depends on the sex, so a change of sex replaces whatever stands in the field,
  // a typed name included. A change of element leaves it alone.
  if (AppConfig::getInstance().gd_random_name) drawName();
}

void CreateRoleScene::updateHero() {
  const bool male = m_sex == GameRole::SEX_Boy;
  ui["image_shadow_man"].setVisible(male);
  ui["image_shadow_women"].setVisible(!male);
  // Each sex has a picture view of its own, and the shadows switched above go with it. Element 3
  // loads "img_cj_kp03_2.png" for the man and "img_cj_kp03_1.png" for the woman.
  ui[male ? "image_hero" : "image_hero_0"].setPicture(
      fill("img_cj_kp0%d_%d.png", m_element, male ? 2 : 1));
  ui["image_hero_desc"].setPicture(fill("img_cj_jieshao%d.png", m_element));
  ui["image_attack_type"].setPicture(kElements[m_element - 1].job);
  ui["image_position"].setPicture(kElements[m_element - 1].place);

  // One protagonist for each element and sex.
  const int unit = m_element + (male ? 0 : kElementCount);
  // Units 1 to 5 are the men and 6 to 10 the women: element 3 gives unit 3 or 8.
  const Ref<HeroData> hero = HeroData::create(unit);
  if (!hero) throw ScriptError(fill("no protagonist %d in the unit table", unit));
  // The figure must have the new hero before its skills are read, both in the loop below and in
  // clickSkillIcon().
  m_figure->show(*hero);
  for (int i = 1; i <= kSkillSlots; ++i) {
    const SkillLook& skill = m_figure->skills().at(static_cast<size_t>(i - 1));
    ui.at("node_skill_", i)["image_icon"].setPicture(skill.icon);
  }
  // Back to the first slot, since the name and description on show still belong to the former
  // hero's skill.
  clickSkillIcon(1);
}

void CreateRoleScene::clickSkillIcon(int slot) {
  for (int i = 1; i <= kSkillSlots; ++i)
    ui.at("node_skill_", i)["image_select"].setVisible(i == slot);
  const SkillLook& skill = m_figure->skills().at(static_cast<size_t>(slot - 1));
  ui["label_skill_name"].setText(skill.name + "：");
  ui["label_skill_detail"].setText(RichLabelHelper::plainText(skill.shortDesc));
}

// --- name ---

void CreateRoleScene::bindName() {
  const View dice = ui["btn_random"].setVisible(AppConfig::getInstance().gd_random_name);
  QKUI::bindBTN(dice.as<Button>(), *this, "色子", false, 0).cb_click = [this](Button&) {
    drawName();
  };
  // A tap empties the field; the old name comes back when nothing is typed.
  const View name = ui["input_name"];
  name.as<TextInput>().setLimit(kRoleName);
  name.as<TextInput>().setEventHandler([this, name](TextInput::Event event) {
    if (event == TextInput::Event::Began) {
      m_nameBefore = name.text();
      name.setText("");
    }
    if (event == TextInput::Event::Ended && name.text().empty()) name.setText(m_nameBefore);
  });
}

void CreateRoleScene::drawName() {
  GameData& data = GameData::getInstance();
  // Two statements keep the order of the draws fixed; as arguments of a single call they could be
  // evaluated in either order.
  const auto surname = static_cast<uint32_t>(data.getRand());
  const auto givenName = static_cast<uint32_t>(data.getRand());
  ui["input_name"].setText(getRandomName(data, m_sex == GameRole::SEX_Boy, surname, givenName));
}

// --- registration ---

void CreateRoleScene::enter() {
  // The order of the tests matters. An empty field stops the player even after registration, but
  // once the role exists the length no longer counts and only the login is repeated, without the
  // name.
  const size_t letters = utfstrlen(ui["input_name"].text());
  if (letters == 0) {
    tell("txt_input_player_name");
  } else if (isRegister) {
    LoginModel::getInstance().start_login();
  } else if (letters < kShortestRoleName) {
    NetPopups::showError(getErrorStr(GameData::getInstance(), errorcodes::ERROR_ROLE_NAME_LEN),
                         "角色昵称长度不符规定确定按钮");
  } else {
    registerRole();
  }
}

void CreateRoleScene::registerRole() {
  // Begins before the request goes out, so that a server silent to the registration is noticed
  // too; LoginModel counts a waiting registration as being on the way in.
  LoginModel::getInstance().watchServer();
  MsgReqRegister message;
  message.set_user_token(AppConfig::getInstance().m_net_conf.user_token);
  message.set_device_code(AccountData::getInstance().getCommonDeveiceCode());
  message.set_is_male(m_sex);
  message.set_element(m_element);
  message.set_nick_name(ui["input_name"].text());
  request(msgType_Register, message, onAnswer([this] { registered(); }));
}

void CreateRoleScene::registered() {
  // Set as soon as the server has accepted, before the login that may still fail; without it,
  // entering again would register a second time.
  isRegister = true;
  GameRole& role = GameRole::getRole();
  // The local role starts from the values just registered and with both amounts at zero, before
  // any of its data has been loaded.
  role.xianyu = role.jinqian = 0;
  role.roleSex = m_sex;
  role.wuxing = m_element;
  role.m_head_id = 1;
  // The login itself waits for the next tick, so the report below is made before it is sent.
  LoginModel::getInstance().start_login();
  reportRole(RoleMoment::Registered);
}

}  // namespace plorx
