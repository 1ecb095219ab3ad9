#pragma once

namespace plorx {

class QKMessage;

// Affinities and bonds, the name book and the change of element.
void addBondsRoutes(QKMessage& connection);
void addBonds();

}  // namespace plorx
