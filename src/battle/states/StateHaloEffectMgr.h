#pragma once

#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

namespace plorx {

class FightHero;
class FuJiaZhuangTai;
class QKArmature;

// The coloured rings that states lay under one fighter.
class StateHaloEffectMgr {
 public:
  static constexpr int kColors = 5;
  // Null for a colour that there is not.
  static Ref<QKArmature> createHalo(int color);

  explicit StateHaloEffectMgr(FightHero& owner);
  ~StateHaloEffectMgr();

  bool empty() const { return m_halos.empty(); }
  void addAHalo(const FuJiaZhuangTai& state);
  void removeAHalo(const FuJiaZhuangTai& state);
  // To a point of the map. The ring of the state that ends first lies on top.
  void update(Vec2 position, int opacity);

 private:
  struct Halo {
    Ref<const FuJiaZhuangTai> state;
    Ref<QKArmature> ring;
  };

  FightHero& m_owner;
  std::vector<Halo> m_halos;
};

}  // namespace plorx
