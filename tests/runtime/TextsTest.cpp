#include "runtime/Texts.h"

#include <gtest/gtest.h>

#include <fstream>
#include <iterator>
#include <map>

#include "engine/Guard.h"
#include "runtime/Csv.h"
#include "runtime/Fill.h"
#include "runtime/Log.h"
#include "runtime/ScriptMgr.h"

namespace plorx {
namespace {

namespace fs = std::filesystem;

class TextsTest : public testing::Test {
 protected:
  TextsTest() {
    fs::create_directories(m_folder / "installed");
    fs::create_directories(m_folder / "kit");
    m_scripts.keep<Log>(true, [this](std::string_view line) { m_log += std::string(line) + "\n"; });
  }
  ~TextsTest() override { fs::remove_all(m_folder); }

  void write(const char* file, const char* content) { std::ofstream(m_folder / file) << content; }

  fs::path m_folder = fs::path(testing::TempDir()) / "texts";
  ScriptMgr m_scripts;
  std::string m_log;
};

TEST_F(TextsTest, AKitsFileReplacesTheInstalledOne) {
  write("installed/common.csv", "name,text\ntxt_confirm,确定\ntxt_old,old\n");
  write("installed/mail.csv", "name,text\r\ntxt_mail,\"one, \"\"two\"\"\nthree\"\r\n");
  write("kit/common.csv", "name,text\ntxt_confirm,好\n");
  Texts& texts = m_scripts.keep<Texts>();
  texts.load({m_folder / "installed"});
  EXPECT_EQ(txt("txt_confirm"), "确定");
  EXPECT_EQ(txt("txt_mail"), "one, \"two\"\nthree");
  texts.load({m_folder / "installed", m_folder / "kit", m_folder / "absent"});
  EXPECT_EQ(txt("txt_confirm"), "好");
  EXPECT_EQ(txt("txt_old"), "txt_old");
  EXPECT_EQ(txt("txt_old"), "txt_old");
  EXPECT_EQ(m_log, "no text\ttxt_old\n");
}

TEST_F(TextsTest, ADamagedFileIsNamed) {
  write("installed/common.csv", "name,text\ntxt_confirm\n");
  try {
    m_scripts.keep<Texts>().load({m_folder / "installed"});
    FAIL();
  } catch (const ScriptError& error) {
    EXPECT_NE(std::string(error.what()).find("common.csv: txt_confirm"), std::string::npos);
  }
}

// A text that two files hold would show the wording of whichever is read last.
TEST_F(TextsTest, ShippedTextsStandInOneFileEach) {
  const fs::path shipped = fs::path(PLORX_SOURCE_DIR) / "res/text";
  m_scripts.keep<Texts>().load({shipped});
  std::map<std::string, std::string> homes;
  for (const auto& file : fs::directory_iterator(shipped)) {
    std::ifstream stream(file.path());
    const std::string content{std::istreambuf_iterator<char>(stream), {}};
    for (const auto& row : parseCsv(content)) {
      const auto [home, fresh] = homes.emplace(row[0], file.path().filename());
      EXPECT_TRUE(fresh || row[0] == "name") << row[0] << " in " << home->second << " and " << file;
    }
  }
  EXPECT_EQ(txt("txt_confirm"), "确定");
}

TEST_F(TextsTest, FillsPlaceholders) {
  EXPECT_EQ(fill("更新%.2fM", 1.005e0 + 1), "更新2.00M");
  EXPECT_EQ(fill("%d%%", 7.9), "7%");
  EXPECT_EQ(fill("%02d:%.2d|%3d|%-3d|%03d", 5, 6, 7, 8, -9), "05:06|  7|8  |-09");
  EXPECT_EQ(fill("%s-%s-%s", "一", 2, 2.5), "一-2-2.5");
  EXPECT_EQ(fill("%d", int64_t{1} << 40), "1099511627776");
  EXPECT_EQ(m_log, "");
}

TEST_F(TextsTest, MisfitsNeitherFailNorPassUnseen) {
  const std::pair<std::string, const char*> cases[] = {
      {fill("%d of %d", 1), "1 of %d"},  {fill("100% 的%", 1), "100% 的%"},
      {fill("%d", "many"), "many"},      {fill("%n%x %999999999d"), "%n%x %999999999d"},
      {fill("no place", 1), "no place"},
  };
  for (const auto& [filled, expected] : cases) EXPECT_EQ(filled, expected);
  EXPECT_NE(m_log.find("no value for a placeholder of\t%d of %d"), std::string::npos);
  EXPECT_NE(m_log.find("more values than placeholders in\tno place"), std::string::npos);
}

}  // namespace
}  // namespace plorx
