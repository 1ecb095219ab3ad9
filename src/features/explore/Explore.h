#pragma once

namespace plorx {

class QKMessage;

void addExploreRoutes(QKMessage& connection);

}  // namespace plorx
