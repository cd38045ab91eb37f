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
  FuhuoPanelManifest manifest;
  int countdownTime = 0;  // seconds; 0: the player must choose
  int price_ = 20;
  float secondsLeft_ = 0;     // seconds left
  Ref<NetObject> m_player = MainPlayer();

  static int Setting(const char* key) {
    return ParseInt(ConfigManager::Get<GlobalCfgLoader>()->GetValue("Resurgence", key));
  }

  void Init() override {
    ReadManifest(manifest);
    SetBtnClick(manifest.reliveBtn, {this, &FuhuoPanel::OnRelive});
    SetBtnClick(manifest.reliveCancelBtn, {this, &FuhuoPanel::OnReliveCancel});
    SetBtnClick(manifest.backpackBtn, {this, [] { OpenPanel("BackSelectPanel"); }});
    SetBtnClick(manifest.roleBtn, {this, [] { OpenPanel("SkillSelectPanel"); }});
    SetBtnClick(manifest.ridingBtn, {this, [] { OpenPanel("RidingSelectPanel"); }});
    SetBtnClick(manifest.strongBtn, {this, &FuhuoPanel::OnstrongBtnClick});
    SetBtnClick(manifest.beautyBtn, {this, &FuhuoPanel::OnbeautyBtnClick});
  }

  void OnStart() override {
    ResetGrowBtn();
    const std::optional<int> given = Given<TellFallen>().left;
    const bool chooses = given.has_value();
    secondsLeft_ = countdownTime = chooses ? 0 : Setting("ResurgenceTime") / 1000;
    SetActive(manifest.reliveCancelBtn, chooses);
    SetActive(manifest.countdownText, countdownTime > 0);
    ShowCountdown();
    Init(given.value_or(0));
    price_ = Setting("ResurgenceExpendDiamond");
    ShowPrice();
    const std::string killer = RuleUtils::IsBattleScene() ? m_player->Get(prop::PlayerKiller) : "";
    SetActive(manifest.killerText, !killer.empty());
    SetLanguageTextFormat(manifest.killerText, "PVPshuiyuPanel_17", {PlainText(killer)});
  }
  void ShowPrice() {
    constexpr Color enough{0.122f, 0.4f, 0.278f}, tooLittle{0.659f, 0.2f, 0.145f};
    const auto has = [this](auto purse) { return m_player->Get(purse) >= price_; };
    SetText(manifest.goldcoinText, price_);
    SetTextColor(manifest.goldcoinText, has(prop::GoldCoin) || has(prop::BindGoldCoin) ? enough : tooLittle);
  }
  void Init(int restCount) {
    SetActive(manifest.countText, restCount >= 1);
    SetLanguageTextFormat(manifest.countText, "PVPshuiyuPanel_16", {restCount});
  }
  void ResetGrowBtn() {
    const int level = m_player->Get(prop::Level);
    SetActive(manifest.ridingBtn, level > 16);
    SetActive(manifest.strongBtn, level > 54);
    SetActive(manifest.beautyBtn, level > 54);
  }

  void Register() override { Listen(m_player, {this, &FuhuoPanel::NetObjectPropChangeCallback}); }
  void NetObjectPropChangeCallback(Ref<NetObject>, const std::string& name, const Variant&, const Variant& now) {
    if (name == prop::Dead && now.GetInt() == 0) return Close();
    if (name.ends_with("GoldCoin")) ShowPrice();
  }

  void OnUpdate() override {
    if (countdownTime < 1 || secondsLeft_ <= 0) return;
    secondsLeft_ = std::max(0.0f, secondsLeft_ - FrameClock::FrameTime());
    if (secondsLeft_ <= 0) Send(ReviveForFree{});
    ShowCountdown();
  }
  void ShowCountdown() { SetLanguageTextFormat(manifest.countdownText, "Resurgence_01", {int(secondsLeft_)}); }

  void OnRelive() {
    Send(ReviveHere{.kind = 0});
    ClosePanel("FacadePanel");
  }
  void OnReliveCancel() {
    Send(ReviveForFree{});
    ClosePanel("FacadePanel");
  }

  void OnstrongBtnClick() {
    if (!IsLocked("CityFunctionIconUIPanel", "StrongBtn")) OpenPanel("EquipSelectPanel");
  }
  void OnbeautyBtnClick() {
    if (!IsLocked("CityFunctionIconUIPanel", "BeautyBtn")) OpenPanel("BeautySelectPanel");
  }
};
REGISTER(FuhuoPanel);
