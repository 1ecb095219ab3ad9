/*
 * Lists the usable cards that can wear one piece of the bag, and tells for each whether its battle
 * power there would rise, stay or fall. A tap sends the card and the piece's key to the server,
 * and the answer closes the panel. The piece is held by key and looked up again when equipment
 * news arrives, because the bag may have changed by then.
 */
#include "features/bag/EquipPanel.h"

#include "msgcard.pb.h"
#include "msgequip.pb.h"
#include "net/MsgType.h"
#include "player/CardData.h"
#include "player/CardDataManager.h"
#include "player/CardGrowth.h"
#include "player/EquipDataUnit.h"
#include "player/RoleRequest.h"
#include "records/HeroData.h"
#include "runtime/Bounded.h"
#include "ui/Tell.h"
#include "widgets/icons/HeadIcon.h"
#include "widgets/icons/ItemLooks.h"

namespace plorx {
namespace {

struct Change {
  const char *arrow, *words;
  Color color;
};
constexpr Change kRise{"img_ty_jiantous_1.png", "txt_shu_xing_shang_sheng", Color::rgb(0x8FD6A0)};
constexpr Change kSame{"img_ty_jiantou_jian.png", "txt_shu_xing_bu_bian", Color::rgb(0xA8B0C0)};
constexpr Change kFall{"img_ty_jiantoux_1.png", "txt_shu_xing_xia_jiang", Color::rgb(0xFF6A4D)};

}  // namespace

EquipPanel::EquipPanel(int key, Callback<> worn)
    : Screen("1bag/zhuangbeitihuan"), m_key(key), m_worn(std::move(worn)) {
  ui["button_close"].bindBTN("关闭", [this] { close(); });
  const EquipDataUnit* piece = ItemData::getInstance().getEquipByEquipKey(key);
  // The close button is bound before this, so the panel can still be left when the piece is
  // already gone.
  if (!piece) return;
  // Another device of his may have put it on, or taken it apart.
  onPush({msgType_Equip, ItemData::EQUIP_LOAD}, [this] {
    const EquipDataUnit* now = ItemData::getInstance().getEquipByEquipKey(m_key);
    if (!now || now->unit().is_puton() > 0) close();
  });
  for (const Ref<HeroData>& card : CardDataManager::sharedManager().usable()) {
    if (canWear(*card, piece->item_id)) addRow(*card, *piece);
  }
}

void EquipPanel::addRow(HeroData& card, const EquipDataUnit& piece) {
  const EquipDataUnit* old = wornPiece(card, piece.item_type);
  const View row = ui[old ? "lv_right" : "lv_left"].addItem(ui["node_cell"]);
  // The note that a side is empty goes with the first row added to it.
  ui[old ? "label_none_right" : "label_none_left"].setVisible(false);
  row["node_icon_place"].put(HeadIcon::createCardWithHero(&card));
  row["label_name"].setText(card.getHeroName());
  row["level_lbl"].setText(fill("Lv.%d", card.heroLevel));
  row["label_wuxing"].setText(card.wuXingDengJi);
  row["image_wuxing"].setPicture(pictureOf(ElementSprieteTable, card.wuXing));

  const int gain =
      old ? boundedDifference(piece.unit().battle_power(), old->unit().battle_power()) : 1;
  const Change& change = gain > 0 ? kRise : gain < 0 ? kFall : kSame;
  row["image_up"].setPicture(change.arrow);
  row["label_attr"].setText(txt(change.words)).setColor(change.color);
  // Keeps the card's id, which is what the request needs, and not the reference to the card.
  row.bindTouch("装备", [this, id = card.getObjectId()] { wear(id); });
}

void EquipPanel::wear(int cardId) {
  MsgReqCard message = roleRequest<MsgReqCard>(CardData::PUT_ON);
  message.set_card_id(cardId);
  message.set_equip_key(m_key);
  CardData::getInstance().sendReq(message, onAnswer([this] {
                                    tell("txt_equip_success");
                                    closeAfter(m_worn);
                                  }));
}

}  // namespace plorx
