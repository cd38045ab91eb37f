#pragma once
#include <queue>

#include "devtools/check/what_it_shows.h"
#include "devtools/script/command.h"
#include "platform/scene/scene.h"

// Plays the game by a script, as a person would by hand: one command a line, each answered by one
// line of JSON on standard output. Ends the game after the last command, at "quit", or at the first one that
// fails, with a picture of the screen; from standard input it goes on. The exit code is 0 when every command
// has succeeded. Watched, a command also fails with what a player would find wrong on any screen that it comes by.
class ScriptPlayer : public Component {
 public:
  // From a file, or from standard input when it is "-". Throws when the file cannot be read.
  static void Start(const std::string& file, bool watched);

 private:
  Routine Play();
  Routine Tell(std::string line, std::string error, int number);
  void OnDestroy() override;  // a game that ends by itself amid a script has failed it
  void Add(std::string_view line);
  void Listen();  // takes what standard input has until now

  std::string name_;  // of the file; none for standard input
  std::queue<std::string> waiting_;
  std::string heard_;  // the beginning of a line
  bool atEnd_ = true;
  bool isWatched_ = false;
  WhatItShows shown_;
};
