#pragma once

class MsgAnsTeamLevel;

namespace plorx::devserver {

class Answers;
class Player;

// Each group of families says here what text files cannot.
void addLoginAnswers(Answers& answers);
void addCampaignAnswers(Answers& answers);

inline void addAllAnswers(Answers& answers) {
  addLoginAnswers(answers);
  addCampaignAnswers(answers);
}

// What several groups answer alike.
MsgAnsTeamLevel teamLevelOf(const Player& player);

}  // namespace plorx::devserver
