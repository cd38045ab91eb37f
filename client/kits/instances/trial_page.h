#pragma once  // To have a screen that leads into a trial, alone, with a team, or without a fight: TrialPage
#include "platform/widgets/toggle.h"
#include "services/events/event_checks.h"
#include "tables/things.h"
#include "ui/openings/instances.h"
#include "ui/panel.h"

struct TrialPageManifest {
  WIDGET(Text, limitLevelText);
  WIDGET(Text, limitCount);       // entries of today
  WIDGET(Rect, dropView);         // what it may bring
  WIDGET(Rect, sweepItem);        // what an entry takes
  WIDGET(Toggle, autoBuy);        // whether that, or what a sweep takes, is bought when it is missing
  WIDGET(TriggerListener, startBtn);
};

void CloseBy(UIBase& panel, const Ref<Rect>& wayOut);  // any node that the sheet may have for it

// What screens of trials share: the events of "common_eventshow_cfg" under the panel's name, one of which is chosen,
// and the ways into it. Each says HANDLER(DoTeam) for those that its sheet offers, and stands in the hub,
// AllCopiesPanel, or alone.
class TrialPage : public UIBase {
 protected:
  TrialPageManifest page;
  bool tellsOneDrop = false;  // of all that it may bring
  bool namesTarget = false;  // to the screen of teams, also for a leader
  std::vector<Ref<RuleCfg>> events;
  Ref<RuleCfg> event;  // the chosen one

  void Init() override;
  void OnStart() override;  // the first event is chosen
  void Register() override;
  void OnUpdate() override;  // buys what is missing

  virtual void ShowEvent();
  virtual std::string LevelText() const;  // from which level on one may go there
  virtual void ShowLeft();
  virtual RuleUtils::Entries Left() const { return RuleUtils::EntriesOf(*event, 0, Counted()); }  // of today
  void DoTeam();
  virtual void DoAutoMatch();
  void DoSingle();
  void DoSweep();
  void OnBuyEvent();
  virtual int Counted() const { return event ? event->ID : 0; }  // the id that the server hears
  virtual ActionType MoreEntries() const { return {}; }  // that VIPs may buy

  static void Match(int event);

 private:
  Things Cost() const;   // of an entry
  bool canBuy_ = true;  // nothing has been lacking for the last purchase
  double boughtAt_ = 0;
};
