/*
 * Loads a dialog's and a module's pictures from a list written for the test, and checks which step
 * numbers the caller hears and when its end callback runs. A test builds a Loader, starts a load
 * with the Loader's callbacks, and steps frames by hand where the load needs them.
 */
#include "startup/PictureLoading.h"

#include <gmock/gmock.h>

#include <numeric>

#include "platform/Files.h"
#include "runtime/ScriptMgr.h"
#include "support/ToolkitStage.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"
#include "ui/Scenes.h"

namespace plorx {
namespace {

// A client whose loading lists hold one dialog and one module with this many pictures.
struct Loader {
  explicit Loader(int pictures) {
    std::string list;
    // Two pictures give 0.png and 1.png with one comma between them. None leaves the text empty,
    // so both lists become valid empty arrays.
    for (int i = 0; i < pictures; ++i) {
      list += (i ? ", " : "") + ("\"ui/icon/itemIcon/" + std::to_string(i) + ".png\"");
    }
    Files& files = *toolkit.client.platform.files;
    files.createDirectory("res");
    EXPECT_TRUE(
        files.write("res/loading.json",
                    R"({"sheets": [], "icons": [], "others": [], "dialogs": {"dlg_bag": [)" + list +
                        R"(]}, "modules": {"80000": [)" + list + "]}}"));
    files.searchFirst(files.writable());
  }

  void run() { toolkit.stage.frames(40); }
  LoadingStep step() {
    // The callbacks keep the address of this Loader, so it must outlive the load and not be moved.
    return [this](int number) { steps.push_back(number); };
  }
  std::function<void()> ok() {
    return [this] { ++finished; };
  }

  ToolkitStage toolkit;
  std::vector<int> steps;
  int finished = 0;
};

std::vector<int> upTo(int last) {
  std::vector<int> numbers(static_cast<size_t>(last));
  std::iota(numbers.begin(), numbers.end(), 1);
  return numbers;
}

TEST(PictureLoading, GivesTheCallerItsSteps) {
  const struct {
    int pictures;
    // The steps must come as 1, 2, 3 and so on, without gaps or repeats; for no pictures none may
    // come.
    int dialogSteps, moduleSteps;
  } cases[] = {{0, 0, 0}, {3, 15, 9}, {12, 15, 11}};
  for (const auto& c : cases) {
    Loader dialog(c.pictures);
    load_dlg_res("dlg_bag", dialog.ok(), dialog.step());
    dialog.run();
    EXPECT_EQ(dialog.steps, upTo(c.dialogSteps)) << c.pictures;
    EXPECT_EQ(dialog.finished, 1);
  }
  for (const auto& c : cases) {
    Loader module(c.pictures);
    load_module_res(80000, module.ok(), module.step());
    module.run();
    EXPECT_EQ(module.steps, upTo(c.moduleSteps)) << c.pictures;
    EXPECT_EQ(module.finished, 1);
  }
}

TEST(PictureLoading, WithoutStepsItWaitsOnlyForWhatIsNotThere) {
  Loader dialog(3);
  load_dlg_res("dlg_bag", dialog.ok());
  EXPECT_EQ(dialog.finished, 0);
  dialog.toolkit.stage.frames(2);
  EXPECT_EQ(dialog.finished, 1);
  // The pictures are there by now, so this load and the module's with the same list finish inside
  // their calls, which takes the count from 1 to 3 without a frame.
  load_dlg_res("dlg_bag", dialog.ok());
  load_module_res(80000, dialog.ok());
  EXPECT_EQ(dialog.finished, 3);
}

TEST(PictureLoading, AModuleThatDoesNotOpenLeadsBackToTheCity) {
  Loader module(3);
  int cities = 0;
  ScriptMgr::current().keep<ModulesManager>().add(MODULE_MAIN_SCENE,
                                                  [&](const ModuleRequest&) { ++cities; });
  load_module_res(80000, [] { g_gotoScene(make<Scene>()); });
  module.run();
  EXPECT_EQ(cities, 0);
  // This end callback only counts and opens no scene, unlike the one above, so the main scene must
  // be asked for once.
  load_module_res(80000, module.ok(), module.step());
  module.run();
  EXPECT_EQ(cities, 1);
}

}  // namespace
}  // namespace plorx
