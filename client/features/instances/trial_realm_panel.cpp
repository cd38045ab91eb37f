/*
 * Keeps the texts of a trial in step with the scene object. OnStart fills them all once, and the
 * listeners then redraw single texts when a property or record changes. The round sits in
 * prop::Temp0 and redraws two texts, because the countdown gives way to a fixed text in the last
 * round. No value is stored here, so each redraw reads the scene again.
 */
#include "core/managers.h"
#include "kits/instances/clone_timers.h"
#include "properties/trials.h"
#include "records/instances.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

struct ShiLianMiJingPanelManifest {
  WIDGET(Rect, informationTransform);
  WIDGET(Text, countDownText);
  WIDGET(Text, roundText);
  WIDGET(Text, bossDifficultyText);
  WIDGET(Text, guwuText);
};

// Shown during a trial with several rounds: the round, its difficulty, the attack boost, and the time until the
// next round.
class ShiLianMiJingPanel : public UIBase {
  ShiLianMiJingPanelManifest ui;
  Ref<NetObject> scene_ = NetObjectManager::Scene();
  static constexpr int LastRound = 5;

  void Init() override {
    ReadManifest(ui);
    if (GetPanel("CityUIPanel")) CallPanel("CityUIPanel", "ChangeCloneMode");
  }
  void OnStart() override {
    ShowRound();
    ShowDifficulty();
    ShowCourage();
    ShowTimer();
  }
  void Register() override {
    Listen(scene_, prop::Temp0, {this, [this] {
      ShowRound();
      ShowTimer();
    }});
    Listen(scene_, prop::Difficulty, {this, &ShiLianMiJingPanel::ShowDifficulty});
    Listen<CloneInspirations>(scene_, {this, &ShiLianMiJingPanel::ShowCourage});
    Listen<Timers>(scene_, {this, &ShiLianMiJingPanel::ShowTimer});
  }
  // With difficulty 3, further = 1 looks up Difficulty_4, the name that the countdown shows for
  // the coming round.
  std::string Difficulty(int further = 0) const {
    return GetLanguageText("Difficulty_" + std::to_string(scene_->Get(prop::Difficulty) + further));
  }
  void ShowRound() {
    SetText(ui.roundText, GameItemUtil::GetLanguageThenFormat("BossFightPanel_12", {scene_->Get(prop::Temp0)}));
  }
  void ShowDifficulty() {
    SetText(ui.bossDifficultyText, GameItemUtil::GetLanguageThenFormat("BossFightPanel_14", {Difficulty()}));
  }
  void ShowCourage() {
    // A player without a record gets 0. The bonus is a fraction, so 0.25 shows as 25, and rounding
    // keeps a product such as 28.999 from showing as 28.
    const auto own = CloneInspirations::Find(scene_, MainPlayer()->Get(prop::RGuid));
    SetText(ui.guwuText,
        GameItemUtil::GetLanguageThenFormat("BossFightPanel_15", {own ? int(std::lround(own->bonus * 100)) : 0}));
  }
  void ShowTimer() {
    const auto next = RunningTimer("ShilianCountDown");
    if (next) SetActive(ui.informationTransform, true);
    // Tested before the missing timer, so the last round gets its fixed text even when no timer
    // runs. Round 4 still counts down, round 5 doesn't.
    if (scene_->Get(prop::Temp0) >= LastRound) return SetText(ui.countDownText, GetLanguageText("BossFightPanel_24"));
    if (!next) return;  // the old text stays
    ShowTimeLeft(ui.countDownText, next->End(), {.write = [this](int64_t left) {
      return left > 0 ? GameItemUtil::GetLanguageThenFormat("BossFightPanel_13", {left, Difficulty(1)})
                      : GetLanguageText("BossFightPanel_23");
    }});
  }
};
REGISTER(ShiLianMiJingPanel);
