/*
 * Counts down to the start of an event while its players gather. The Init that takes the rule
 * finds the event in the scene and works out the time left once; after that OnUpdate lowers it by
 * the frame time and begins a new interval when it runs out. Changes in the scene's records switch
 * the text between the first wait and the repeated ones. Nothing is counted until pvpStartTime_ is
 * known.
 */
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
  Ref<RuleCfg> cloneRuleCfg_;
  int64_t pvpStartTime_ = 0;  // when the preparation began; 0: unknown
  float restTime_ = 0;
  int internalTime_ = 0;  // in seconds
  const char* pvpLanguage_ = "PVPshuiyuPanel_10";
  // Compared with the status in the scene's record, so the order matters: PREPARE is 2 and EXECUTE
  // is 3.
  enum EVENT_STATUS {
    EVENT_STATUS_NONE,
    EVENT_STATUS_TIPS,
    EVENT_STATUS_PREPARE,
    EVENT_STATUS_EXECUTE,
    EVENT_STATUS_AWARD
  };

  void Init() override { ReadManifest(ui); }
  void Init(QuickVarList& args) {  // takes the event's rule
    std::tie(cloneRuleCfg_) = ArgumentsAs<Ref<RuleCfg>>(args);
    if (!cloneRuleCfg_) return;
    // Stays 0, and is shown so, when the scene does not know the event.
    int least = 0;
    if (const auto info = EventInfo::Find(NetObjectManager::Scene(), cloneRuleCfg_->ID)) {
      pvpStartTime_ = info->start;
      least = cloneRuleCfg_->Int("PlayersMinNum");
      // Server times are in milliseconds, the rule in seconds. With a PrepareTime of 60 and a
      // start 75 seconds ago this gives -15, which selects the text for repeated tries; with an
      // interval of 20, OnUpdate then makes it about 5.
      restTime_ =
          float(cloneRuleCfg_->Int("PrepareTime") - double(ServerTimeManager::GetServerTime() - pvpStartTime_) / 1000);
      pvpLanguage_ = restTime_ >= 0 ? "PVPshuiyuPanel_10" : "PVPshuiyuPanel_11";
      internalTime_ = cloneRuleCfg_->Int("PrepareInterval");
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
    // Column numbers of the event record; they must follow its layout.
    constexpr int status = 2, start = 4;
    if (change != NetObjectRecordChangeTypes::SetValue || !cloneRuleCfg_) return;
    const EventInfo info = EventInfo::Of(scene)[row];
    if (info.rule != cloneRuleCfg_->ID) return;
    if (column == start) pvpStartTime_ = info.start;
    if (column != status) return;
    // Any other status keeps the present text.
    if (info.status == EVENT_STATUS_PREPARE) pvpLanguage_ = "PVPshuiyuPanel_10";
    if (info.status == EVENT_STATUS_EXECUTE) pvpLanguage_ = "PVPshuiyuPanel_11";
  }
  void OnUpdate() override {
    if (pvpStartTime_ <= 0) return;
    restTime_ -= FrameClock::FrameTime();
    // The overrun is taken off the new interval, so no time is lost: with 30 seconds, -0.1 becomes
    // 29.9. The remainder also covers an overrun of several intervals.
    if (restTime_ < 0)  // without an interval the time stays at 0
      restTime_ = internalTime_ > 0 ? float(internalTime_) - std::fmod(-restTime_, float(internalTime_)) : 0;
    SetLanguageTextFormat(ui.timeCountText, pvpLanguage_, {GameItemUtil::TimeFloatParseString(restTime_)});
  }
};
REGISTER(PVPPreparePanel);
