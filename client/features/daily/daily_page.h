#pragma once
#include "records/daily.h"
#include "tables/daily_activities.h"
#include "ui/panel.h"

// What the two lists of the day have in common: the bar of vitality above them with its boxes, how long the player may
// still hunt while nobody plays, and explanations of their rows.

struct DailyCellManifest {
  WIDGET(SImage, icon);
  WIDGET(Text, name);
  WIDGET(Rect, time);    // "Value": how often today
  WIDGET(Rect, active);  // "Value": the vitality
  WIDGET(Text, hint);
  WIDGET(Rect, lockt);
  WIDGET(Rect, finish);
  WIDGET(TriggerListener, start);
  WIDGET(Rect, redpoint);
};

class DailyPage : public UIBase {
 protected:
  HANDLER(DoClickAward);
  HANDLER(AddGuaJiTime);

  void Init() override;
  void Register() override;
  void InitActiveAward();
  virtual void OnWaitingAward(int) {}  // a tap on a box that hasn't been earned, with the thing in it

  static std::string OffLineTime();
  static std::string VitalityOf(int style, int value, int total, int done, int flag);
  static void Explain(const Ref<Node>& button);  // of a row that is named by its activity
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
  std::vector<Award> awards;
};
