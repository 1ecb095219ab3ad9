/*
 * Declares the two functions that hook the lottery into the program.
 */
#pragma once

namespace plorx {

class QKMessage;

void addLotteryRoutes(QKMessage& connection);
void addLottery();

}  // namespace plorx
