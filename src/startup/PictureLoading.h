#pragma once

#include <functional>
#include <string>

namespace plorx {

// Loads the pictures of one dialog, or of a whole module behind a loading scene, before it is
// built. Meanwhile `step` is called with 1, 2, 3 ..., one number a frame at the latest, so that the
// caller can build its parts bit by bit: up to 15 for a dialog, up to 9 for a module, or one less
// than there are pictures when those are more. Nothing to load: `ok` at once, without steps.
using LoadingStep = std::function<void(int number)>;

void load_dlg_res(const std::string& dialog, std::function<void()> ok, LoadingStep step = {});
void load_module_res(int module_id, std::function<void()> ok, LoadingStep step = {});

// Has the module's backgrounds painted while the player is on his way there. Nothing waits for
// them.
void paintBackgrounds(int module_id);
void paintBackground(const std::string& picture);

}  // namespace plorx
