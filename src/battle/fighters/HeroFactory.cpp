/*
 * Makes fighters from cards, choosing the class by the card's figure, and hands out ones made
 * beforehand where the pool has them. New fighters pass through createFightHeroWithHero, which
 * gives them to the battle to keep; the pool and summon rely on that, since they deal in bare
 * pointers. A summon looks up the summoner's card, gets a fighter for it and places it in the
 * fight.
 */
#include "battle/fighters/HeroFactory.h"

#include <fmt/format.h>

#include "battle/driver/FightLogicManager.h"
#include "battle/fighters/special/HeroHuaShen.h"
#include "battle/fighters/special/SkillHeroes.h"
#include "battle/fighters/special/StageHeroes.h"
#include "msgcomm.pb.h"
#include "runtime/Log.h"

namespace plorx {

namespace {

// Gives the different classes one function signature, so that they fit in the table below.
template <class Hero>
Ref<FightHero> build(Ref<HeroData> card, Camp camp) {
  return make<Hero>(std::move(card), camp);
}

constexpr std::pair<std::string_view, Ref<FightHero> (*)(Ref<HeroData>, Camp)> kByFigure[] = {
    {"kp3_", build<HeroYangJian>},       {"kp9_", build<HeroNvWa>},
    {"kp23_", build<HeroTuXingSun>},     {"kp25_", build<HeroLaoZi>},
    {"kp26_", build<HeroLuYa>},          {"kp29_", build<HeroQingXu>},
    {"kp31_", build<HeroLongXuHu>},      {"kp32_", build<HeroJuLiuSun>},
    {"kp38_", build<HeroMoLiShou>},      {"kp43_", build<HeroWuJi>},
    {"kp51_", build<HeroGuideXingTian>}, {"kp129_", build<HeroCaiYunSummon>},
    {"kp141_", build<HeroBox>},          {"kp142_", build<HeroBox>},
    {"kp143_", build<HeroBox>},          {"cq_", build<HeroWall>},
};

// Both flags are written each time, so AsCard clears whatever a pooled fighter was marked with.
void mark(FightHero& hero, Joins joins) {
  hero.isZhaoHuan = joins == Joins::AsSummon;
  hero.isFenShen = joins == Joins::AsAvatar;
}

}  // namespace

Ref<FightHero> HeroFactory::createHero(int cardId, Camp camp) {
  return createFightHeroWithHero(HeroData::create(cardId), camp);
}

Ref<FightHero> HeroFactory::createHeroWithCard(const MsgCardUnit& card, Camp camp, Joins joins) {
  Ref<FightHero> pooled = FightLogicManager::getInstance().heroPool.getHeroByCardId(card.id());
  logFile(fmt::format("HeroPool card.id={} {}", card.id(), pooled ? "success" : "Failure"));
  if (!pooled) return createFightHeroWithHero(HeroData::createWithCard(card), camp, joins);
  // The pool makes its fighters as enemies, so the side asked for has to be set here.
  pooled->setObjectCamp(camp);
  mark(*pooled, joins);
  return pooled;
}

Ref<FightHero> HeroFactory::createFightHeroWithHero(Ref<HeroData> card, Camp camp, Joins joins) {
  if (!card) return nullptr;
  auto maker = build<FightHero>;
  // Figures must match exactly; one that is not listed stays a plain FightHero. The card is moved
  // away only after this search has read its name.
  for (const auto& [figure, special] : kByFigure) {
    if (figure == card->m_armatureName) maker = special;
  }
  const Ref<FightHero> hero = maker(std::move(card), camp);
  mark(FightLogicManager::getInstance().keep(hero), joins);
  return hero;
}

void HeroPool::insertHero(const MsgCardUnit& card) {
  if (Ref<FightHero> hero =
          HeroFactory::createFightHeroWithHero(HeroData::createWithCard(card), CAMP_ENEMY)) {
    m_heroes[hero->getObjectId()].push_back(hero.get());
  }
}

FightHero* HeroPool::getHeroByCardId(int cardId) {
  const auto stack = m_heroes.find(cardId);
  if (stack == m_heroes.end() || stack->second.empty()) return nullptr;
  FightHero* const hero = stack->second.back();
  // Taken off the stack, so no entry is handed out twice.
  stack->second.pop_back();
  return hero;
}

const MsgCardUnit* summonCard(int cardId, const FightObject& summoner) {
  const LevelData& level = FightLogicManager::getInstance().currentLevel;
  for (const MsgCardUnit& card :
       summoner.isMyFriendCamp() ? level.mine_card_list : level.enemy_card_list) {
    // Both ids must match, as two summoners may each have a card with the same id. The pointer
    // leads into the level's own list and holds only while that list is unchanged.
    if (card.id() == cardId && card.summoner_id() == summoner.getObjectId()) return &card;
  }
  return nullptr;
}

FightHero* summon(int cardId, const FightObject& summoner, Vec2 place) {
  const MsgCardUnit* card = summonCard(cardId, summoner);
  if (!card) return nullptr;
  const Camp camp = summoner.getObjectCamp();
  const Ref<FightHero> hero = HeroFactory::createHeroWithCard(*card, camp, Joins::AsSummon);
  if (hero) FightLogicManager::getInstance().getTeamManager().addKaPaiInFight(place, *hero, camp);
  return hero.get();
}

}  // namespace plorx
