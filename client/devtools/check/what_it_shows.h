#pragma once
#include <set>
#include <string>
#include <vector>

// The kinds of offers, as PromitType names them, also those that wait for their turn. The first one is on show.
std::vector<std::string> WhatIsOffered();

// What a played script has come by: each text of the screens that were open, once, and the offers. tests/play/does
// compares it with what the last play has come by.
class WhatItShows {
 public:
  void Look(const std::string& line);  // before the player does that
  std::string Lines() const;  // lines as: WishPanel	Foot/left	"2 left today"

 private:
  void Add(std::string line);
  void LookForOffers(const std::string& line);
  std::vector<std::string> lines_;
  std::set<std::string> offers_;  // that there were when he did something last
};
