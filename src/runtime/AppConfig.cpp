/*
 * Gathers the settings of the build and its channel from two installed JSON files, then keeps the
 * net configuration up to date from a server. The constructor does all the local reading and
 * throws if a file is missing, so an object that exists has its settings. Later calls load the
 * version record, fetch the net configuration with retries until one can be read, and send the
 * installation report, which uses both the version and the net configuration.
 */
#include "runtime/AppConfig.h"

#include <algorithm>
#include <ctime>
#include <nlohmann/json.hpp>

#include "engine/base/DamagedFile.h"
#include "engine/base/Guard.h"
#include "engine/scene/Scheduler.h"
#include "platform/Clocks.h"
#include "platform/Device.h"
#include "platform/Files.h"
#include "platform/Http.h"
#include "platform/Platform.h"
#include "runtime/EventEmitter.h"
#include "runtime/GlobalEvents.h"
#include "runtime/Log.h"
#include "runtime/ScriptMgr.h"
#include "runtime/SettingsFile.h"
#include "runtime/TimeTexts.h"

namespace plorx {

namespace {

constexpr std::string_view kInstallMarker = "install_info.info";

// A kit never replaces these files, so they are read past the search paths.
SettingsFile readInstalled(const std::string& name, const std::string& whenMissing) {
  const Files& files = *Platform::current().files;
  const std::optional<std::string> text = files.read(files.installed() + name);
  if (!text) throw ScriptError(whenMissing);
  return {name, *text};
}

// The platform's own form of a local date and time, with "-" for "/".
std::string localTimeText(int64_t seconds) {
  const std::tm fields = getDateByGMT(seconds);
  char text[100];
  // strftime returns the length written, or 0 if the text does not fit, which gives an empty date.
  std::string date(text, std::strftime(text, sizeof text, "%c", &fields));
  std::ranges::replace(date, '/', '-');
  return date;
}

}  // namespace

// The order matters: the channel and the devmode make the game tag, the tag names the net
// configuration's file and both folders, and the folders are created last. Devmode "a" and channel
// "b" give res/appcfg/a_b.json and plorxkit_a_b.
AppConfig::AppConfig(const std::string& cfgserver) {
  gd_channel = Platform::current().device->channel();
  readLocalSettings();
  gd_game_tag = gd_devmode + "_" + gd_channel;
  readNetConf();
  // Has to follow readNetConf, which sets gd_cfgserver from the file and would overwrite the
  // caller's choice.
  if (!cfgserver.empty()) gd_cfgserver = cfgserver;
  gd_hotupdatedir = "plorxkit_" + gd_game_tag;
  gd_datapacketdir = "datapack_" + gd_game_tag;
  createDirectories();
}

AppConfig& AppConfig::getInstance() { return ScriptMgr::current().kept<AppConfig>(); }

void AppConfig::readLocalSettings() {
  const std::string name = "res/localsetting.json";
  const SettingsFile file = readInstalled(name, "找不到" + name);
  gd_devmode = file.text("devmode");
  gd_datapack = file.object("datapack").number("version") != 0;
  gd_platform = file.text("platform", Platform::current().device->platform());
  gd_show_bindtag = file.isOn("show_bindtag");
  log_enable = file.isOn("log_enable");
  show_banhao = file.isOn("show_banhao");
  m_isdevmode = file.isOn("dev_enable");
}

void AppConfig::readNetConf() {
  const std::string name = "res/appcfg/" + gd_game_tag + ".json";
  const SettingsFile file = readInstalled(name, "找不到" + gd_game_tag + "的设置 (" + name + ")");
  const SettingsFile goods = file.object("goodslist");
  const std::string payId = goods.text("inpay_id", "");
  // Without a usable pay id the list stays unset, and g_getCoinUnit falls back to its own sign.
  if (!payId.empty() && payId != "inpay_0") {
    gd_payid_list = GoodsList{goods.text("coin_unit"), goods.isOn("mc_pass")};
  }
  readProject(file.object("proj"));
  gd_discount_type = static_cast<int>(file.object("lang_conf").whole("discount_type", kAnyInt, 0));
  gd_cfgserver = file.text("cfgserver");
  gd_cfgversion = file.text("cfgversion");
  m_net_conf = NetConf::read(file);
}

void AppConfig::readProject(const SettingsFile& proj) {
  for (const char* key : {"cinit", "clogin", "clogout"}) {
    // Only switches that are on are stored, so g_isSdkHas answers false alike for one that is off
    // and for an unknown key.
    if (proj.isOn(key)) m_project_switches.insert(key);
  }
  gd_random_name = proj.isOn("random_name_on");
  gd_bind_account = proj.isOn("bind_account");
  gd_show_forum = proj.isOn("show_forum");
  gd_forum_url = proj.text("forum_url", "");
  gd_support_mail = proj.text("support_mail", "");
  // Stays unset without the key, so that an area of 0 hours can be told from none.
  if (proj.has("time_area")) gd_time_area = static_cast<int>(proj.whole("time_area", kAnyInt));
  gd_login_platform_id = proj.text("login_platform_id", "ENM_PLATFORM_NO_USE");
}

void AppConfig::createDirectories() const {
  Files& files = *Platform::current().files;
  for (const std::string& folder : {gd_hotupdatedir + "/res/layout", gd_datapacketdir}) {
    if (!files.createDirectory(folder))
      throw ScriptError("cannot create " + files.writablePath(folder));
  }
}

// isPhone only rules out "windows", so the version check is opened on "linux" too.
void AppConfig::init_data() { m_open_checkversion = isPhone(); }

bool AppConfig::read_version() {
  const std::optional<std::string> text = Platform::current().files->read(VersionRecord::kFile);
  const std::optional<VersionRecord> record = text ? VersionRecord::parse(*text) : std::nullopt;
  // A missing record and an unreadable one both reset gd_version to the defaults, whatever it held
  // before.
  gd_version = record.value_or(VersionRecord());
  return record.has_value();
}

void AppConfig::getnetcfg() {
  const std::string url =
      gd_cfgserver + "/plorxcfg/" + gd_cfgversion + "/appcfg/" + gd_game_tag + ".json";
  Platform::current().http->get(url, *this, [this, url](const HttpAnswer& answer) {
    // An answer that arrives but cannot be read counts as a failure and is fetched again like any
    // other.
    if (answer.isSuccess() && takeNetConf(answer.text)) {
      m_failedFetches = 0;
      EventEmitter::getInstance().emit(ge_getnetcfg_ok);
      return;
    }
    cclog("获取配置文件失败再来一次");
    // Told once in a run of failures, not with each retry, and not when nobody answered (status
    // 0).
    if (m_failedFetches == 0 && answer.status != 0) {
      const std::string status = "answers with status " + std::to_string(answer.status);
      tellDamaged(url, answer.isSuccess() ? "is damaged" : status);
    }
    // At once after the first failure; a server in trouble is not helped by a thousand more. Where
    // nobody answers, it is mostly the device that has no network yet, and the player waits for it.
    constexpr double kPauses[] = {0, 1, 2, 4, 8, 15};
    // The last index that the pause may reach. Without an answer the waits run 0, 1, 2, 2 seconds
    // and stay there; with a bad answer they run 0, 1, 2, 4, 8, 15 and stay at 15. The counter
    // itself goes on rising until a success sets it to 0.
    const size_t longest = answer.status == 0 ? 2 : std::size(kPauses) - 1;
    const double pause = kPauses[std::min(m_failedFetches++, longest)];
    delay_call(*this, [this] { getnetcfg(); }, pause);
  });
}

bool AppConfig::takeNetConf(const std::string& json) {
  try {
    // The assignment happens only after read has returned, so a text that throws leaves the
    // present configuration as it was.
    m_net_conf = NetConf::read(SettingsFile(gd_game_tag + ".json", json), &m_net_conf);
    return true;
  } catch (const ScriptError& error) {
    cclog(error.what());
    return false;
  }
}

void AppConfig::send_install_info() {
  const Platform& platform = Platform::current();
  if (gd_channel == "zidava" || m_net_conf.install_url.empty()) return;
  if (platform.files->isWritten(kInstallMarker)) return;
  // Written before the request goes out and whatever its answer, so a lost report is not repeated.
  // If the marker cannot be written, the report still goes, and the next call sends it again.
  if (!platform.files->write(kInstallMarker, "a")) cclog("cannot write", kInstallMarker);
  const auto orNull = [](const std::string& text) {
    return text.empty() ? nlohmann::json() : nlohmann::json(text);
  };
  const std::optional<int>& store = m_net_conf.login_platform_value;
  // An array whose entries are known by position alone: what the device or the configuration lacks
  // is sent as null to keep the others in place.
  const nlohmann::json data = {"install",
                               localTimeText(platform.clocks->wall()),
                               store ? nlohmann::json(*store) : nlohmann::json(),
                               orNull(platform.device->imei()),
                               orNull(platform.device->macAddress()),
                               gd_version.version};
  const std::string url = m_net_conf.install_url + "/?appid=" + m_net_conf.install_appid +
                          "&data=" + urlEncode(data.dump());
  platform.http->get(url, *this, [](const HttpAnswer&) {});
}

std::string AppConfig::g_getCoinUnit() const {
  return gd_payid_list ? gd_payid_list->coin_unit : "￥";
}

}  // namespace plorx
