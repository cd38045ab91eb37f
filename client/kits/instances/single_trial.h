#pragma once  // To have a screen that leads into one event, and tells the first thing that it may bring: SingleTrial
#include "kits/instances/trial_ways.h"

struct SingleTrialManifest {
  WIDGET(Text, level, "Message/Limit/Text");
  WIDGET(Text, surplus, "Message/Surplus/Text");  // entries of today
  WIDGET(Rect, DropItem, "DropItem");
};

class SingleTrial : public TrialWays {
 protected:
  SingleTrialManifest its;
  std::vector<int> DropArr;
  bool takesFirst = false;  // of several events that the table has for it; else it then leads nowhere

  void Init() override { ReadManifest(its); }
  void OnStart() override;
  virtual void ShowLeft();
  void OnClickEvent();
};
