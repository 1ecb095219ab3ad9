/*
 * Shows a ring under a fighter for each of his states that has a halo. A ring is taken from the
 * stage's pool when the state comes and given back when it goes, and in between `update` moves it
 * along with the fighter. The list is kept in the order of drawing.
 */
#include "battle/states/StateHaloEffectMgr.h"

#include <algorithm>

#include "battle/driver/FightLogicManager.h"
#include "battle/fighters/FightHero.h"
#include "battle/fighters/QKArmature.h"
#include "battle/scene/GameLayer.h"
#include "battle/skills/SkillStage.h"
#include "battle/states/FuJiaZhuangTai.h"

namespace plorx {
namespace {

constexpr Vec2 kOutOfSight{-1000, -1000};

// Sizes count from 1: type 3 gives 0.7, while 0 or 7 falls outside the table and gives 1.
float scaleFor(int sizeType) {
  constexpr float kScales[] = {0.4f, 0.55f, 0.7f, 0.85f, 1, 1.5f};
  return sizeType >= 1 && sizeType <= std::ssize(kScales) ? kScales[sizeType - 1] : 1;
}

}  // namespace

Ref<QKArmature> StateHaloEffectMgr::createHalo(int color) {
  constexpr std::string_view kFigures[kColors] = {"buff_green_", "buff_blue_", "buff_orange_",
                                                  "buff_purple_", "buff_red_"};
  if (color < 1 || color > kColors) return nullptr;
  return make<QKArmature>(kFigures[color - 1]);
}

StateHaloEffectMgr::StateHaloEffectMgr(FightHero& owner) : m_owner(owner) {}

StateHaloEffectMgr::~StateHaloEffectMgr() = default;

void StateHaloEffectMgr::addAHalo(const FuJiaZhuangTai& state) {
  const int color = state.row().m_haloType;
  const Ref<QKArmature> ring =
      SkillStage::get().halos.takeOr(color, [&] { return createHalo(color); });
  if (!ring) return;
  ring->renew();
  // A new ring stays off the map until the next `update` gives it a place.
  ring->setPosition(kOutOfSight);
  ring->setOpacity(255);
  ring->setScale(scaleFor(m_owner.getHeroData().m_size_type_));
  ring->setAnimationForce("attack", Armature::Loop::Forever);
  FightLogicManager::getInstance().gameLayer().addChildonBackground(ring);

  m_halos.push_back({&state, ring});
  // Longest time first, so that `update`, raising the rings in turn, ends with the one that runs
  // out soonest on top.
  std::ranges::stable_sort(m_halos, std::greater(),
                           [](const Halo& halo) { return halo.state->getStatusTime(); });
}

void StateHaloEffectMgr::removeAHalo(const FuJiaZhuangTai& state) {
  const auto found =
      std::ranges::find_if(m_halos, [&](const Halo& halo) { return halo.state == &state; });
  // A state whose colour gave no ring has no entry here.
  if (found == m_halos.end()) return;
  found->ring->removeFromParent();
  // Back under the colour `addAHalo` asks by, and detached first, so that its next user can give
  // it a parent.
  SkillStage::get().halos.put(state.row().m_haloType, found->ring);
  m_halos.erase(found);
}

void StateHaloEffectMgr::update(Vec2 position, int opacity) {
  for (const Halo& halo : m_halos) {
    halo.ring->setPosition(position);
    halo.ring->setOpacity(opacity);
    // A change of depth puts it in front of its equals.
    halo.ring->setLocalZ(1);
    halo.ring->setLocalZ(0);
  }
}

}  // namespace plorx
