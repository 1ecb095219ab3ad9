/*
 * Collects the picture names that the tables, the battle sources and the figures use and checks
 * that something is drawn for them: series and names in code by the theme's rule, a figure's
 * pictures by their painted pixels. The last test checks that an outfit leaves a figure's box and
 * the place of its sword as the plain model has them. Files are read by relative paths, so the
 * working directory must hold src and res.
 */
#include <fmt/core.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

#include "engine/art/Art.h"
#include "engine/art/standins/Effects.h"
#include "engine/art/Wardrobe.h"
#include "engine/nodes/Armature.h"
#include "support/ToolkitStage.h"
#include "tables/columns/Effects.h"
#include "tables/columns/Skills.h"
#include "tables/columns/Units.h"
#include "tables/GameData.h"
#include "tables/PictureNames.h"

// That all which a battle names can be seen, and that looks decide nothing.

namespace plorx {
namespace {

constexpr int kSeries = 1;

std::vector<Row> allOf(const QKCSVFile& table) {
  std::vector<Row> rows;
  for (int row = 0; row < table.getRows(); ++row) rows.push_back(*table.getRowData(row));
  return rows;
}

struct BattleLooks : testing::Test, ToolkitStage {
  // The theme's last rule takes a name's place and shows nothing.
  static const PictureRule* ruleOf(const std::string& picture) {
    const Theme& theme = Art::get().theme();
    const PictureRule* rule = theme.pictureRule(picture);
    // The comparison is by address, so it holds only while pictureRule() answers with a pointer
    // into pictures() itself.
    return rule == &theme.pictures().back() ? nullptr : rule;
  }

  // Frame 0 decides how the series is checked. If it is drawn from files, the frames after it need
  // a rule too, so a count of 3 also looks up 1 and 2; otherwise the named shape must have exactly
  // that many frames. A failed ASSERT leaves only this helper, and the caller goes on with its
  // next row.
  static void expectSeries(const std::string& prefix, int frames) {
    const PictureRule* rule = ruleOf(prefix + "0.png");
    ASSERT_TRUE(rule) << prefix;
    if (rule->draw.starts_with("drawings/")) {
      for (int i = 1; i < frames; ++i) EXPECT_TRUE(ruleOf(fmt::format("{}{}.png", prefix, i)));
      return;
    }
    const std::optional<EffectShape> shape = EffectShape::named(rule->draw);
    ASSERT_TRUE(shape) << prefix << " is drawn as " << rule->draw;
    EXPECT_EQ(shape->frames(), frames) << prefix;
  }

  GameTables& tables = GameData::getInstance();
};

TEST_F(BattleLooks, EverySeriesOfTheTablesMovesThroughAllItsFrames) {
  for (const Row& row : allOf(tables.getJiNengShouJiEffectFile())) {
    if (row.whole(JNSJ_Effect_RESOURCTYPE) != kSeries) continue;
    expectSeries(row.text(JNSJ_Effect_name), row.whole(JNSJ_Effect_framesCount));
  }
  for (const Row& row : allOf(tables.getJiNengBulletConfFile())) {
    if (row.whole(BULLET_RESOURCTYPE) != kSeries) continue;
    expectSeries(row.text(BULLET_RESNAME), row.whole(BULLET_RESCOUNT));
  }
}

TEST_F(BattleLooks, EveryPictureThatTheCodeOrARowNamesShowsSomething) {
  std::set<std::string> pictures;
  // At least two word characters must stand before the dot, so a bare ending such as "0.png" is
  // not taken for a name.
  const std::regex whole(R"re("(\w\w+\.png)")re");
  const std::regex series(R"re((?:playSeries|WithFrame)\("(\w+)")re");
  for (const auto& file : std::filesystem::recursive_directory_iterator("src/battle")) {
    if (file.path().extension() != ".cpp") continue;
    std::ifstream source(file.path());
    std::smatch found;
    for (std::string line; std::getline(source, line);) {
      if (line.find('"') == line.npos) continue;
      // A series is looked up by its frame 1, and only the first call on a line is found, while
      // whole names are taken until none is left.
      if (std::regex_search(line, found, series)) pictures.insert(found.str(1) + "1.png");
      // The insert comes before the cut, because found points into line and is void once line
      // changes.
      for (; std::regex_search(line, found, whole); line = found.suffix())
        pictures.insert(found[1]);
    }
  }
  // Were the scan to find nothing, the loop at the end would pass without a check.
  ASSERT_TRUE(pictures.contains("ty_bodi.png") && pictures.contains("sf_1.png"));
  for (const Row& rune : allOf(tables.getOfudaSkillCSVFile())) {
    pictures.insert(rune.text(OFUDA_Resources) + "xia.png");
  }
  for (const std::string& picture : pictures) EXPECT_TRUE(ruleOf(picture)) << picture;
}

TEST_F(BattleLooks, EveryPictureOnAFigureIsDrawn) {
  captionStandIns();
  std::set<std::string> pictures;
  for (const auto& file : std::filesystem::directory_iterator("res/armature")) {
    if (file.path().extension() != ".json") continue;
    const Ref<ArmatureData> figure = Art::get().armatures().get(file.path().stem().string());
    for (const ArmatureData::Bone& bone : figure->bones()) pictures.insert(bone.picture);
  }
  pictures.erase("");
  ASSERT_TRUE(pictures.contains("wall_head.png"));
  for (const std::string& picture : pictures) {
    const Ref<SpriteFrame> frame = Art::get().frames().get(picture);
    ASSERT_TRUE(frame) << picture;
    const Bitmap painted = frame->texture->pixels(1);
    EXPECT_TRUE(std::ranges::any_of(painted.pixels, [](Color pixel) { return pixel.a > 0; }))
        << picture;
  }
}

TEST_F(BattleLooks, EveryUnitWearsWhatItIsAndKeepsTheBoxOfItsModel) {
  const Ref<Armature> model = Armature::create(ArmatureCache::kFigure);
  model->play("attack");
  // Both figures stand at the same frame of the same movement, so that boxes and swords can be
  // compared exactly.
  model->gotoAndPlay(11);
  std::set<std::string> seen{"cq_"};  // the wall has looks of its own
  for (const Row& unit : allOf(tables.getKapaiJiChuCSVFile())) {
    const std::string name = unit.text(KPJC_DongHuaZiYuan);
    // Units that share a figure are tested once, so the sex in the first row stands for them all.
    if (!seen.insert(name).second) continue;
    const std::optional<Outfit> outfit = outfitOf(name);
    ASSERT_TRUE(outfit) << name;
    if (!outfit->face) {
      EXPECT_EQ(outfit->wears("man"), unit.whole(KPJC_Sexual) == 1) << name;
    }
    if (outfit->wears("chest")) continue;
    const Ref<Armature> figure = Armature::create(name);
    figure->play("attack");
    figure->gotoAndPlay(11);
    EXPECT_EQ(figure->getBoundingBox(), model->getBoundingBox()) << name;
    EXPECT_EQ(figure->bonePosition("sword"), model->bonePosition("sword")) << name;
  }
}

}  // namespace
}  // namespace plorx
