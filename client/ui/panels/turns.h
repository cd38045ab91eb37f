#pragma once  // To have something come by itself (a question, a card, a hint, an offer) once the player is free: Turns::Ask, Turns::Has
#include "base/callback.h"
#include "platform/scene/manager.h"
#include "ui/panels/ui_base.h"

// What comes to the player by itself, and what of it goes first. A gift has a window of its own, an advert wants his
// money: both come only to who stands idle on the open road, and one advert a day.
enum class Turn { Question, Talk, Chapter, NewFunction, Hint, Offer, Gift, Advert, Gain };

// Whose turn it is. What comes by itself waits until the player is free: alive, connected, without a window that he
// has opened, and without a show or anything that goes first. Hints point into windows and gains fly above them, so
// only these two don't mind any. What he opens himself asks nobody; what runs out or stops the game waits for nobody: a
// vote, a proposal, a lost connection.
//
//   Turns::Ask(Turn::Question, {this, &Gifts::AskForThanks});           // once its turn has come, one after the other
//   // every frame, in a panel that steps aside meanwhile
//   SetActive(ui.card, Turns::Has(Turn::Chapter, this));
//
// A panel that isn't a window of the player says so beside its REGISTER:
//
//   static const StandsAs chapterCard("TaskSectionPanel", Turn::Chapter);   // it comes by itself
//   static const StandsAs exitOfInstances("CloneCommonPanel");              // it stands beside the game
// What a role has been waiting for waits on while another one of the account plays.
class Turns : public ManagerTemplate<Turns> {
 public:
  static bool Has(Turn kind, const UIBase* asks = nullptr);  // of two panels of a kind, the one that came first
  static bool Shows(Turn kind);  // a panel of that kind is open
  static void Ask(Turn kind, Callback<void()> begin);        // a second time changes nothing while it waits
  static void AskToOpen(const std::string& panel);           // as it stands; a second time changes nothing, too

 private:
  void OnUpdate() override;
  struct Waiting {
    Turn kind;
    Callback<void()> begin;
    std::string panel;  // that it opens, if it was asked for by name
    int64_t whose = 0;  // the role's; 0: whoever plays
  };
  static void Add(Waiting asked);
  std::vector<Waiting> waiting_;  // in the order of their kinds
};

class StandsAs {
 public:
  explicit StandsAs(const char* panel, std::optional<Turn> turn = {});
  static const StandsAs* Find(std::string_view panel);  // none: a window, or a panel of the main screen
  const std::optional<Turn> turn;
};

// What only higher rooms know of the player: each derives a class and registers it.
class Occupation : public Object {
 public:
  using Family = Occupation;
  virtual bool Keeps(Turn kind) = 0;  // it waits for the end of this
};
