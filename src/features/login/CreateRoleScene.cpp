#include "features/login/CreateRoleScene.h"

#include "engine/base/Guard.h"
#include "engine/controls/Button.h"
#include "engine/controls/Text.h"
#include "engine/controls/TextInput.h"
#include "features/login/LoginModel.h"
#include "features/login/LoginScene.h"
#include "msgregister.pb.h"
#include "net/MsgType.h"
#include "net/NetDialogs.h"
#include "net/QKMessage.h"
#include "net/Request.h"
#include "player/AccountData.h"
#include "player/GameRole.h"
#include "player/RoleReports.h"
#include "records/HeroData.h"
#include "runtime/AppConfig.h"
#include "runtime/ErrorCodes.h"
#include "runtime/Fill.h"
#include "runtime/QKAudioManager.h"
#include "runtime/Texts.h"
#include "runtime/Values.h"
#include "tables/GameData.h"
#include "tables/SystemTexts.h"
#include "ui/QKUI.h"
#include "ui/ReturnKeys.h"
#include "ui/Scenes.h"
#include "ui/ScreenTools.h"
#include "ui/text/RichLabelHelper.h"
#include "ui/TipsHelper.h"
#include "widgets/icons/SkillFigure.h"

namespace plorx {
namespace {

constexpr int kMusic = 1003;
constexpr const char* kSheet = "ui/createRole.plist";
constexpr size_t kShortestName = 2, kLongestName = 7;

struct Element {
  const char *name, *job, *place;
};
constexpr Element kElements[] = {{"txt_jin", "img_ty_zhiye_1.png", "img_ty_zhanwei_1.png"},
                                 {"txt_mu", "img_ty_zhiye_4.png", "img_ty_zhanwei_3.png"},
                                 {"txt_shui", "img_ty_zhiye_5.png", "img_ty_zhanwei_2.png"},
                                 {"txt_huo", "img_ty_zhiye_2.png", "img_ty_zhanwei_3.png"},
                                 {"txt_tu", "img_ty_zhiye_3.png", "img_ty_zhanwei_1.png"}};
constexpr int kElementCount = static_cast<int>(std::size(kElements));
constexpr int kSkillSlots = 4;

std::string numbered(const char* name, int number) { return name + std::to_string(number); }

}  // namespace

Ref<Scene> CreateRoleScene::scene() {
  const auto scene = make<Scene>();
  scene->addChild(make<CreateRoleScene>());
  return scene;
}

CreateRoleScene::CreateRoleScene()
    : m_ui(QKUI::getUI("1createRole/chuangJian")),
      m_sex(GameRole::SEX_Girl),
      m_element(1 + GameData::getInstance().getRand() % kElementCount) {
  QKAudioManager::sharedAudioManager().playeMusicByMusicId(kMusic);
  addChild(m_ui);
  m_figure = make<SkillFigure>(QKUI::need<Widget>(*m_ui, "armature"));
  bindControls();
  highlight(QKUI::need<Button>(*m_ui, numbered("button_type_", m_element)));
  selectSex(m_sex);
}

void CreateRoleScene::onEnter() { g_addAndRetainPlist(kSheet); }
void CreateRoleScene::onExit() { g_releasePlist(kSheet); }

void CreateRoleScene::bindControls() {
  const auto bind = [this](const char* name, const char* operation, std::function<void()> click,
                           double interval = 0.4) {
    QKUI::bindBTN(QKUI::need<Button>(*m_ui, name), *this, operation, false, interval).cb_click =
        [click = std::move(click)](Button&) { click(); };
  };
  bind("button_back", "创建英雄返回", [this] { leave(); });
  bindReturnKey(*this, [this] { leave(); });
  bind(
      "btn_random", "色子", [this] { drawName(); }, 0);
  bind("but_enter", "进入游戏", [this] { enter(); });
  QKUI::need(*m_ui, "btn_random").setVisible(AppConfig::getInstance().gd_random_name);
  nameInput().setEventHandler([this](TextInput::Event event) {
    if (event == TextInput::Event::Began)
      m_nameBefore = nameInput().text(), nameInput().setText("");
    if (event == TextInput::Event::Ended && nameInput().text().empty())
      nameInput().setText(m_nameBefore);
  });
  for (const auto& [name, sex] :
       {std::pair{"image_women", GameRole::SEX_Girl}, std::pair{"image_men", GameRole::SEX_Boy}}) {
    QKUI::need<Button>(*m_ui, name).setClickHandler([this, sex = sex] { selectSex(sex); });
  }
  for (int i = 1; i <= kElementCount; ++i) {
    Button& button = QKUI::need<Button>(*m_ui, numbered("button_type_", i));
    for (const char* label : {"label_text", "highlight_lbl"}) {
      QKUI::need<Text>(button, label).setText(txt(kElements[i - 1].name));
    }
    QKUI::bindBTN(button, *this, numbered("标签五行列表翻页", i)).cb_click = [this, i](Button&) {
      selectWuXing(i);
    };
  }
  for (int i = 1; i <= kSkillSlots; ++i) {
    QKUI::need<Widget>(*m_ui, numbered("node_skill_", i)).setClickHandler([this, i] {
      clickSkillIcon(i);
    });
  }
}

// --- who ---

void CreateRoleScene::selectWuXing(int element) {
  cancelHighlight(QKUI::need<Button>(*m_ui, numbered("button_type_", m_element)));
  m_element = element;
  highlight(QKUI::need<Button>(*m_ui, numbered("button_type_", m_element)));
  updateHero();
}

void CreateRoleScene::selectSex(int sex) {
  m_sex = sex;
  for (const auto& [name, buttonSex] :
       {std::pair{"image_women", GameRole::SEX_Girl}, std::pair{"image_men", GameRole::SEX_Boy}}) {
    Button& button = QKUI::need<Button>(*m_ui, name);
    button.setTouches(buttonSex == sex ? Widget::Touches::Off : Widget::Touches::On);
    button.setScale(buttonSex == sex ? 1.2f : 1);
    QKUI::need(button, "frame").setVisible(buttonSex == sex);
  }
  updateHero();
  if (AppConfig::getInstance().gd_random_name) drawName();
}

void CreateRoleScene::updateHero() {
  const bool male = m_sex == GameRole::SEX_Boy;
  QKUI::need(*m_ui, "image_shadow_man").setVisible(male);
  QKUI::need(*m_ui, "image_shadow_women").setVisible(!male);
  const auto picture = [this](const std::string& node, const std::string& file) {
    QKUI::need<Widget>(*m_ui, node).showPicture(file);
  };
  picture(male ? "image_hero" : "image_hero_0",
          fill("img_cj_kp0%d_%d.png", m_element, male ? 2 : 1));
  const Element& element = kElements[m_element - 1];
  picture("image_hero_desc", fill("img_cj_jieshao%d.png", m_element));
  picture("image_attack_type", element.job);
  picture("image_position", element.place);

  // One protagonist for each element and sex.
  const int unit = m_element + (male ? 0 : kElementCount);
  const Ref<HeroData> hero = HeroData::create(unit);
  if (!hero) throw ScriptError("no protagonist " + std::to_string(unit) + " in the unit table");
  m_figure->show(*hero);
  for (int i = 1; i <= kSkillSlots; ++i) {
    QKUI::need<Widget>(QKUI::need(*m_ui, numbered("node_skill_", i)), "image_icon")
        .showPicture(m_figure->skills().at(static_cast<size_t>(i - 1)).icon);
  }
  clickSkillIcon(1);
}

void CreateRoleScene::clickSkillIcon(int slot) {
  for (int i = 1; i <= kSkillSlots; ++i) {
    QKUI::need(QKUI::need(*m_ui, numbered("node_skill_", i)), "image_select").setVisible(i == slot);
  }
  const SkillLook& skill = m_figure->skills().at(static_cast<size_t>(slot - 1));
  QKUI::need<Text>(*m_ui, "label_skill_name").setText(skill.name + "：");
  QKUI::need<Text>(*m_ui, "label_skill_detail")
      .setText(RichLabelHelper::plainText(skill.shortDesc));
}

// --- name ---

TextInput& CreateRoleScene::nameInput() const { return QKUI::need<TextInput>(*m_ui, "input_name"); }

void CreateRoleScene::drawName() {
  GameData& data = GameData::getInstance();
  const auto surname = static_cast<uint32_t>(data.getRand());
  const auto givenName = static_cast<uint32_t>(data.getRand());
  nameInput().setText(getRandomName(data, m_sex == GameRole::SEX_Boy, surname, givenName));
}

// --- registration ---

void CreateRoleScene::enter() {
  const std::string& name = nameInput().text();
  const size_t letters = utfstrlen(name);
  if (name.empty()) {
    TipsHelper::createPopTipsView(txt("txt_input_player_name"));
  } else if (isRegister) {
    LoginModel::getInstance().start_login();
  } else if (letters < kShortestName || letters > kLongestName) {
    QKMessage::sharedMessage().dialogs().showErrorCode(
        getErrorStr(GameData::getInstance(), errorcodes::ERROR_ROLE_NAME_LEN), [] {});
  } else {
    registerRole();
  }
}

void CreateRoleScene::registerRole() {
  MsgReqRegister message;
  message.set_user_token(AppConfig::getInstance().m_net_conf.user_token);
  message.set_device_code(AccountData::getInstance().getCommonDeveiceCode());
  message.set_is_male(m_sex);
  message.set_element(m_element);
  message.set_nick_name(nameInput().text());
  request(msgType_Register, message, {this, [this] { registerRoleCallback(); }});
}

void CreateRoleScene::registerRoleCallback() {
  if (QKMessage::sharedMessage().getErrorCode() != 0) return;
  isRegister = true;
  GameRole& role = GameRole::getRole();
  role.xianyu = role.jinqian = 0;
  role.roleSex = m_sex;
  role.wuxing = m_element;
  role.m_head_id = 1;
  LoginModel::getInstance().start_login();
  reportRole(RoleMoment::Registered);
}

void CreateRoleScene::leave() {
  QKMessage::sharedMessage().logout();
  g_gotoScene(LoginScene::scene(false));
}

}  // namespace plorx
