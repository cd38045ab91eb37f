#include <cmath>

#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/server_time_manager.h"
#include "records/instances.h"
#include "tables/rules.h"
#include "ui/panel.h"

struct PVPPreparePanelManifest {
  WIDGET(Text, playerCountText);
  WIDGET(Text, timeCountText);
  WIDGET(Text, minPlayerText);
};

// Shown while players wait for an event: the number of players, the required number, and the time until it begins. If
// there are too few players, the event tries again after each interval.
class PVPPreparePanel : public UIBase {
  OPERATION(Init);
  PVPPreparePanelManifest ui;
  Ref<RuleCfg> m_cloneRuleCfg;
  int64_t m_pvpStartTime = 0;  // when the preparation began; 0: unknown
  float m_restTime = 0;
  int internalTime = 0;  // in seconds
  const char* m_pvpLanguage = "PVPshuiyuPanel_10";
  enum EVENT_STATUS {
    EVENT_STATUS_NONE,
    EVENT_STATUS_TIPS,
    EVENT_STATUS_PREPARE,
    EVENT_STATUS_EXECUTE,
    EVENT_STATUS_AWARD
  };

  void Init() override { ReadManifest(ui); }
  void Init(QuickVarList& args) {  // takes the event's rule
    std::tie(m_cloneRuleCfg) = ArgumentsAs<Ref<RuleCfg>>(args);
    if (!m_cloneRuleCfg) return;
    const auto setting = [&](const char* name) { return ParseInt(m_cloneRuleCfg->GetProp(name)); };
    int least = 0;
    if (const auto info = EventInfo::Find(NetObjectManager::Scene(), m_cloneRuleCfg->ID)) {
      m_pvpStartTime = info->start;
      least = setting("PlayersMinNum");
      m_restTime = float(setting("PrepareTime") - double(ServerTimeManager::GetServerTime() - m_pvpStartTime) / 1000);
      m_pvpLanguage = m_restTime >= 0 ? "PVPshuiyuPanel_10" : "PVPshuiyuPanel_11";
      internalTime = setting("PrepareInterval");
    }
    ShowCount();
    SetLanguageTextFormat(ui.minPlayerText, "PVPshuiyuPanel_27", {least});
    if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->StopSmart();
  }
  void Register() override {
    Listen(NetObjectManager::Scene(), "PlayerCount", {this, &PVPPreparePanel::ShowCount});
    Listen<EventInfo>(NetObjectManager::Scene(), {this, &PVPPreparePanel::OnEventInfo});
  }
  void ShowCount() {
    SetLanguageTextFormat(ui.playerCountText, "PVPshuiyuPanel_12", {NetObjectManager::Scene()->Get(prop::PlayerCount)});
  }
  void OnEventInfo(Ref<NetObject> scene, const std::string&, NetObjectRecordChangeTypes change, int row, int column,
      const Variant&) {
    constexpr int status = 2, start = 4;
    if (change != NetObjectRecordChangeTypes::SetValue || !m_cloneRuleCfg) return;
    const EventInfo info = EventInfo::Of(scene)[row];
    if (info.rule != m_cloneRuleCfg->ID) return;
    if (column == start) m_pvpStartTime = info.start;
    if (column != status) return;
    if (info.status == EVENT_STATUS_PREPARE) m_pvpLanguage = "PVPshuiyuPanel_10";
    if (info.status == EVENT_STATUS_EXECUTE) m_pvpLanguage = "PVPshuiyuPanel_11";
  }
  void OnUpdate() override {
    if (m_pvpStartTime <= 0) return;
    m_restTime -= FrameClock::FrameTime();
    if (m_restTime < 0)  // without an interval the time stays at 0
      m_restTime = internalTime > 0 ? float(internalTime) - std::fmod(-m_restTime, float(internalTime)) : 0;
    SetLanguageTextFormat(ui.timeCountText, m_pvpLanguage, {GameItemUtil::TimeFloatParseString(m_restTime)});
  }
};
REGISTER(PVPPreparePanel);
