/*
 * Lays captioned nodes out in rows on a scene and writes each filled scene to a numbered PNG. The
 * constructor opens the first sheet, and add() moves a pen across it, saving and starting afresh
 * when the height runs out. The caller has to finish with save(), since nothing else writes the
 * last sheet.
 */
#include "gallery/Sheets.h"

#include <cstdio>

#include "engine/art/Art.h"
#include "engine/nodes/Label.h"
#include "engine/scene/Director.h"
#include "gallery/Screens.h"
#include "platform/SdlImages.h"

namespace plorx::gallery {

Sheets::Sheets(Director& director, std::string folder, std::string name)
    : m_director(director), m_folder(std::move(folder)), m_name(std::move(name)) {
  begin();
}

void Sheets::add(const Ref<Node>& node, const std::string& caption) {
  const Size size = node->contentSize();
  TextStyle small = Art::get().theme().text();
  small.size = 12;
  small.strokeWidth = 1.5;
  small.stroke = Color::rgb(0x101018);
  const auto label = make<Label>(caption, small);
  const float width = std::max(size.width, label->contentSize().width);
  if (m_pen.x + width > kWorldSize.width - 10) {
    m_pen = {10, m_pen.y - m_rowHeight - 24};
    m_rowHeight = 0;
  }
  // y grows upward: the pen marks the top of the row, nodes hang below it, and the 16 units kept
  // free at the bottom take the caption.
  if (m_pen.y - size.height < 16) {
    save();
    begin();
  }
  node->setAnchor({0, 0});
  node->setPosition(m_pen.x, m_pen.y - size.height);
  m_scene->addChild(node);
  label->setAnchor({0, 1});
  label->setPosition(m_pen.x, m_pen.y - size.height - 2);
  m_scene->addChild(label);
  m_pen.x += width + 14;
  m_rowHeight = std::max(m_rowHeight, size.height);
}

void Sheets::save() {
  const std::string path = m_folder + "/" + m_name + std::to_string(++m_count) + ".png";
  SdlImages::savePng(m_director.screenshot(), path);
  std::printf("%s\n", path.c_str());
}

void Sheets::begin() {
  m_scene = make<Scene>();
  m_director.replaceScene(m_scene);
  m_pen = {10, kWorldSize.height - 10};
  m_rowHeight = 0;
  m_scene->addChild(background());
}

Ref<Sprite> fitted(const std::string& picture, float side) {
  Ref<Sprite> sprite = Sprite::create(picture);
  if (!sprite) return nullptr;
  const Size size = sprite->contentSize();
  // The factor stops at 1, so small pictures aren't enlarged: for a side of 48, 96 by 64 becomes
  // 48 by 32, while 30 by 20 stays.
  const float fit = std::min(1.f, side / std::max(size.width, size.height));
  sprite->setContentSize({size.width * fit, size.height * fit});
  return sprite;
}

}  // namespace plorx::gallery
