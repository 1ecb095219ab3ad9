#pragma once

namespace plorx {

class Node;

// A handler that holds a Ref of its own screen would keep it for ever. So a screen that is done
// with, and is still there in the next frame, loses every handler in it.
void releaseNextFrame(Node& screen);
// For a page that has left the running scene and may come back to it.
void releaseWithScene(Node& page);

// The timers and frame events that views keep with this node.
void dropViewHandlers(Node& node);

}  // namespace plorx
