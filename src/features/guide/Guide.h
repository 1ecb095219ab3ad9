#pragma once

namespace plorx {

class QKMessage;

void addGuideRoutes(QKMessage& connection);

}  // namespace plorx
