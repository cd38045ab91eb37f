#pragma once
#include <set>

#include "net/subscriptions.h"

// What leaves the player's purse, and whether a screen had said so. Whoever judges asks after each tap.
class Payments : public Object {
 public:
  void Follow();               // the player as he is now; what has been paid until now is forgotten
  void Tap(const Ref<Node>& screen);  // what can be read on it now may be paid, and later on what stands there then
  std::string Judge();         // what was paid since then; a sentence about what no screen announced, or was paid twice
  const std::vector<std::string>& All() const { return all_; }  // "120 of silver"

 private:
  struct Payment { int frame, currency; int64_t amount; bool goesOn; };  // by itself, without another tap
  void ReadPrices();
  bool GoesOn() const;
  void OnProperty(Ref<NetObject>, const std::string& name, const Variant& before, const Variant& now);
  bool IsAnnounced(int64_t amount) const;

  struct Number { double value, rounding; int frame; };  // "2.5 × 10,000" may be 25,400 as well
  std::vector<Number> prices_;  // read lately: whoever is asked for his hand may take a moment
  std::vector<Payment> paid_;
  std::vector<std::string> all_;
  Ref<NetObject> player_;
  Ref<Node> screen_;  // that was tapped last
  Ref<Node> below_;   // where a button goes on meanwhile
  Subscriptions changes_;
};
