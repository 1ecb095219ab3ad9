#pragma once

namespace plorx {

class FightObject;
class FuJiaZhuangTai;
class Node;
class Skill;
struct jiNengEffectInfo;

// Plays the effects of the tables, singly or by their lists, and takes them away again. An id of 0
// or less and a list that the table lacks do nothing.
class SkillAnimHelper {
 public:
  // Where the row says: on the target, on the attacker or on the map. Each of the three pointers
  // may be null. `count` targets have been shown in this hit before.
  static void addSkillAnimWithEffectId(int effectId, Skill* skill, FightObject* attacker,
                                       FightObject* target, int count = 0);
  static void addSkillAnimWithEffectSeqId(int listId, Skill* skill, FightObject* attacker,
                                          FightObject* target);

  // On this fighter, whatever the row says. A countdown shows the state's time.
  static void addSkillAnimInHeroWithEffectId(int effectId, FightObject* fighter, bool flip = false,
                                             FuJiaZhuangTai* state = nullptr);
  static void addSkillAnimInHeroWithEffectSeqId(int listId, FightObject* fighter, bool flip = false,
                                                FuJiaZhuangTai* state = nullptr);
  // Below a shield, which is a child of its fighter.
  static void addSkillAnimInShieldWithEffectSeqId(int listId, Node* shield, bool flip = false);

  // From a fighter or a shield.
  static void delShouJiEffectById(int effectId, Node* node);
  static void delShouJiEffectBySeqId(int listId, Node* node);
  // From where addSkillAnimWithEffectSeqId has put them.
  static void delShouJiEffectBySeqId(int listId, FightObject* attacker, FightObject* target);
};

}  // namespace plorx
