#pragma once
#include <queue>

#include "devtools/check/what_it_shows.h"
#include "devtools/script/command.h"
#include "platform/scene/scene.h"

// Plays the game by a script. Each line is a command, and each is answered by a line of JSON on standard output. The
// game ends after the last command, at "quit", or at the first command that fails, with a picture of the screen. A
// script from standard input continues after errors. The exit code is 0 if all commands have succeeded. With `watched`,
// a command also fails if a player would see faults on any screen that it passes.
class ScriptPlayer : public Component {
 public:
  // Reads a file, or standard input if `file` is "-". Throws if the file can't be read.
  static void Start(const std::string& file, bool watched);

 private:
  Routine Play();
  Routine Tell(std::string line, std::string error, int number);
  void OnDestroy() override;  // the script has failed if the game ends before it
  void Add(std::string_view line);
  void Listen();  // reads the input that has arrived

  std::string name_;  // the file's name; empty for standard input
  std::queue<std::string> waiting_;
  std::string heard_;  // the beginning of an incomplete line
  bool atEnd_ = true;
  bool isWatched_ = false;
  WhatItShows shown_;
};
