/*
 * Looks over the screen as it is drawn at this moment and returns a line of text for each visible
 * fault. The drawn items are first gathered in paint order and cut down to what lies above the
 * last covering thing; that list then serves both for the texts to be judged and for the panels
 * and pictures around them. Controls are judged separately, from what can be sighted in the scene.
 * All the work happens while the inspection is constructed, and its findings are then handed out.
 */
#include "drive/Checks.h"

#include <fmt/format.h>

#include <algorithm>

#include "drive/Sight.h"
#include "engine/art/Art.h"
#include "engine/art/Theme.h"
#include "engine/controls/ScrollView.h"
#include "engine/controls/Text.h"
#include "engine/draw/Canvas.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Sprite.h"
#include "engine/nodes/Veil.h"
#include "engine/scene/Director.h"
#include "ui/text/RichLabel.h"

namespace plorx::drive {
namespace {

constexpr float kSmallestFont = 14;
constexpr float kSlack = 3;  // points that nobody notices
constexpr int kFaint = 40;   // an opacity

// Both sides must exceed the slack, so a long overlap only 2 points high counts as nothing.
bool isLargerThanSlack(const Rect& box) { return box.width > kSlack && box.height > kSlack; }

bool leavesSideways(const Rect& box, const Rect& room) {
  return box.x < room.x - kSlack || box.maxX() > room.maxX() + kSlack;
}
bool leavesUpright(const Rect& box, const Rect& room) {
  return box.y < room.y - kSlack || box.maxY() > room.maxY() + kSlack;
}
bool leaves(const Rect& box, const Rect& room) {
  return leavesSideways(box, room) || leavesUpright(box, room);
}

// Finds a percent sign followed by digits or dots, if any, and then d, s or f: "%d" and "%1.2f"
// match, while "50%" and "5% off" do not.
bool hasPlaceholder(std::string_view text) {
  for (size_t at = text.find('%'); at != text.npos; at = text.find('%', at + 1)) {
    const size_t kind = text.find_first_not_of("0123456789.", at + 1);
    if (kind != text.npos && std::string_view("dsf").find(text[kind]) != text.npos) return true;
  }
  return false;
}

// One thing that is drawn.
struct Drawn {
  // Borrowed from the scene, which must stay unchanged while the list is in use.
  const Node* node;
  std::string text;  // none: a picture
  Rect box;          // of a text: its letters alone
  Rect seen;         // what no list cuts off
  bool clipped;
};

// Without the room that a line keeps above and below its letters.
Rect lettersOf(const Node& node) {
  // In the node's own coordinates; the caller moves it into the world. For a text, the measured
  // letters are placed by its alignment: 80 wide in a node of 200, aligned at 0.5, they start at
  // 60. With a line height of 30 and a size of 24, 3 points are then taken off above and below.
  Rect box{0, 0, node.contentSize().width, node.contentSize().height};
  const TextStyle* style = nullptr;
  if (const auto* text = dynamic_cast<const Text*>(&node)) {
    const Size letters = text->measured().size();
    box = {(box.width - letters.width) * text->align().x,
           (box.height - letters.height) * text->align().y, letters.width, letters.height};
    style = &text->measured().style();
  } else if (const auto* label = dynamic_cast<const Label*>(&node)) {
    style = &label->style();
  }
  const float room = style ? style->lineHeight() - style->size : 0;
  return {box.x, box.y + room / 2, box.width, box.height - room};
}

// From the last thing that hides or darkens the whole screen.
std::vector<Drawn> topLayer(const Director& director) {
  std::vector<DrawItem> items;
  for (const Ref<Node>& root : director.roots()) root->collect(items, {}, Node::Wanted::Pictures);
  // The sort must be stable, because items of equal depth keep the order in which they were
  // collected, and the checks read a higher index as drawn later.
  std::ranges::stable_sort(items, {}, &DrawItem::globalZ);
  std::vector<Drawn> layer;
  for (const DrawItem& item : items) {
    // Comes before the test for veils, so a veil that is still nearly transparent does not yet
    // drop what is beneath it.
    if (item.color.a < kFaint) continue;
    const Rect box = item.toWorld.apply(lettersOf(*item.node));
    const Rect seen = item.clip ? box.intersection(*item.clip) : box;
    // The covering item is not kept either. The clipped box decides, so a huge picture inside a
    // small list covers nothing.
    if (dynamic_cast<const Veil*>(item.node) || coversWindow(seen)) {
      layer.clear();
    } else if (isLargerThanSlack(seen)) {
      layer.push_back({item.node, item.node->shownText(), box, seen, item.clip.has_value()});
    }
  }
  return layer;
}

// The search begins at the parent, so a node's own clipping does not count; null means that
// nothing above it clips.
const Node* clipperOf(const Node& node) {
  const Node* above = node.parent();
  while (above && !above->clipping()) above = above->parent();
  return above;
}

// Null when the node is neither a widget nor a sprite, or has no picture.
const SpriteFrame* frameOf(const Node& node) {
  if (const auto* widget = dynamic_cast<const Widget*>(&node)) return widget->picture().get();
  const auto* sprite = dynamic_cast<const Sprite*>(&node);
  return sprite ? sprite->frame().get() : nullptr;
}

// Looks no higher than the direct parent; an action on a grandparent goes unnoticed.
bool moves(const Node& node) {
  return node.runningActions() > 0 || (node.parent() && node.parent()->runningActions() > 0);
}

class Inspection {
 public:
  Inspection(const Director& director, const Excuses& excuses)
      : m_excuses(excuses), m_layer(topLayer(director)) {
    for (size_t i = 0; i < m_layer.size(); ++i) {
      // An excused item is not judged itself, but it stays in the list and can still be the panel
      // of a text or hide another.
      if (isExcused(*m_layer[i].node)) continue;
      checkPicture(*m_layer[i].node);
      if (m_layer[i].text.empty()) continue;
      checkWords(m_layer[i]);
      // The words are judged even while a text moves, but its position only once it rests.
      if (!standsStill(m_layer[i])) continue;
      checkRoom(i);
      checkOverlap(i);
    }
    for (const Sighting& seen : lookAt(director)) checkControl(seen);
  }

  std::vector<std::string> found;

 private:
  // Climbs to the root, so excusing a panel excuses everything inside it.
  bool isExcused(const Node& node) const {
    const auto names = [&](const std::string& place) { return isAt(node, place); };
    return std::ranges::any_of(m_excuses.places, names) ||
           (node.parent() && isExcused(*node.parent()));
  }

  // Numbers from a bitmap font fly about, and what is typed runs through its field.
  static bool standsStill(const Drawn& text) {
    return !moves(*text.node) &&
           (dynamic_cast<const Text*>(text.node) || dynamic_cast<const Label*>(text.node));
  }

  static std::string quote(const Drawn& text) {
    return fmt::format("{} \"{}\"", describe(*text.node),
                       text.text.substr(0, text.text.find('\n')));
  }

  void complain(const Drawn& text, const std::string& what) {
    const std::string line = quote(text) + " " + what;
    // Equal lines are reported once, for instance for rows of a list that show the same fault.
    if (std::ranges::count(found, line) == 0) found.push_back(line);
  }

  // The theme's last rule only keeps a name's place, unless the name has letters of its own.
  void checkPicture(const Node& node) {
    const SpriteFrame* frame = frameOf(node);
    if (!frame) return;
    const Theme& theme = Art::get().theme();
    const std::string& name = frame->texture->name();
    const PictureRule* rule = theme.pictureRule(name);
    if (rule != &theme.pictures().back() || !theme.labelOf(*rule, name).empty()) return;
    const std::string line = fmt::format("{} shows {}, which nothing draws", describe(node), name);
    if (std::ranges::count(found, line) == 0) found.push_back(line);
  }

  void checkWords(const Drawn& drawn) {
    // Taken whole from the parent, since a placeholder or a name may be spread over several of its
    // pieces.
    const auto* rich = dynamic_cast<const RichLabel*>(drawn.node->parent());
    std::string words = rich ? rich->plainText() : drawn.text;
    for (const std::string& typed : m_excuses.typed) {
      // What was typed may itself hold something like "%d", which is no fault of the screen.
      // Skipping the rest also skips empty strings, which would be found again and again without
      // end in the loop below.
      if (!hasPlaceholder(typed)) continue;
      for (size_t at; (at = words.find(typed)) != words.npos;) words.erase(at, typed.size());
    }
    if (words.find("txt_") != words.npos) complain(drawn, "shows a text's name");
    if (hasPlaceholder(words)) complain(drawn, "shows a placeholder");

    const auto* text = dynamic_cast<const Text*>(drawn.node);
    const float size = text ? text->measured().style().size : kSmallestFont;
    // Only shrinking is a fault: a text that asked for 12 and shows 12 passes, one that asked for
    // 20 and shows 13 does not. Anything but a Text takes the limit itself and passes.
    if (size < kSmallestFont && size < text->style().size) {
      complain(drawn, fmt::format("was shrunk to {}", size));
    }
  }

  void checkRoom(size_t index) {
    const Drawn& text = m_layer[index];
    if (!text.clipped && leaves(text.box, kWindow)) return complain(text, "leaves the screen");
    if (const auto* list = dynamic_cast<const ScrollView*>(clipperOf(*text.node))) {
      const Rect room = list->worldBox();
      using enum ScrollView::Direction;
      // Only the direction that the list does not scroll in matters, as scrolling cannot bring
      // those letters into view. The full box is compared, since the seen one is already cut to
      // fit.
      if ((list->direction() == Vertical && leavesSideways(text.box, room)) ||
          (list->direction() == Horizontal && leavesUpright(text.box, room))) {
        return complain(text, "is cut off by " + describe(*list));
      }
    }
    // Its panel: the last skin below its middle that is high enough to be meant as one.
    for (size_t i = index; i-- > 0;) {
      const Drawn& below = m_layer[i];
      // Walking down from the text, this passes over other texts and whatever does not lie under
      // its middle. The skin must be at least 20 points high, twice the slack plus the smallest
      // font; only the first one that fits is judged.
      if (!below.text.empty() || !below.seen.contains(text.seen.center())) continue;
      const auto* panel = dynamic_cast<const Widget*>(below.node);
      if (!panel || !panel->skin() || below.box.height < 2 * kSlack + kSmallestFont) continue;
      if (leaves(text.seen, below.box)) complain(text, "leaves " + describe(*panel));
      return;
    }
  }

  void checkOverlap(size_t index) {
    const Drawn& text = m_layer[index];
    // Only texts drawn earlier are compared, so each pair is looked at once and the upper text
    // gets the complaint.
    for (size_t i = 0; i < index; ++i) {
      const Drawn& other = m_layer[i];
      // The same words on the same spot are a second look of one text: lit up, or with a shadow.
      if (other.text.empty() || (other.text == text.text && !leaves(text.box, other.box))) continue;
      const Rect shared = text.seen.intersection(other.seen);
      if (!isLargerThanSlack(shared) || !standsStill(other) || isExcused(*other.node)) continue;
      // A picture drawn after the lower text and before the upper one, over the middle of their
      // shared area, separates them. The pointers walk the layer's own elements, so both must
      // refer into it and not to copies.
      const bool hidden = std::any_of(&other + 1, &text, [&](const Drawn& between) {
        return between.text.empty() && between.seen.contains(shared.center());
      });
      if (!hidden) complain(text, "overlaps " + quote(other));
    }
  }

  void checkControl(const Sighting& seen) {
    const auto* control = dynamic_cast<const Widget*>(seen.node.get());
    if (!control || control->touches() == Widget::Touches::Off) return;
    const Rect box = control->worldBox();
    // The centre decides, so a control that is partly outside passes while its middle is on the
    // screen. One that covers the whole window is passed over too.
    if (!isLargerThanSlack(box) || kWindow.contains(box.center()) || coversWindow(box)) return;
    // Inside something that clips, a control may lie outside until it is scrolled to, and a moving
    // one may still be on its way in.
    if (clipperOf(*control) || moves(*control) || isExcused(*control)) return;
    found.push_back(describe(*control) + " is off the screen");
  }

  const Excuses& m_excuses;
  std::vector<Drawn> m_layer;
};

}  // namespace

std::vector<std::string> findBlemishes(const Director& director, const Excuses& excuses) {
  // The inspection holds a reference to the excuses, so it must not outlive this call; only the
  // lines leave it.
  return Inspection(director, excuses).found;
}

}  // namespace plorx::drive
