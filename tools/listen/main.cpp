// plorx-listen [FOLDER]: tells what an ear would. It lays out all sounds of the client as pictures,
// and plays them into one long recording.
#include <fmt/format.h>

#include <filesystem>
#include <fstream>

#include "engine/art/Art.h"
#include "engine/base/Guard.h"
#include "engine/base/Usage.h"
#include "engine/draw/SoftRenderer.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Sprite.h"
#include "engine/scene/Director.h"
#include "gallery/Sheets.h"
#include "listen/Ear.h"
#include "listen/Pictures.h"
#include "platform/Drawing.h"
#include "platform/Files.h"
#include "platform/Folders.h"
#include "platform/Platform.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"
#include "tune/Loudness.h"
#include "tune/SoundFile.h"

namespace plorx::listen {
namespace {

namespace fs = std::filesystem;
using tune::Sound;

// Both the size of the pictures in points and the scale of the renderer come from this number, so
// that one pixel of a picture stays one pixel on the sheet.
constexpr int kPixelsAPoint = 2;

Ref<Node> shown(Bitmap picture) {
  const Size size{static_cast<float>(picture.width) / kPixelsAPoint,
                  static_cast<float>(picture.height) / kPixelsAPoint};
  const Ref<Sprite> sprite = make<Sprite>();
  sprite->setFrame(make<SpriteFrame>(make<Texture>("sound", std::move(picture), size)));
  sprite->setAnchor({0, 0});
  return sprite;
}

// One above the other, the first on top.
Ref<Node> stacked(const std::vector<Ref<Node>>& nodes) {
  const Ref<Node> stack = make<Node>();
  Size size;
  // Heights grow upwards from 0, so the last node is placed first, at the bottom. Size is the
  // running total: its height, with a gap of 2 after each node, is where the next one goes.
  for (auto node = nodes.rbegin(); node != nodes.rend(); ++node) {
    (*node)->setPosition(0, size.height);
    stack->addChild(*node);
    size = {std::max(size.width, (*node)->contentSize().width),
            size.height + (*node)->contentSize().height + 2};
  }
  stack->setContentSize(size);
  return stack;
}

// A bar as long as the sound is loud, from -40 LUFS on.
Ref<Node> loudnessBar(double loudness) {
  constexpr double kSoftest = -40, kPixels = 6;
  // A sound of -20 LUFS gets 120 pixels. One at -40 or softer still gets a single pixel, since a
  // bitmap needs some width.
  const int length = std::max(1, static_cast<int>((loudness - kSoftest) * kPixels));
  return shown(Bitmap(length, 8, Color::rgb(0xf0a030)));
}

std::vector<fs::path> filesIn(const std::string& folder) {
  std::vector<fs::path> files;
  for (const auto& file : fs::directory_iterator(programFolder() + "audio/" + folder)) {
    files.push_back(file.path());
  }
  // The directory comes in no fixed order. Whole file names would not do as a key, because a
  // hyphen sorts before the dot of the extension.
  std::ranges::sort(files, {}, &fs::path::stem);  // x before x-2
  return files;
}

// Takes one sound after the other through the same steps: decode it, draw it, print its figures
// and append it to m_recording. The recording is therefore complete only when both hear methods
// have run.
class Listener {
 public:
  Listener(Director& director, std::string folder)
      : m_director(director), m_folder(std::move(folder)) {}

  void hearEffects() {
    constexpr int kPixelsASecond = 300;
    gallery::Sheets sheets(m_director, m_folder, "effects-");
    for (const char* folder : {"sys", "effect"}) {
      for (const fs::path& file : filesIn(folder)) {
        const Sound sound = decoded(file);
        const double length = static_cast<double>(sound.length()) / tune::kRate;
        // A very short sound still gets 60 pixels, and the stretch is derived from the width
        // instead of the length, so the scale stays at 300 pixels a second. A sound of 0.1 s is
        // shown as 0.2 s, the second half empty.
        const int width = std::max(60, static_cast<int>(length * kPixelsASecond));
        const Stretch whole{0, static_cast<double>(width) / kPixelsASecond};
        const double loudness = tune::loudestOf(sound);
        sheets.add(stacked({shown(wave(sound, whole, width, 50)),
                            shown(spectrum(sound, whole, width, 150)), loudnessBar(loudness)}),
                   fmt::format("{} {:.0f}", file.stem().string(), loudness));
        tell(file, sound);
        record(sound, 0.5);
      }
    }
    sheets.save();
  }

  void hearMusic() {
    constexpr int kWidth = 2200;
    constexpr double kRow = 60;  // seconds
    for (const fs::path& file : filesIn("background")) {
      const Sound sound = decoded(file);
      const tune::Score score = scoreOf(file);
      gallery::Sheets sheets(m_director, m_folder, file.stem().string() + "-");
      const double length = static_cast<double>(sound.length()) / tune::kRate;
      // A piece of 150 s gives rows from 0, 60 and 120 s. The last row keeps its full 60 s and
      // runs out into empty ground, so that all rows have one scale.
      for (double from = 0; from < length; from += kRow) {
        const Stretch row{from, from + kRow};
        sheets.add(
            stacked({shown(wave(sound, row, kWidth, 50)), shown(spectrum(sound, row, kWidth, 160)),
                     shown(roll(score, row, kWidth, 6))}),
            fmt::format("{:.0f} s", from));
      }
      // The legend: the index is the one by which roll() picks the colour of a voice.
      for (size_t i = 0; i < score.voices.size(); ++i) {
        sheets.add(shown(Bitmap(40, 16, colorOfVoice(i))), score.voices[i].name);
      }
      sheets.save();
      tell(file, sound);
      record(sound, 1);
    }
  }

  void saveRecording() const { tune::write(m_recording, m_folder + "/all.mp3"); }

 private:
  static tune::Score scoreOf(const fs::path& file) {
    // For an .mp3 the score is named by the stem, so x.mp3 has x.txt; other files keep their
    // extension, so x.ogg has x.ogg.txt. The path is relative and relies on the working directory
    // that main() sets.
    const std::string name = file.extension() == ".mp3" ? file.stem() : file.filename();
    const std::string path = "sound/background/" + name + ".txt";
    std::ifstream text(path);
    return tune::readScore(text, path);
  }

  static void tell(const fs::path& file, const Sound& sound) {
    fmt::print("{:20} {:6.2f} s, peak {:5.1f} dBFS, loudest {:5.1f} LUFS, all {:5.1f}\n",
               file.filename().string(), static_cast<double>(sound.length()) / tune::kRate,
               tune::decibels(sound.peak()), tune::loudestOf(sound), tune::loudnessOf(sound));
  }

  void record(const Sound& sound, double pause) {
    m_recording.left.insert(m_recording.left.end(), sound.left.begin(), sound.left.end());
    m_recording.right.insert(m_recording.right.end(), sound.right.begin(), sound.right.end());
    // Comes after both channels have grown by the same number of samples, and lengthens them by
    // the pause.
    m_recording.resize(m_recording.length() + tune::samples(pause));
  }

  Director& m_director;
  std::string m_folder;
  Sound m_recording;
};

// What is declared later uses what stands before it and is destroyed first: the drawing needs the
// director, the files and the renderer, and the listener holds a reference to the director. The
// recording is saved last, since both hear methods add to it.
void run(const std::string& folder) {
  Director director;
  Platform platform({.installed = ".", .writable = folder + "/gallery"}, director.finishedWork());
  ScriptMgr scripts;
  scripts.keep<Texts>().load({"res/text"});
  SoftRenderer renderer(kPixelsAPoint);
  const Drawing drawing(director, *platform.files, &renderer);
  Listener listener(director, folder);
  listener.hearEffects();
  listener.hearMusic();
  listener.saveRecording();
}

}  // namespace
}  // namespace plorx::listen

int main(int count, char** arguments) {
  if (count > 2 || (count > 1 && *arguments[1] == '-')) {
    return plorx::tellUsage(arguments[1],
                            "plorx-listen [FOLDER]\nLays out all sounds of the client as pictures, "
                            "and plays them into one long recording, in that folder, else in "
                            "build/sounds/.\n");
  }
  namespace fs = std::filesystem;
  // Has to be made absolute before the working directory changes below, or a relative folder would
  // end up beside the program instead of where the user stands.
  const std::string folder = fs::absolute(count > 1 ? arguments[1] : "build/sounds").string();
  // Beside the program lies a link to res/.
  fs::current_path(fs::canonical(fs::canonical("/proc/self/exe").parent_path() / "res" / ".."));
  return plorx::guarded([&] { plorx::listen::run(folder); }) ? 0 : 1;
}
