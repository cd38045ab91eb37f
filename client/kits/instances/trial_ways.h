#pragma once  // To have a screen that leads into a trial, alone, with a team, or without a fight: TrialWays
#include "services/events/event_checks.h"
#include "tables/things.h"
#include "ui/openings/instances.h"
#include "ui/panel.h"

void CloseBy(UIBase& panel, const Ref<Rect>& wayOut);  // any node that the sheet may have for it

// The events of "common_eventshow_cfg" under the panel's name, one of which is chosen, and the ways into it. Each screen
// says HANDLER(DoTeam) for those that its sheet offers, and stands in the hub, AllCopiesPanel, or alone.
class TrialWays : public UIBase {
 protected:
  std::vector<Ref<RuleCfg>> events;
  Ref<RuleCfg> event;  // the chosen one

  void OnStart() override;  // the first event is chosen
  virtual RuleUtils::Entries Left() const { return RuleUtils::EntriesOf(*event, 0, Counted()); }  // of today
  virtual int Counted() const { return event ? event->ID : 0; }  // the id that the server hears
  virtual ActionType MoreEntries() const { return {}; }  // that VIPs may buy

  void DoTeam();  // who may only help is asked first
  virtual void DoAutoMatch();
  virtual void SeeTeams(int event, bool isLeader);  // once one is looked for
  void DoSweep(bool buysMissing);
  void OnBuyEvent();
  // Some let those without entries help others: the button for teams says so, and beside it what helping brings.
  void ShowHelp(bool onlyHelps, const Ref<Text>& button, const Ref<Text>& reward);

 private:
  bool m_noCount = false;  // he may only help
  void Match(int event);
};
