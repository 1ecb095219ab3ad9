// Four lines with the innkeeper. The player's answers decide, by chance, between rest and fight.
#include "features/explore/board/ExploreLayer.h"
#include "features/explore/ChangeCards.h"
#include "features/explore/events/Events.h"
#include "features/explore/RewardView.h"
#include "tables/columns/Modes.h"
#include "tables/columns/Units.h"
#include "tables/GameData.h"
#include "tables/Random.h"
#include "tables/Rows.h"

namespace plorx {
namespace {

// The columns of one line lie this far from those of the next, so the table must keep the same
// layout for all four lines.
constexpr int kLines = 4, kLineColumns = TALK_2_POS - TALK_1_POS;

// Plays the talk line by line. showLine draws the line that m_line points to; a tap on the panel,
// a checkbox or the second answer leads to nextDialogue, which adds up the provocation and, after
// the last line, closes the window and tells m_ended whether it comes to a fight.
class DialogueView : public Window {
 public:
  // `ended`: true for a fight.
  DialogueView(Row talk, int ownUnit, Callback<bool> ended)
      : Window("1explore/dialogueView"),
        m_talk(std::move(talk)),
        m_ownUnit(ownUnit),
        m_ended(std::move(ended)) {
    // A tap on the panel passes on the line's own CHOOSE value: 0 on a line without a choice,
    // which adds nothing, and otherwise the option preset in the table.
    ui["Panel_1"].bindTouch("DialogueView_touch",
                            [this] { nextDialogue(m_talk.whole(column(TALK_1_CHOOSE))); });
    for (const int option : {1, 2}) {
      ui.at("CheckBox_", option).bindCheck([this, option](bool) { nextDialogue(option); });
    }
    // Whoever taps the second answer's words means that one.
    ui["Text_Content_2"].bindTouch("DialogueView_touch", [this] { nextDialogue(2); });
    showLine();
  }

 private:
  // Takes a column of the first line and moves it to the current one: with m_line at 1, TALK_1_POS
  // becomes TALK_2_POS.
  int column(int ofFirstLine) const { return ofFirstLine + m_line * kLineColumns; }

  void showLine() const {
    const bool left = m_talk.whole(column(TALK_1_POS)) == 0;
    const int speaker = m_talk.whole(left ? LEFT_CARD_ID : RIGHT_CARD_ID);
    // Speaker 0 in the table stands for the player, who appears as the unit given to the
    // constructor.
    const Row card = unitRow(speaker == 0 ? m_ownUnit : speaker);
    ui["Text_Name"].setText(card.text(KPJC_MingZi));
    ui[left ? "Image_2" : "Image_1"].setVisible(false);
    // A horizontal scale of -1 mirrors the figure when its FLIPX column holds 1.
    ui[left ? "Image_1" : "Image_2"]
        .setVisible(true)
        .setPicture("originalRes/cardresources/" + card.text(KPJC_DuiHuaZiYuan))
        ->setScale(m_talk.whole(left ? LEFT_CARD_FLIPX : RIGHT_CARD_FLIPX) == 1 ? -1 : 1, 1);

    const bool choice = m_talk.whole(column(TALK_1_CHOOSE)) != 0;
    // The same boxes serve all the lines, so each line resets them to the first answer.
    ui["CheckBox_1"].setVisible(choice).setChecked(true);
    ui["CheckBox_2"].setVisible(choice).setChecked(false);
    ui["Text_Content_1"].setText(m_talk.text(column(TALK_1_1_CONTENT)));
    ui["Text_Content_2"].setText(m_talk.text(column(TALK_1_2_CONTENT))).setVisible(choice);
  }

  void nextDialogue(int option) {
    // The answer is counted before the line moves on, so the last one counts too.
    m_provocation += provocationOf(option);
    if (++m_line < kLines) return showLine();
    closeAfter([this] { m_ended(endsInFight(m_provocation, LooksRandom::getInstance())); });
  }

  Row m_talk;
  int m_ownUnit;
  Callback<bool> m_ended;
  int m_line = 0, m_provocation = 0;
};

}  // namespace

// Two first answers make 100, one of each 60; any other option adds nothing.
int provocationOf(int option) { return option == 1 ? 50 : option == 2 ? 10 : 0; }

// A sum of 60 means a fight on rolls 1 to 59. With 0 it never comes to one, since the lowest roll
// is 1.
bool endsInFight(int provocation, Random& random) { return random.between(1, 100) < provocation; }

void startInn(ExploreEventLayer& event) {
  const Row talk = GameData::getInstance().getExploreYiMaXiaoZhanCSVFile().getRowDataByKey(
      event.board.getDiffcult());
  // The row is copied into the callbacks because they run long after startInn has returned.
  const auto rest = [&event, talk] {
    popup<RewardView>(talk.text(TALK_END_TXT), ExploreEventLayer::items(),
                      event.then([&event] { event.overCheck(); }));
  };
  const auto ended = [&event, talk, rest](bool fight) {
    // Rest is reported first and its popup opens on acceptance, when the stored answer holds what
    // was given. A fight reports nothing here and leaves that to startFight; a spared player also
    // skips the words that announce the battle.
    if (!fight) return event.report(ExploreEventLayer::kOtherwise, rest);
    if (event.spared) return startFight(event);
    popup<RewardView>(talk.text(BATTLE_BEGIN_TXT), Awards{},
                      event.then([&event] { startFight(event); }));
  };
  event.addChild(make<DialogueView>(talk, changeLook(event.board.view().getChangeId()).unit,
                                    Callback<bool>{&event, ended}));
}

}  // namespace plorx
