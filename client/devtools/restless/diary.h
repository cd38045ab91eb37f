#pragma once
#include <map>
#include <string>
#include <vector>

// What a restless player has done, as a script that does it again. Each step is written before it is done, so that the
// last line tells what has ended the game.
class Diary {
 public:
  void Begin(const std::string& folder, const std::string& player);
  void BeginVisit();  // of another screen
  void BeginVisit(std::vector<std::string> stage);  // and which words to the server bring a new player as far
  void Write(const std::string& line);
  void TakeBack(int frames);  // the last line could not be done, and has taken so long
  int Lines() const { return lines_; }  // in steps.txt
  std::string WriteShort(const std::string& found);  // a script of this visit alone; its file

 private:
  std::string folder_, player_;
  std::map<std::string, std::string> stage_;  // what the server was told last about each matter
  std::vector<std::string> visit_, first_;
  int found_ = 0, lines_ = 2;
};
