#include "core/config/system_cfg.h"
#include "net/network_manager.h"
#include "records/fights.h"
#include "ui/openings/revival.h"
#include "ui/panel.h"

// The seconds until the fallen player wakes by himself. Opened with their number, or with the game's own.

struct ReviveCountdowmPanelManifest {
  WIDGET(SImage, num1);
  WIDGET(SImage, num2);
  WIDGET(Slider, slider);
};

class ReviveCountdowmPanel : public UIBase {
  ReviveCountdowmPanelManifest manifest;
  int countdownTime = 10;
  float aliveTime = 0, starTime = 0;  // in all, and left
  bool isStar = false;                // it counts

  void Init() override {
    ReadManifest(manifest);
    countdownTime = ParseInt(ConfigManager::Get<GlobalCfgLoader>()->GetValue("Resurgence", "ResurgenceTime")) / 1000;
  }
  void OnStart() override {
    aliveTime = starTime = float(Given<AwaitRevival>().seconds.value_or(countdownTime));
    isStar = true;
    Show();
  }
  // It closes as soon as somebody else has woken him.
  void Register() override {
    Listen(MainPlayer(), prop::Dead, {this, [this] {
      if (MainPlayer()->Get(prop::Dead) == 0) Close();
    }});
  }
  void OnUpdate() override {
    if (!isStar) return;
    starTime -= FrameClock::FrameTime();
    Show();
    if (starTime > 0) return;
    isStar = false;
    Send(ReviveForFree{});
    Close();
  }
  void Show() {
    const int seconds = std::clamp(int(starTime), 0, 99);
    SetPhoto(manifest.num1, Format("countdowm_{0}", {seconds / 10}));
    SetPhoto(manifest.num2, Format("countdowm_{0}", {seconds % 10}));
    SetSlider(manifest.slider, aliveTime > 0 ? (aliveTime - starTime) / aliveTime : 1);
  }
};
REGISTER(ReviveCountdowmPanel);
