/*
 * Loads name and text pairs from CSV files in several folders, looks them up with txt and fills
 * their placeholders with fill. Names without a text and misfitting placeholders end up in the
 * client's log, which the tests read, while a damaged file is reported through the error trap.
 */
#include "runtime/Texts.h"

#include <gmock/gmock.h>

#include "engine/base/Guard.h"
#include "runtime/Fill.h"
#include "support/FreshClient.h"

namespace plorx {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class TextsTest : public testing::Test {
 protected:
  FreshClient m_client;
  // This is the object txt looks into; m_client must be declared before it.
  Texts& m_texts = m_client.scripts.kept<Texts>();
  const TempDir& m_dir = m_client.dir;
};

TEST_F(TextsTest, AKitsFileReplacesTheInstalledOne) {
  m_dir.put("installed/common.csv", "name,text\ntxt_confirm,确定\ntxt_old,old\n");
  m_dir.put("installed/mail.csv", "name,text\ntxt_mail,\"one,\ntwo\"\n");
  m_dir.put("kit/common.csv", "name,text\ntxt_confirm,好\n");
  m_texts.load({m_dir / "installed"});
  EXPECT_EQ(txt("txt_confirm"), "确定");
  // Later folders win, file by file: the kit's common.csv replaces the whole installed one, so
  // txt_old is gone, while mail.csv stays. The absent folder is passed over.
  m_texts.load({m_dir / "installed", m_dir / "kit", m_dir / "absent"});
  EXPECT_EQ(txt("txt_confirm"), "好");
  EXPECT_EQ(txt("txt_mail"), "one,\ntwo");
  EXPECT_EQ(txt("txt_old"), "txt_old");
  // Asked for twice, a missing name is logged once.
  EXPECT_EQ(txt("txt_old"), "txt_old");
  EXPECT_EQ(m_client.log, "no text\ttxt_old\n");
}

TEST_F(TextsTest, ADamagedFileCostsOnlyItsOwnTexts) {
  std::vector<std::string> errors;
  // Collects what load reports, so that it can go on to the next file.
  const ErrorTrap trap([&](const std::string& error) { errors.push_back(error); });
  m_dir.put("texts/bad.csv", "text,name\nx,y\n");
  m_dir.put("texts/good.csv", "name,text\ntxt_confirm,确定\n");
  m_texts.load({m_dir / "texts"});
  EXPECT_EQ(txt("txt_confirm"), "确定");
  EXPECT_THAT(errors, ElementsAre(HasSubstr("bad.csv: the columns are not \"name,text\"")));
}

TEST_F(TextsTest, FillsPlaceholders) {
  EXPECT_EQ(fill("更新%.2fM", 2.004f), "更新2.00M");
  // The value is cut, not rounded.
  EXPECT_EQ(fill("%d%%", 7.9), "7%");
  // The sign counts towards the width, so -9 in three places becomes -09.
  EXPECT_EQ(fill("%02d:%.2d|%3d|%-3d|%03d", 5, 6, 7, 8, -9), "05:06|  7|8  |-09");
  EXPECT_EQ(fill("%s-%s-%s", "一", 2, 2.5), "一-2-2.5");
  // This is more than 32 bits hold, and %d must not cut it.
  EXPECT_EQ(fill("%d", int64_t{1} << 40), "1099511627776");
  EXPECT_EQ(m_client.log, "");
}

TEST_F(TextsTest, MisfitsNeitherFailNorPassUnseen) {
  // A placeholder without a value stays as it is, and so do %n, %x and an oversized width, which
  // must not be carried out as printf would.
  const std::pair<std::string, const char*> cases[] = {
      {fill("%d of %d", 1), "1 of %d"},  {fill("100% 的%", 1), "100% 的%"},
      {fill("%d", "many"), "many"},      {fill("%n%x %999999999d"), "%n%x %999999999d"},
      {fill("no place", 1), "no place"},
  };
  for (const auto& [filled, expected] : cases) EXPECT_EQ(filled, expected);
  EXPECT_THAT(m_client.log, HasSubstr("no value for a placeholder of\t%d of %d\n"));
  EXPECT_THAT(m_client.log, HasSubstr("more values than placeholders in\tno place\n"));
}

}  // namespace
}  // namespace plorx
