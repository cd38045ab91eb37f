#pragma once
#include <string>
#include <utility>
#include <vector>

struct GameOptions {
  bool help = false, headless = false, fast = false;
  int clock = 0;                       // the port of a clock that is shared; 0: none
  std::string script;                  // a file, or "-" for standard input
  bool watch = false;                  // it judges all screens that it comes by
  std::string data;                    // the writable folder; empty: the player's own
  int width = 0, height = 0;           // 0: the usual size
  std::vector<std::pair<std::string, std::string>> settings;  // attributes of the client configuration, for this run
  bool pack = false;                   // make the bundles instead of playing
  std::string content = "content", bundles = "build/packaged";
};

extern const char optionsHelp[];
GameOptions ReadOptions(const std::vector<std::string>& words);  // throws a sentence about what is wrong
