#pragma once
#include <array>
#include <string>

// What is said about a task, one line after the other. Each of the two may have a line in every slot from 1 to 9:
// they take turns, and who has none leaves the word to the other. An opening line stands before all others.
//
// A task that somebody gives is spoken of twice: the opening line asks for it, all others belong to its end.
class TaskTalk {
 public:
  struct Line {
    bool isMine = false;      // the player says it
    std::string text;
    bool isLastOfNpc = false;
  };
  explicit TaskTalk(int task = 0);  // a task without texts, or none, has nothing to say
  bool Next(Line& line);            // false: the talk is over
  // No line will come after which the reward could be shown, so it is there from the beginning.
  bool BeginsWithReward() const { return !asks_ && !isUnderWay_ && showIndex_ == 0 && !nextIsMine_; }

 private:
  static constexpr int Slots = 10;
  std::string opening_;
  std::array<std::string, Slots + 1> m_mTask_, m_nTask_;  // the player's, the other's; nothing behind the last slot
  int m_curIndex_ = 1, showIndex_ = 0;
  bool nextIsMine_ = false, openingIsMine_ = false, asks_ = false, isUnderWay_ = false;
};
