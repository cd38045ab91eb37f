#pragma once  // To have a button that repeats a request until it is tapped again: AutoRepeat
#include "net/subscriptions.h"
#include "ui/buttons/one_request.h"
#include "ui/buttons/trigger_listener.h"
#include "things/things.h"

// A button that repeats a request until it is tapped again: upgrades, compounding, draws.
//
//   Ref<AutoRepeat> upgrades;
//   // in Init
//   upgrades = AutoRepeat::On(ui.autoBtn, {this, &MountPanel::Upgrade}, {.caption = "BeautyPanel_14"});
//   void Register() override { Listen(player, "Exp", {this, &MountPanel::OnUpgraded}); }
//   void OnUpgraded() { upgrades->Answered(); }  // after it has shown the new level
//   bool Upgrade() {  // one request; false when something is lacking
//     if (!HasFodder()) return false;
//     Send(RaiseMount());
//     return true;
//   }
//
// Only one request is under way; the next one follows its answer. It stops at a tap, at a lack, when the server
// refuses or says nothing for five seconds, and when the button is hidden or goes, with its panel too.
//
// What it takes stands under `price`: then the player is asked before a whole purse runs through the button, and once
// more when it goes on with another currency. Where another thing would go, it stops: nobody has tapped for that one.
struct RepeatLook {
  std::string caption = {};                  // a key: what the button says meanwhile; then its own caption comes back
  Callback<void(bool repeats)> changed = {};  // for pictures and effects
  Callback<Things()> price = {};  // of the next request
  bool usesAll = false;           // it says so: after the last thing it is done, and nothing is missing
  double pause = 0.1;  // seconds from an answer to the next request: one answer may change several things
};

class AutoRepeat : public Component {
 public:
  static Ref<AutoRepeat> On(const Ref<TriggerListener>& button, Callback<bool()> send, RepeatLook look = {});

  void Answered();
  void Start();
  void Stop();
  bool Repeats() const { return state_ != State::Off; }

 private:
  enum class State { Off, Asked, Answered };
  void OnUpdate() override;
  void OnDisable() override { Stop(); }
  void OnTap(int, Ref<Node>);
  void OnRefused(GameEventTypes, QuickVarList&) { Stop(); }
  void Send();
  bool MaySpend();
  int ThingTaken() const;  // by the next request; 0: none
  bool IsUsedUp() const;

  Callback<bool()> send_;
  RepeatLook look_;
  State state_ = State::Off;
  double since_ = 0;  // seconds in this state
  OneRequest starts_;
  int agreed_ = 0;    // the currency that may run out this time
  int thing_ = 0;  // that it was started for
  bool hasSent_ = false;    // since it was started
  bool hadFallen_ = false;  // before it was started
  int asked_ = 0;     // the server, see ServerAnswers
  std::string ownCaption_;
  Subscriptions subscriptions_;
};
