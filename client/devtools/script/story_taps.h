#pragma once
#include <string>
#include <vector>

// What somebody taps who does what the story asks for, as lines of a script. He wears and uses what he is given, and
// hunts while the story waits for a level.
class StoryTaps {
 public:
  std::vector<std::string> Next();  // none while what he has begun goes on
  void TakeUp(int errand) { errand_ = errand; }  // that one instead, as long as it lasts
  static std::vector<std::string> WayOutOf(const std::string& error);  // of one of these lines
  static int Task();                // accepted, or waiting for a level; 0: none

 private:
  std::vector<std::string> FightOn();
  bool HasRested();
  int errand_ = 0, tapped_ = 0;
  double restsSince_ = 0;
};
