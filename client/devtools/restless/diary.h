#pragma once
#include <map>
#include <string>
#include <vector>

// Records the actions of `restless` as a script that repeats them. Each step is written before it is done, so the last
// line shows what ended the game.
class Diary {
 public:
  void Begin(const std::string& folder, const std::string& player);
  void BeginVisit();  // when another screen is opened
  // `stage` are the server commands that give a new player the same state.
  void BeginVisit(std::vector<std::string> stage);
  void Write(const std::string& line);
  void TakeBack(int frames);  // removes the last line, because it failed after `frames`
  int Lines() const { return lines_; }  // in steps.txt
  std::string WriteShort(const std::string& found);  // writes a script with only this visit, and returns its file

 private:
  std::string folder_, player_;
  std::map<std::string, std::string> stage_;  // the last server command for each subject
  std::vector<std::string> visit_, first_;
  int found_ = 0, lines_ = 2;
};
