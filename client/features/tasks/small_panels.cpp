#include "core/ask.h"
#include "core/config/system_cfg.h"
#include "net/server_time_manager.h"
#include "play/input/npc_talk.h"
#include "records/scenes.h"
#include "services/tasks/task_prizes.h"
#include "tables/task_steps.h"
#include "ui/openings/tasks.h"
#include "ui/panel.h"

struct TaskRewardsPanelManifest {
  WIDGET(Text, timeText);
  WIDGET(Text, expText);
  WIDGET(Text, exitText);
  WIDGET(Text, goldText);
  WIDGET(TriggerListener, exitBtn);
};

// The result of a quest that was played in an instance: the time, the reward, and how long the player can stay.
class TaskRewardsPanel : public UIBase {
  TaskRewardsPanelManifest ui;
  Ref<NetObject> scene_ = NetObjectManager::Scene();
  int64_t finish_ = 0;  // in the server's time
  bool needQuit_ = false;

  OPERATION(Init);  // `task` is the quest's ID
  void Init(int task) {
    ShowTime();
    if (Wait() >= Duration()) {  // the instance has no time left to look around
      needQuit_ = true;
      ShowSeconds(0);
      finish_ = ServerTimeManager::GetServerTime() + 3000;
    }
    auto pack = ConfigManager::Get<TaskRewardsPackCfgLoader>()->GetConfig(task);
    if (!pack) return LogError(Format("No TaskRewardsPackCfg:  {0}", {task}));
    SetText(ui.expText, GameItemUtil::FormatMoneyToString(TaskExperience(pack->Exp), 0));
    SetText(ui.goldText, GameItemUtil::FormatMoneyToString(pack->hasItem ? pack->itemCount : 0, 0));
  }

  void OnStart() override {
    needQuit_ = false;
    if (ui.exitBtn) return;
    ReadManifest(ui);
    SetBtnClick(ui.exitBtn, {this, &TaskRewardsPanel::OnExit});
  }
  void OnExit() {
    Leave();
    Close();
  }
  void Register() override { Listen(scene_, prop::FinishTime, {this, &TaskRewardsPanel::ShowTime}); }

  static int64_t Wait() { return ParseInt(SystemValue("clonescene", "finish_wait_time")); }
  int64_t Duration() const { return (scene_->Get(prop::FinishTime) - scene_->Get(prop::StartTime)) / 1000; }
  void ShowTime() {
    finish_ = scene_->Get(prop::FinishTime);
    ShowSeconds(std::max<int64_t>(0, Duration() - Wait()));
  }
  void ShowSeconds(int64_t seconds) {
    const std::string text = seconds > 59
        ? GameItemUtil::GetLanguageThenFormat("FightWinPanel_1", {seconds / 60, seconds % 60})
        : GameItemUtil::GetLanguageThenFormat("FightWinPanel_4", {seconds});
    SetText(ui.timeText, text);
  }
  void OnUpdate() override {
    const int64_t left = std::max<int64_t>(0, (finish_ - ServerTimeManager::GetServerTime()) / 1000);
    SetText(ui.exitText, GameItemUtil::GetLanguageThenFormat("stringui_71", {left}));
    if (left < 1 && std::exchange(needQuit_, false)) Leave();
  }
  static void Leave() { Send(LeaveInstance{}); }
};
REGISTER(TaskRewardsPanel);

struct NPCTalkPanelManifest {
  WIDGET(Text, TalkName);
  WIDGET(Text, TalkContent);
};

// An NPC says something, until the player closes the panel. Opened with the NPC's config ID and the text.
class NPCTalkPanel : public UIBase {
  HANDLER(ClosePanel);
  NPCTalkPanelManifest ui;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    const auto [npc, words] = Given<HearNpc>();
    if (!words) return;
    SetText(ui.TalkName, GetLanguageText("name_" + std::to_string(npc)));
    SetText(ui.TalkContent, *words);
    NpcTalk::Speak(npc);
  }
  void ClosePanel() { Close(); }
};
REGISTER(NPCTalkPanel);
