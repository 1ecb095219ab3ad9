#pragma once

#include <functional>
#include <string>

namespace plorx {

// Loads the pictures of one dialog, or of a whole module behind a loading scene, before it is
// built. When all of them are there already, `ok` is called at once.
//
// A caller that builds its parts bit by bit gives `step`. It is called with 1, 2, 3 ..., one number
// a frame at the latest: up to 15 for a dialog, up to 9 for a module, or one less than there are
// pictures when those are more. Only an empty list has no steps.
using LoadingStep = std::function<void(int number)>;
void load_dlg_res(const std::string& dialog, std::function<void()> ok, LoadingStep step = {});
void load_module_res(int module_id, std::function<void()> ok, LoadingStep step = {});

// These have pictures painted while the player is on his way to them, so that no loader is seen.
void paintBackgrounds(int module_id);
void paintDialog(const std::string& dialog);
void paintBackground(const std::string& picture);

}  // namespace plorx
