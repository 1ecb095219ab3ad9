#pragma once

// What announces a great skill. Both only draw along with the battle, which times them.

#include "ui/View.h"

namespace plorx {

class SkillData;
struct GroupSkillConstData;

// A flash, then the caster's portrait and the skill's name letter by letter. The caller takes it
// away.
View showCloseUp(const View& parent, const SkillData& skill);

// The two who cast a combined skill, and its name.
void showPrelude(const View& parent, const GroupSkillConstData& skill, double seconds);

}  // namespace plorx
