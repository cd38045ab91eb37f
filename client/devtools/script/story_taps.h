#pragma once
#include <string>
#include <vector>

// Decides what to tap to follow the story, as lines of a script. Wears and uses new items, and hunts while the story
// needs a higher level.
class StoryTaps {
 public:
  std::vector<std::string> Next();  // returns nothing while the last action is running
  void TakeUp(int errand) { errand_ = errand; }  // follows that quest instead, until it ends
  // Returns lines that may fix an error of the lines before.
  static std::vector<std::string> WayOutOf(const std::string& error);
  static int Task();                // the quest that is accepted or waits for a level; 0: none

 private:
  std::vector<std::string> FightOn();
  bool HasRested();
  int errand_ = 0, tapped_ = 0;
  double restsSince_ = 0;
};
