/*
 * Shows floating numbers with labels borrowed from PiaoZiPool and gives them back when their
 * movement ends. A number may carry a white copy of itself, a child of the main label that fades
 * out over it. The caller adds the main label to a parent and starts show() or
 * showlifeLimitPiaoZi(), both of which end in removePiaoZi().
 */
#include "ui/text/PiaoZiBMFont.h"

#include "ui/text/MyFontTools.h"
#include "ui/text/PiaoZiPool.h"

namespace plorx {
namespace {

// The white label is taken from the pool and given back under this one name.
constexpr const char* kWhite = "bai";

}  // namespace

PiaoZiBMFont::PiaoZiBMFont(std::string_view colour, const std::string& text)
    : m_fntColor(colour), m_piaoziLable(PiaoZiPool::getInstance().getFontByName(colour)) {
  m_piaoziLable->setText(text);
}

PiaoZiBMFont::~PiaoZiBMFont() = default;

Ref<PiaoZiBMFont> PiaoZiBMFont::createAddWhite(std::string_view colour, const std::string& text) {
  Ref<PiaoZiBMFont> number = create(colour, text);
  const Ref<Label> white = PiaoZiPool::getInstance().getFontByName(kWhite);
  white->setText(text);
  number->getLable().addChild(white);
  // Must follow addChild(), since a node without a parent gets only its anchor.
  MyFontTools::setNodeToCenter(*white);
  white->runAction(action::fadeOut(0.5));
  number->m_WhitePiaoziLable = white;
  return number;
}

void PiaoZiBMFont::setText(const std::string& text) {
  m_piaoziLable->setText(text);
  if (!m_WhitePiaoziLable) return;
  m_WhitePiaoziLable->setText(text);
  // A new text changes the size of the main label, so the white one is centred again.
  MyFontTools::setNodeToCenter(*m_WhitePiaoziLable);
}

void PiaoZiBMFont::show(float scale, Vec2 end) {
  // At scale 2 the number grows to 3, shrinks back to 2 within 0.2 seconds and moves for the whole
  // second. The last step holds a reference, so the object lives until its labels are returned,
  // even if the caller keeps none.
  m_piaoziLable->runAction(action::sequence(
      {action::together(
           {action::sequence({action::scaleTo(0.1, 1.5f * scale), action::scaleTo(0.1, scale)}),
            action::moveTo(1, end)}),
       action::call([self = Ref<PiaoZiBMFont>(this)] { self->removePiaoZi(); })}));
}

void PiaoZiBMFont::showlifeLimitPiaoZi(Vec2 end) {
  m_piaoziLable->runAction(
      action::sequence({action::moveTo(1, end),
                        action::call([self = Ref<PiaoZiBMFont>(this)] { self->removePiaoZi(); })}));
}

void PiaoZiBMFont::removePiaoZi() {
  PiaoZiPool& pool = PiaoZiPool::getInstance();
  if (m_WhitePiaoziLable) {
    // The fade has taken the opacity down, and the next user of the pooled label needs it full.
    m_WhitePiaoziLable->setOpacity(255);
    m_WhitePiaoziLable->removeFromParent();
    // The member becomes null, so a later setText() does not write to a label that is back in the
    // pool.
    pool.pushPiaoZi(kWhite, std::exchange(m_WhitePiaoziLable, nullptr));
  }
  m_piaoziLable->removeFromParent();
  pool.pushPiaoZi(m_fntColor, m_piaoziLable);
}

}  // namespace plorx
