#pragma once

class MsgAttrList;

namespace plorx {

class QKCSVFile;

// Attribute k goes into the k-th column of a block; what the list leaves out is 0.
void writeAttributes(QKCSVFile& table, int row, int block, const MsgAttrList& attributes);

}  // namespace plorx
