#include "core/config/system_cfg.h"
#include "entity/registry/entity_manager.h"
#include "net/network_manager.h"
#include "records/fights.h"
#include "services/events/event_checks.h"
#include "tables/boss_areas.h"
#include "tables/npcs.h"
#include "ui/buttons/locked_functions.h"
#include "ui/items/consume_helper.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

// What the fallen player chooses from: to stand up where he lies, for gold, or to wake elsewhere for nothing. Opened
// with the number of revivals that are left, it waits for him; without it, he wakes when the time is over.

struct FuhuoPanelManifest {
  WIDGET(TriggerListener, reliveBtn);
  WIDGET(TriggerListener, reliveCancelBtn);
  WIDGET(Text, countdownText);
  WIDGET(Text, goldcoinText);
  WIDGET(Text, killerText);
  WIDGET(Text, countText);
  WIDGET(Text, foeText);  // what he gives up who wakes elsewhere
  WIDGET(TriggerListener, ridingBtn);
  WIDGET(TriggerListener, strongBtn);
  WIDGET(TriggerListener, beautyBtn);
};

class FuhuoPanel : public UIBase {
  FuhuoPanelManifest manifest;
  int countdownTime = 0;  // seconds; 0: he chooses
  std::string foe;        // who has felled him; "": it doesn't matter
  int goldcoinNumber = 20;
  float passTime = 0;     // that are left
  Ref<NetObject> m_player = MainPlayer();

  static int Setting(const char* key) {
    return ParseInt(ConfigManager::Get<GlobalCfgLoader>()->GetValue("Resurgence", key));
  }

  void Init() override {
    ReadManifest(manifest);
    SetBtnClick(manifest.reliveBtn, {this, &FuhuoPanel::OnRelive});
    SetBtnClick(manifest.reliveCancelBtn, {this, &FuhuoPanel::OnReliveCancel});
    SetBtnClick(manifest.strongBtn, {this, &FuhuoPanel::OnstrongBtnClick});
    SetBtnClick(manifest.beautyBtn, {this, &FuhuoPanel::OnbeautyBtnClick});
  }

  void OnStart() override {
    ResetGrowBtn();
    const bool chooses = Data().Count() == 1;
    passTime = countdownTime = chooses ? 0 : Setting("ResurgenceTime") / 1000;
    SetActive(manifest.reliveCancelBtn, chooses);
    SetActive(manifest.countdownText, countdownTime > 0);
    ShowCountdown();
    const auto [given] = Given<int>();
    Init(chooses ? given : 0);
    goldcoinNumber = Setting("ResurgenceExpendDiamond");
    constexpr Color enough{0.122f, 0.4f, 0.278f};
    SetTextColor(manifest.goldcoinText, enough);
    ShowPrice();
    SetActive(manifest.reliveBtn, !IsLedOut());
    const bool isBattle = RuleUtils::IsBattleScene();
    const std::string by = m_player->Get(prop::PlayerKiller), killer = isBattle ? by : "";
    foe = chooses && !isBattle ? by : "";
    ShowFoe();
    SetActive(manifest.killerText, !killer.empty());
    SetLanguageTextFormat(manifest.killerText, "PVPshuiyuPanel_17", {PlainText(killer)});
  }
  void ShowPrice() { ShowCost(manifest.goldcoinText, {GoldFor(goldcoinNumber)}); }
  // Nobody pays for the last seconds in a land that throws him out.
  bool IsLedOut() const {
    const BossArea* land = BossAreas::OfScene(NetObjectManager::Scene()->Get(prop::SceneID));
    return land && land->ThrowsOutSoon(m_player->GetPropInt(land->anger));
  }
  // A beast recovers; once others have felled it, it is gone, and nobody need hurry back.
  void ShowFoe() {
    const Ref<BaseEntity> there = foe.empty() ? nullptr : EntityManager::FindEntity<BaseEntity>([&](BaseEntity& who) {
      if (who.IsPlayer()) return who.netObject->Get(prop::Name) == foe;
      const auto kind = FindNpc(who.netObject->ConfigID());
      return kind && kind->Name == foe && who.netObject->Get(prop::Dead) == 0;
    });
    SetActive(manifest.foeText, !foe.empty() && !(there && there->IsPlayer()));
    SetText(manifest.foeText, GetLanguageText(there ? "fallen_foe_recovers" : "fallen_foe_gone"));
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
    if (name.ends_with("Tick")) SetActive(manifest.reliveBtn, !IsLedOut());  // their anger
  }

  void OnUpdate() override {
    ShowFoe();
    if (countdownTime < 1 || passTime <= 0) return;
    passTime = std::max(0.0f, passTime - FrameClock::FrameTime());
    if (passTime <= 0) Send(ReviveForFree{});
    ShowCountdown();
  }
  void ShowCountdown() { SetLanguageTextFormat(manifest.countdownText, "Resurgence_01", {int(passTime)}); }

  void OnRelive(int, Ref<Node>) {
    Send(ReviveHere{.kind = 0});
    ClosePanel("FacadePanel");
  }
  void OnReliveCancel(int, Ref<Node>) {
    Send(ReviveForFree{});
    ClosePanel("FacadePanel");
  }

  void OnstrongBtnClick(int, Ref<Node>) {
    if (!IsLocked("CityFunctionIconUIPanel", "StrongBtn")) OpenPanel("EquipSelectPanel");
  }
  void OnbeautyBtnClick(int, Ref<Node>) {
    if (!IsLocked("CityFunctionIconUIPanel", "BeautyBtn")) OpenPanel("BeautySelectPanel");
  }
};
REGISTER(FuhuoPanel);
