#pragma once

#include <string>
#include <string_view>

#include "engine/scene/Node.h"
#include "ui/View.h"

namespace plorx {

class HeroData;
class Panel;

// The head of a card or monster in a frame that tells its stage, or the emblem of a guild. It
// handles no touches itself.
class HeadIcon : public Node {
 public:
  // Heads without a card.
  enum : int { UnKnow = -2, LOCKED = -1, EMPTY = 0 };

  // Whose heads the ids are, beside those of cards.
  enum Module { CARD_ICON = -1, FAIRYAU_ICON = 0 };

  HeadIcon();
  // Frames count from 1, one for four stages. An unknown one leaves the frame as it is.
  static Ref<HeadIcon> createCardWithId(int headId, int frameIndex = 1, bool isCard = true,
                                        bool isActive = true);
  // An empty head for null.
  static Ref<HeadIcon> createCardWithHero(HeroData* hero);
  // The emblem of a guild alone.
  static Ref<HeadIcon> createFairyauHead(int headId);
  // The same in the frame of a card, and so for every id that it is given later.
  static Ref<HeadIcon> createIconWithModel(int iconId, Module module);
  static int frameOfStage(int stage);

  void setHeadID(int headId, int frameIndex = 1, bool isCard = true, bool isActive = true);
  int getHeadID() const { return m_head_id; }
  bool getISCard() const { return m_isCard; }
  void setHeroData(HeroData* hero);
  HeroData* getHeroData() const { return m_hero_data.get(); }
  // The frame alone, for stages 1 to 16; others leave it.
  void setXianjieLvl(int stage);
  void setFairyauIcon(int headId);
  void setIconSprite(std::string_view picture);

  void setLvl(const std::string& text);
  void setWuxing(std::string_view picture);
  void setWuxingLv(const std::string& text);
  void setGray();      // the picture
  void setIconGray();  // and its frame
  void setNormal();    // the picture
  // Grey, with a tick.
  void setSelect(bool selected);
  bool isSelected() const { return m_is_selected; }
  void setRootScele(float scale);
  Panel& getRoot() const { return *m_root; }

 private:
  const View ui{*this};

  void updateSize();

  std::string pictureOfHead(int headId) const;

  Ref<Panel> m_root;
  Module m_module = CARD_ICON;
  Ref<HeroData> m_hero_data;
  int m_head_id = EMPTY;
  bool m_isCard = true, m_is_selected = false;
};

}  // namespace plorx
