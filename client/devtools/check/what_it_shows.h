#pragma once
#include <set>
#include <string>
#include <vector>

// Returns the kinds of all waiting offers, named as in PromitType. The first one is on the screen.
std::vector<std::string> WhatIsOffered();

// Collects what a script has seen: each text of the open screens, once, and the offers. tests/play/does compares it
// with the last run.
class WhatItShows {
 public:
  void Look(const std::string& line);  // call it before the script runs `line`
  std::string Lines() const;  // returns lines such as: WishPanel	Foot/left	"2 left today"

 private:
  void Add(std::string line);
  void LookForOffers(const std::string& line);
  std::vector<std::string> lines_;
  std::set<std::string> offers_;  // the offers at the last step
};
