#include <cmath>

#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/server_time_manager.h"
#include "records/instances.h"
#include "tables/rules.h"
#include "ui/panel.h"

struct PVPPreparePanelManifest {
  WIDGET(Text, playerCountText);
  WIDGET(Text, minPlayerText);
  WIDGET(Text, timeCountText);
};

// Over the place where players wait for an event: how many there are, how many it takes, and when it begins. When
// there were too few, it tries again after each interval.
class PVPPreparePanel : public UIBase {
  OPERATION(Init);
  PVPPreparePanelManifest ui;
  Ref<RuleCfg> m_cloneRuleCfg;
  int64_t m_pvpStartTime = 0;  // of the preparation; 0: unknown
  enum EVENT_STATUS {
    EVENT_STATUS_NONE,
    EVENT_STATUS_TIPS,
    EVENT_STATUS_PREPARE,
    EVENT_STATUS_EXECUTE,
    EVENT_STATUS_AWARD
  };

  void Init() override { ReadManifest(ui); }
  void Init(QuickVarList& args) {  // the event's rule
    std::tie(m_cloneRuleCfg) = ArgumentsAs<Ref<RuleCfg>>(args);
    if (!m_cloneRuleCfg) return;
    isLate = false;
    ShowEvent();
    ShowCount();
    SetText(ui.minPlayerText,
        GameItemUtil::GetLanguageThenFormat("PVPshuiyuPanel_27", {m_pvpStartTime > 0 ? Setting("PlayersMinNum") : 0}));
    if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->StopSmart();
  }
  void Register() override {
    Listen(NetObjectManager::Scene(), "PlayerCount", {this, &PVPPreparePanel::ShowCount});
    Listen<EventInfo>(NetObjectManager::Scene(), {this, &PVPPreparePanel::ShowEvent});
  }
  int Setting(const char* name) const { return ParseInt(m_cloneRuleCfg->GetProp(name)); }
  void ShowCount() {
    SetText(ui.playerCountText,
        GameItemUtil::GetLanguageThenFormat("PVPshuiyuPanel_12", {NetObjectManager::Scene()->Get(prop::PlayerCount)}));
  }
  void ShowEvent() {
    const auto info = m_cloneRuleCfg ? EventInfo::Find(NetObjectManager::Scene(), m_cloneRuleCfg->ID) : std::nullopt;
    if (info) {
      m_pvpStartTime = info->start;
      if (info->status == EVENT_STATUS_PREPARE) isLate = false;
      if (info->status == EVENT_STATUS_EXECUTE) isLate = true;
    }
  }
  void OnUpdate() override {
    if (m_pvpStartTime <= 0) return;
    const int interval = Setting("PrepareInterval");
    double left = Setting("PrepareTime") - double(ServerTimeManager::GetServerTime() - m_pvpStartTime) / 1000;
    const bool isAgain = left < 0 || isLate;
    if (left < 0) left = interval > 0 ? interval - std::fmod(-left, interval) : 0;
    SetText(ui.timeCountText,
        GameItemUtil::GetLanguageThenFormat(
            isAgain ? "PVPshuiyuPanel_11" : "PVPshuiyuPanel_10", {GameItemUtil::TimeFloatParseString(float(left))}));
  }
  bool isLate = false;
};
REGISTER(PVPPreparePanel);
