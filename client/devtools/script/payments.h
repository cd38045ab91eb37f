#pragma once
#include <map>
#include <optional>
#include <set>

#include "net/subscriptions.h"
#include "platform/scene/manager.h"
#include "tables/things.h"

// What leaves the player's purse after a tap, or his bags, and whether the screen had said so. Played scripts and the
// restless player fail on what nobody could have read. What the server is told to take is no matter of taps.
class Payments : public ManagerTemplate<Payments> {
 public:
  void TapAt(Vec2 place);      // what can be read on that screen now may be paid, and later on what stands there then
  void Tap(const Ref<Node>& screen);
  void Excuse();               // until the next tap
  enum class Twice { Wrong, Meant };  // two quick payments: those who play a script tap on purpose
  // what was paid since the last time; a sentence about what no screen announced, or was paid twice
  std::string Judge(Twice twice = Twice::Wrong);
  std::string JudgeWhole();    // the same once nothing more has followed for a moment: one price may be paid in parts
  const std::vector<std::string>& All() const { return all_; }  // "120 of silver"

 private:
  struct Payment {
    int frame, currency;
    int64_t amount;
    bool goesOn;   // by itself, without another tap
    bool isHasty;  // for a tap that was meant for what stood there before
    bool isSoon;   // after two quick taps
    bool saidFree;  // for an answer to NothingToPay
    bool isOther;   // of another kind than the button names
    std::string button;
    std::optional<int64_t> price;  // that it names in this purse
  };
  struct Tapped {
    Ref<Node> button;
    std::string words;
    Things price;  // as SpendOnClick or PricedAt says
    Vec2 place{-1};
    int frame = 0;
  };
  static bool IsHasty(const Tapped& before, const Tapped& now);
  void OnUpdate() override { Follow(); }
  void Follow();
  void ReadPrices();
  void OnProperty(Ref<NetObject>, const std::string& name, const Variant& before, const Variant& now);
  bool IsAnnounced(int64_t amount) const;
  std::string ThingsTaken();  // since he has answered a question with NothingToPay; a sentence

  struct Number { double value, rounding; int frame; };  // "2.5 × 10,000" may be 25,400 as well
  std::vector<Number> prices_;  // read lately: whoever is asked for his hand may take a moment
  std::vector<Payment> paid_;
  std::vector<std::string> all_;
  bool IsWhole() const;
  bool isTapped_ = false, isHasty_ = false, isSoon_ = false, saysFree_ = false;
  std::vector<Tapped> tapped_;  // lately, by any finger
  std::string wrong_;  // judged before another tap
  std::map<int, int64_t> had_;  // when he gave such an answer, wherever it lay
  Ref<NetObject> player_;
  Ref<Node> screen_;  // that was tapped last
  Subscriptions changes_;
};
