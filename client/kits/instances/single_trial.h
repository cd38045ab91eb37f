#pragma once  // To have a screen that leads into a single event, and shows the first drop: SingleTrial
#include "kits/instances/trial_ways.h"

struct SingleTrialManifest {
  WIDGET(Text, level, "Message/Limit/Text");
  WIDGET(Text, surplus, "Message/Surplus/Text");  // the entries left today
  WIDGET(Rect, DropItem, "DropItem");
};

class SingleTrial : public TrialWays {
 protected:
  SingleTrialManifest its_;
  std::vector<int> DropArr_;
  bool takesFirst_ =
      false;  // if the table has several events, takes the first; otherwise the screen then leads nowhere

  void Init() override { ReadManifest(its_); }
  void OnStart() override;
  virtual void ShowLeft();
  void OnClickEvent();
};
