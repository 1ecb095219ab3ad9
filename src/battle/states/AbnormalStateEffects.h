#pragma once

namespace plorx {

class FuJiaZhuangTai;

// What an abnormal kind does to a fighter's place and looks when its state enters, and when it
// leaves. What he may do is the state's affair.
void addAbnormalStateEffect(const FuJiaZhuangTai& state);
void delAbnormalStateEffect(const FuJiaZhuangTai& state);

}  // namespace plorx
