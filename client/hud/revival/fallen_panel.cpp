/*
 * Offers a dead player the ways to revive and sends the request. OnStart picks one of two modes:
 * with a given number of revivals, countdownTime_ stays 0 and the buttons decide; without one,
 * OnUpdate counts down and sends the free revival itself. Sending a request does not close the
 * panel. It stays until the property listener sees Dead become 0, so the player's state ends it
 * and not the click.
 */
#include "core/config/system_cfg.h"
#include "net/network_manager.h"
#include "records/fights.h"
#include "services/events/event_checks.h"
#include "ui/buttons/locked_functions.h"
#include "ui/openings/revival.h"
#include "ui/panel.h"

// The choices of a defeated player: revive on the spot for gold, or elsewhere for free. Opened with the number of
// revivals left, it waits for the choice. Without a number, the player revives elsewhere when the time is over.

struct FuhuoPanelManifest {
  WIDGET(TriggerListener, reliveBtn);
  WIDGET(TriggerListener, reliveCancelBtn);
  WIDGET(Text, countdownText);
  WIDGET(Text, goldcoinText);
  WIDGET(Text, killerText);
  WIDGET(Text, countText);
  WIDGET(TriggerListener, backpackBtn);
  WIDGET(TriggerListener, roleBtn);
  WIDGET(TriggerListener, ridingBtn);
  WIDGET(TriggerListener, strongBtn);
  WIDGET(TriggerListener, beautyBtn);
};

class FuhuoPanel : public UIBase {
  FuhuoPanelManifest manifest_;
  int countdownTime_ = 0;  // seconds; 0: the player must choose
  int price_ = 20;
  float secondsLeft_ = 0;     // seconds left
  Ref<NetObject> player_ = MainPlayer();

  static int Setting(const char* key) {
    return ParseInt(ConfigManager::Get<GlobalCfgLoader>()->GetValue("Resurgence", key));
  }

  void Init() override {
    ReadManifest(manifest_);
    SetBtnClick(manifest_.reliveBtn, {this, &FuhuoPanel::OnRelive});
    SetBtnClick(manifest_.reliveCancelBtn, {this, &FuhuoPanel::OnReliveCancel});
    SetBtnClick(manifest_.backpackBtn, {this, [] { OpenPanel("BackSelectPanel"); }});
    SetBtnClick(manifest_.roleBtn, {this, [] { OpenPanel("SkillSelectPanel"); }});
    SetBtnClick(manifest_.ridingBtn, {this, [] { OpenPanel("RidingSelectPanel"); }});
    SetBtnClick(manifest_.strongBtn, {this, &FuhuoPanel::OnstrongBtnClick});
    SetBtnClick(manifest_.beautyBtn, {this, &FuhuoPanel::OnbeautyBtnClick});
  }

  void OnStart() override {
    ResetGrowBtn();
    const std::optional<int> given = Given<TellFallen>().left;
    const bool chooses = given.has_value();
    // The setting is divided down to seconds: 10000 gives 10. Any given number, even 0, switches
    // the countdown off.
    secondsLeft_ = countdownTime_ = chooses ? 0 : Setting("ResurgenceTime") / 1000;
    SetActive(manifest_.reliveCancelBtn, chooses);
    SetActive(manifest_.countdownText, countdownTime_ > 0);
    ShowCountdown();
    Init(given.value_or(0));
    // The price has to be read before ShowPrice, which compares the purses with it.
    price_ = Setting("ResurgenceExpendDiamond");
    ShowPrice();
    const std::string killer = RuleUtils::IsBattleScene() ? player_->Get(prop::PlayerKiller) : "";
    SetActive(manifest_.killerText, !killer.empty());
    SetLanguageTextFormat(manifest_.killerText, "PVPshuiyuPanel_17", {PlainText(killer)});
  }
  void ShowPrice() {
    constexpr Color enough{0.122f, 0.4f, 0.278f}, tooLittle{0.659f, 0.2f, 0.145f};
    // The purses are not added up: at a price of 20, 15 coins in each still give the colour for
    // too little.
    const auto has = [this](auto purse) { return player_->Get(purse) >= price_; };
    SetText(manifest_.goldcoinText, price_);
    SetTextColor(manifest_.goldcoinText, has(prop::GoldCoin) || has(prop::BindGoldCoin) ? enough : tooLittle);
  }
  void Init(int restCount) {
    SetActive(manifest_.countText, restCount >= 1);
    SetLanguageTextFormat(manifest_.countText, "PVPshuiyuPanel_16", {restCount});
  }
  void ResetGrowBtn() {
    const int level = player_->Get(prop::Level);
    // Riding is offered from level 17 on, the other two from level 55 on.
    SetActive(manifest_.ridingBtn, level > 16);
    SetActive(manifest_.strongBtn, level > 54);
    SetActive(manifest_.beautyBtn, level > 54);
  }

  void Register() override { Listen(player_, {this, &FuhuoPanel::NetObjectPropChangeCallback}); }
  void NetObjectPropChangeCallback(Ref<NetObject>, const std::string& name, const Variant&, const Variant& now) {
    if (name == prop::Dead && now.GetInt() == 0) return Close();
    if (name.ends_with("GoldCoin")) ShowPrice();
  }

  void OnUpdate() override {
    // The second test lets the request go out only once: after the frame that reaches 0, this
    // returns early while the panel waits for Dead to change.
    if (countdownTime_ < 1 || secondsLeft_ <= 0) return;
    secondsLeft_ = std::max(0.0f, secondsLeft_ - FrameClock::FrameTime());
    if (secondsLeft_ <= 0) Send(ReviveForFree{});
    ShowCountdown();
  }
  // Fractions are cut off, not rounded: 9.9 shows 9, and 0 is shown during the whole last second.
  void ShowCountdown() { SetLanguageTextFormat(manifest_.countdownText, "Resurgence_01", {int(secondsLeft_)}); }

  void OnRelive() {
    Send(ReviveHere{.kind = 0});
    ClosePanel("FacadePanel");
  }
  void OnReliveCancel() {
    Send(ReviveForFree{});
    ClosePanel("FacadePanel");
  }

  void OnstrongBtnClick() {
    // The lock is looked up under the button of another panel, so the same lock governs this
    // shortcut.
    if (!IsLocked("CityFunctionIconUIPanel", "StrongBtn")) OpenPanel("EquipSelectPanel");
  }
  void OnbeautyBtnClick() {
    if (!IsLocked("CityFunctionIconUIPanel", "BeautyBtn")) OpenPanel("BeautySelectPanel");
  }
};
REGISTER(FuhuoPanel);
