#pragma once

namespace plorx {

class ScriptMgr;

// Ties the start-up chain to the event bus, now and after every reset: each of its events begins
// the next screen.
void defineStartModules(ScriptMgr& scripts);

}  // namespace plorx
