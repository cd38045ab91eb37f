#include "core/config/system_cfg.h"
#include "net/network_manager.h"
#include "records/fights.h"
#include "ui/openings/revival.h"
#include "ui/panel.h"

// The seconds until a defeated player revives automatically. Opened with that number, or without it for the default.

struct ReviveCountdowmPanelManifest {
  WIDGET(SImage, num1);
  WIDGET(SImage, num2);
  WIDGET(Slider, slider);
};

class ReviveCountdowmPanel : public UIBase {
  ReviveCountdowmPanelManifest manifest_;
  int countdownTime_ = 10;
  float seconds_ = 0, secondsLeft_ = 0;  // all seconds, and the seconds left
  bool isRunning_ = false;                // the countdown is running

  void Init() override {
    ReadManifest(manifest_);
    countdownTime_ = ParseInt(ConfigManager::Get<GlobalCfgLoader>()->GetValue("Resurgence", "ResurgenceTime")) / 1000;
  }
  void OnStart() override {
    seconds_ = secondsLeft_ = float(Given<AwaitRevival>().seconds.value_or(countdownTime_));
    isRunning_ = true;
    Show();
  }
  // Closes the panel when somebody else has revived the player.
  void Register() override {
    Listen(MainPlayer(), prop::Dead, {this, [this] {
      if (MainPlayer()->Get(prop::Dead) == 0) Close();
    }});
  }
  void OnUpdate() override {
    if (!isRunning_) return;
    secondsLeft_ -= FrameClock::FrameTime();
    Show();
    if (secondsLeft_ > 0) return;
    isRunning_ = false;
    Send(ReviveForFree{});
    Close();
  }
  void Show() {
    const int seconds = std::clamp(int(secondsLeft_), 0, 99);
    SetPhoto(manifest_.num1, Format("countdowm_{0}", {seconds / 10}));
    SetPhoto(manifest_.num2, Format("countdowm_{0}", {seconds % 10}));
    SetSlider(manifest_.slider, seconds_ > 0 ? (seconds_ - secondsLeft_) / seconds_ : 1);
  }
};
REGISTER(ReviveCountdowmPanel);
