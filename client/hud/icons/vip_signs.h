#pragma once
#include "net/subscriptions.h"
#include "ui/widgets/shortcuts.h"

// The VIP part of the icon bar: the player's level, the cards that new players get for staying, and the time left of a
// trial.
//
// There are three cards, one at a time: the first ten minutes after the first login, the second half an hour later, the
// third on the next day. Each counts down until it is ready, then glows until the player takes it.
class VipSigns : public Component {
 public:
  // `cards` holds the nodes "day1", "hour" and "day2".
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
