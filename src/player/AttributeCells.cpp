/*
 * Zeroes a block, then fills in the listed attributes, so values from an earlier write cannot
 * linger.
 */
#include "player/AttributeCells.h"

#include "msgcomm.pb.h"
#include "tables/columns/Stores.h"
#include "tables/QKCSVFile.h"

namespace plorx {

void writeAttributes(QKCSVFile& table, int row, int block, const MsgAttrList& attributes) {
  for (int i = 0; i < kAttributeColumns; ++i) table.setData(row, block + i, int64_t{0});
  for (const MsgAttrUnit& attribute : attributes.key_value()) {
    const int key = attribute.attr_key();
    // Key 3 goes to block + 2; a key out of range would land outside the block.
    if (key < 1 || key > kAttributeColumns) continue;
    table.setData(row, block + key - 1, int64_t{attribute.attr_value()});
  }
}

}  // namespace plorx
