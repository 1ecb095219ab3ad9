#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Node.h"
#include "engine/scene/Scheduler.h"

namespace plorx {

class FightObject;
class GameLayer;
class PiaoZiBMFont;
class Sprite;

// The numbers and captions over the fighters. They stand on the map, so they follow the camera.
// Over one fighter there are two at once, and the next one comes after them. Numbers of a colour
// that wait are added up, and so are equal ones of one skill; any other word is said once.
class FloatingTexts : public Owner {
 public:
  explicit FloatingTexts(GameLayer& field);
  ~FloatingTexts() override;

  void piaoZi(const FightObject& over, const std::string& text, std::string_view colour, Vec2 start,
              Vec2 end, float scale);
  void lifeLimitPiaoZi(const FightObject& over, const std::string& text, std::string_view colour,
                       Vec2 start, Vec2 end);
  // For a second; nothing when there is no such picture.
  void showCaption(const FightObject& over, std::string_view picture, Vec2 start, float rise);

 private:
  struct Word {
    std::string said, text;  // the second grows
    std::string colour;      // of a number
    Vec2 start, end;
    float scale;
    // Puts it on the map. What it gives lives as long as the word is seen.
    std::function<Weak<Counted>(Word&)> show;
    double when = 0;
    Vec2 where;  // the fighter, when it was said
    Weak<Counted> seen;
    Weak<PiaoZiBMFont> number;
  };
  struct Speaker {
    const FightObject* over;  // the battle holds every fighter to its end
    std::vector<Word> words;  // first those that are seen, then those that wait
  };
  struct Shown {
    Weak<Node> text;
    float rise;
  };

  void say(const FightObject& over, Word word);
  static bool joins(Word& earlier, const Word& word);
  static void showNext(Speaker& speaker);
  // Puts it on the map at its start, or as near to it as other texts leave room. Gives the end.
  Vec2 place(Node& text, const Word& word, float scale, int z);

  GameLayer& m_field;
  Timer m_next;
  std::vector<Shown> m_shown;
  std::vector<Speaker> m_speakers;
  std::map<std::string, std::vector<Ref<Sprite>>, std::less<>> m_spareCaptions;
};

}  // namespace plorx
