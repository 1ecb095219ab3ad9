// The two cut-scenes around the opening fight. Their pace is that of their layouts in effects/:
// each step begins with a frame event of the one before.

#include <fmt/format.h>

#include "engine/art/Art.h"
#include "engine/art/TextureCache.h"
#include "features/guide/Guide.h"
#include "ui/QKUI.h"
#include "ui/ReturnKeys.h"
#include "ui/Window.h"

namespace plorx {
namespace {

constexpr int kPages = 3;

// A terrace rises, three pages of the story are shown above it, and a finale follows.
class Cinematic : public Window {
 protected:
  // `story` begins the names of its pages and of their pictures.
  Cinematic(std::string story, const char* glow, Callback<> ended)
      : Window("1commonresource/mask"), m_story(std::move(story)), m_ended(std::move(ended)) {
    setName("Cinematic");
    for (int page = 1; page <= kPages; ++page)
      prepare(fmt::format("story_{}_{}.png", m_story, page));
    m_main = play(ui, "kaiChang_1",
                  {{"shitai_show", [this, glow](int) { showTerrace(glow); }},
                   {"wenzi_show", [this](int) { showPage(1); }},
                   {"qiu_show", [this](int) { showOrb(); }}});
  }

  virtual void showOrb() {}
  virtual void playFinale() = 0;
  // After the finale, or at once for a player who skips.
  virtual void leave() = 0;

  View play(const View& parent, std::string_view effect, QKUI::Events events = {}) const {
    const Ref<Node> node =
        QKUI::createEffectPathWithEvent(fmt::format("effects/{}", effect), {}, false, events);
    parent->addChild(node);
    return {*node, *this};
  }
  View playThen(const View& parent, std::string_view effect, View::Call then) const {
    return play(parent, effect, {{"end", [then = std::move(then)](int) { then(); }}});
  }

  // A skip may come in the frame after the finale's end.
  void finish() {
    if (!std::exchange(m_finished, true)) leave();
  }

  // So that it is there when its turn comes.
  void prepare(std::string_view picture) {
    paintAhead(*m_pictures.emplace_back(Art::get().textures().get(picture)));
  }

  View m_main;
  std::string m_story;
  Callback<> m_ended;

 private:
  void showTerrace(const char* glow) {
    play(m_main["Node_shitai"], "pt_shitai")["Node_shitaitexiao"].showEffect(glow);
    m_main["tiaoguo_btn"].bindBTN("片头跳过", [this] { finish(); });
  }

  void showPage(int page) {
    if (page > kPages) return playFinale();
    m_main["Node_wenzi"]->removeAllChildren();
    playThen(m_main["Node_wenzi"], fmt::format("{}_yeshu_{}", m_story, page),
             [this, page] { showPage(page + 1); });
  }

  GuideMark m_mark;
  std::vector<Ref<Texture>> m_pictures;
  bool m_finished = false;
};

// Before the fight: light falls on the terrace, and clouds part over the battlefield.
class KaichangLayer : public Cinematic {
 public:
  explicit KaichangLayer(Callback<> ended) : Cinematic("pt", "pt_sd", std::move(ended)) {
    // The last two are the seal at the end of the fight, which has no time for them.
    for (const char* picture : {"story_cloudbank.png", "story_trigrams.png", "story_seal.png"})
      prepare(picture);
  }

 private:
  static constexpr int kSpotlights = 3;

  void playFinale() override {
    playSpotlight(1);
    playThen(m_main["Node_burst"], "pt_fgs", [this] { finish(); });
  }

  void playSpotlight(int time) {
    const View place = m_main["Node_guangxiao"];
    place->removeAllChildren();
    playThen(place, "pt_jg", [this, time] {
      if (time < kSpotlights) playSpotlight(time + 1);
    });
  }

  void leave() override {
    m_main->removeFromParent();
    const auto parted = [this](int) { ui.after("parted", 0, [this] { closeAfter(m_ended); }); };
    play(ui, "admissionCloud", {{"begin_end", parted}});
  }
};

// After it: the player's soul hovers over the terrace, and falls to the earth.
class BichangLayer : public Cinematic {
 public:
  explicit BichangLayer(Callback<> ended) : Cinematic("pw", "pw_gh", std::move(ended)) {}

 private:
  void showOrb() override { m_main["Node_qiu"].showEffect("pw_gq"); }

  void playFinale() override {
    playThen(m_main["Node_guangxiao"], "pw_lg", [this] {
      playThen(m_main["Node_shitaitexiao"], "pw_fgs",
               [this] { playThen(m_main["Node_burst"], "pw_hp", [this] { finish(); }); });
    });
  }

  // The layer stays for the rest of its scene, and keeps the touches from the battle.
  void leave() override {
    m_ended();
    m_main->removeFromParent();
  }
};

}  // namespace

Ref<Node> createOpeningScene(Callback<> ended) { return make<KaichangLayer>(std::move(ended)); }
Ref<Node> createClosingScene(Callback<> ended) { return make<BichangLayer>(std::move(ended)); }

}  // namespace plorx
