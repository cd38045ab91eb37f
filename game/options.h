#pragma once
#include <string>
#include <utility>
#include <vector>

struct GameOptions {
  bool help = false, headless = false, fast = false;
  int clock = 0;                       // port of a shared clock; 0: none
  std::string script;                  // a file, or "-" for standard input
  bool watch = false;                  // checks the layout of all screens that appear
  std::string data;                    // the writable folder; "": the player's own
  int width = 0, height = 0;           // 0: the usual size
  std::vector<std::pair<std::string, std::string>> settings;  // attributes of the client configuration for this run
  bool pack = false;                   // makes the bundles instead of running the game
  std::string content = "content", bundles = "build/packaged";
};

extern const char optionsHelp[];
GameOptions ReadOptions(const std::vector<std::string>& words);  // throws an exception with a sentence for the user
