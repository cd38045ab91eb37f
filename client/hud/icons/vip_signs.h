#pragma once
#include "net/subscriptions.h"
#include "ui/widgets/shortcuts.h"

// What the icon bar shows of VIP: the level, the cards that a new player gets for staying, and how long a trial lasts.
//
// Of the three cards one is there at a time: the first ten minutes after the first login, the second half an hour
// later, the third on the next day. Each counts down until it is ready, and then glows until it has been taken.
class VipSigns : public Component {
 public:
  // The digits, the node with the cards "day1", "hour" and "day2", the trial and its text.
  void Show(WidgetOf<SImage> tens, WidgetOf<SImage> units, WidgetOf<Node> cards, WidgetOf<Node> trial,
      WidgetOf<Text> trialTime);
  void ShowMainPlayerVIPLevel();
  void ShowVIPExperienceTime();
  void HideTrial() { SetActive(trial_, false); }

 private:
  void OnCreate() override;
  void OnUpdate() override { UpdateVIPTime(); }
  void OnPlayer(Ref<NetObject>, const std::string& name, const Variant&, const Variant&);
  void SetVipInfo();
  void UpdateVIPTime();
  void ShowCard(const char* name, bool waits, int64_t secondsLeft, int state);
  void TimerFinish();

  Ref<NetObject> player_ = MainPlayer();
  Ref<SImage> tens_, units_;
  Ref<Node> cards_, trial_;
  Ref<Text> trialTime_;
  Subscriptions changes_;
};
