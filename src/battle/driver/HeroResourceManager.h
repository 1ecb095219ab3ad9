#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace plorx {

// Reads the figures and effect sheets of a battle, each once, and forgets the figures with it.
class HeroResourceManager {
 public:
  // False when it is known already.
  bool LoadArmatureWithName(std::string_view key);
  // With its effects and the figures that belong to it, unless it is known already.
  void LoadHeroArmatureAndEffectWithName(std::string_view key);
  void LoadHeroArmatureAndEffectWithId(int cardId);
  void purge();

 private:
  std::vector<std::string> m_keys;
};

// The sheets "<name>0" and on.
void LoadFightEffectResource(std::string_view name, int count);

}  // namespace plorx
