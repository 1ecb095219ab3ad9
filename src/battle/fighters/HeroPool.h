#pragma once

#include <map>
#include <vector>

class MsgCardUnit;

namespace plorx {

class FightHero;

// The enemies of all waves, made while the battle loads. It compares nothing but ids: of several
// with one id the last made is taken first.
class HeroPool {
 public:
  void insertHero(const MsgCardUnit& card);
  // Null when none is left.
  FightHero* getHeroByCardId(int cardId);

 private:
  std::map<int, std::vector<FightHero*>> m_heroes;
};

}  // namespace plorx
