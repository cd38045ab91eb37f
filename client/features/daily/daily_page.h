#pragma once
#include "records/daily.h"
#include "tables/daily_activities.h"
#include "ui/panel.h"

// Shared by the two lists of daily activities: the bar of vitality with its boxes, the time left for offline hunting,
// and the explanations of the rows.

struct DailyCellManifest {
  WIDGET(SImage, icon);
  WIDGET(Text, name);
  WIDGET(Rect, time);    // "Value": how often it was done today
  WIDGET(Rect, active);  // "Value": the vitality
  WIDGET(Text, hint);
  WIDGET(Rect, lockt);
  WIDGET(Rect, finish);
  WIDGET(TriggerListener, start);
  WIDGET(Rect, redpoint, "redPoint");
};

class DailyPage : public UIBase {
 protected:
  HANDLER(DoClickAward);
  HANDLER(AddGuaJiTime);

  void Init() override;
  void Register() override;
  void InitActiveAward();
  virtual void OnWaitingAward(int) {}  // called for a tap on a box that isn't earned yet, with the item in it

  static std::string OffLineTime();
  static std::string VitalityOf(int style, int value, int total, int done, int flag);
  static void Explain(const Ref<Node>& button);  // `button` is in a row that is named after its activity
  static void HideDot(const Ref<Rect>& dot);  // until the red points of its row show it again
  static int PlaceOfFlag(int flag) { return flag == ToDo ? 0 : flag == NotNow ? 1 : 2; }

 private:
  struct Manifest {
    WIDGET(Slider, bar, "Slider");
    WIDGET(Rect, boxes, "Active");
    WIDGET(TriggerListener, calendar, "Hint");
  };
  struct Award {
    int vitality = 0, state = 0, thing = 0;
  };
  void ShowBox(const Ref<Node>& box, Award& award);
  void DoClickAward(int, Ref<Node> box);
  void AddGuaJiTime();

  Manifest ui;
  std::vector<Award> awards_;
};
