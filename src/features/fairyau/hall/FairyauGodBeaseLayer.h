#pragma once

#include "widgets/Screen.h"

class MsgBlessData;

namespace plorx {

class Armature;

// The guild's beast: three ways to feed it, and four chests for the day's feedings of all members.
class FairyauGodBeaseLayer : public Screen {
 public:
  FairyauGodBeaseLayer();
  ~FairyauGodBeaseLayer() override;

 private:
  void msgReq();
  void showChests(const MsgBlessData& beast);
  void showFigure();
  void showCosts(const MsgBlessData& beast);
  void showMonsterInfo(const MsgBlessData& beast);
  void askToFeed(int feeding);
  void feed(int feeding);
  void tapChest(int chest);
  void afterReward();

  Ref<Armature> m_figure;
  int m_feeding = 0;  // whose button was pressed last
};

}  // namespace plorx
