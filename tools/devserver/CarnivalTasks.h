#pragma once

namespace plorx {

class Row;

namespace devserver {

class Visit;

inline constexpr int kHalfPrice = 32;  // a type that is no task, but an offer

int carnivalProgress(Visit& visit, const Row& task);
bool isCarnivalTaskDone(Visit& visit, const Row& task);

}  // namespace devserver
}  // namespace plorx
