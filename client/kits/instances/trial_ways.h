#pragma once  // To have a screen that leads into a trial, alone, with a team, or by sweeping it: TrialWays
#include "services/events/event_checks.h"
#include "tables/things.h"
#include "ui/openings/instances.h"
#include "ui/panel.h"

void CloseBy(UIBase& panel, const Ref<Rect>& wayOut);  // makes a node of the sheet the close button

// The events of the panel in "common_eventshow_cfg", one of which is chosen, and the buttons to enter it. Each screen
// declares HANDLER(DoTeam) and so on for the buttons of its sheet. It opens in AllCopiesPanel or alone.
class TrialWays : public UIBase {
 protected:
  std::vector<Ref<RuleCfg>> events_;
  Ref<RuleCfg> event_;  // the chosen one

  void OnStart() override;  // chooses the first event
  // The entries left today.
  virtual RuleUtils::Entries Left() const { return RuleUtils::EntriesOf(*event_, 0, Counted()); }
  virtual int Counted() const { return event_ ? event_->ID : 0; }  // the ID that the server expects
  virtual ActionType MoreEntries() const { return {}; }  // the kind of entries that VIPs can buy

  void DoTeam();  // players who can only help are asked first
  virtual void DoAutoMatch();
  virtual void SeeTeams(int event, bool isLeader);  // called when the search for a team has started
  void DoSweep(bool buysMissing);
  void OnBuyEvent();
  // Some events let players without entries help others. Then the button for teams says so, with the reward for helping
  // next to it.
  void ShowHelp(bool onlyHelps, const Ref<Text>& button, const Ref<Text>& reward);

 private:
  bool noCount_ = false;  // the player can only help
  void Match(int event);
};
