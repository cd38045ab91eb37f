/*
 * Finds the NPC for the given config ID, asks NpcTalk which quest he has for the player, and fills
 * texts, rewards and buttons to suit. InitTask stores curNpc_ and curTaskID_, which the answers
 * and ShowTalkContent read, so it has to run before them. Accepting goes through DoAcceptTask;
 * handing in goes through Submit, whether by a click, for a double reward or at the end of the
 * countdown. Both close the panel.
 */
#include "entity/registry/entity_manager.h"
#include "features/tasks/double_reward.h"
#include "play/input/npc_talk.h"
#include "services/tasks/begin_task.h"
#include "services/tasks/task_prizes.h"
#include "services/tasks/task_texts.h"
#include "tables/task_steps.h"
#include "ui/panel.h"
#include "ui/panels/panel_manager.h"

struct TaskReceivePanelManifest {
  WIDGET(Text, m_npcName, "task_npcname");
  WIDGET(Text, m_taskName, "task_name");
  WIDGET(Text, m_taskDescribe, "task_describe/describe");
  WIDGET(TriggerListener, m_taskAccept, "accept");
  WIDGET(TriggerListener, m_taskSubmit, "receive");
  WIDGET(Rect, m_taskAward, "task_award");
  WIDGET(TriggerListener, m_taskEscort, "escort");
  WIDGET(LoopHorizontalScrollView, m_horizontalScrollView, "task_award/award", TaskReceivePrizeItemCell);
  WIDGET(Text, countdownText, "Timecount");
  WIDGET(Rect, m_bg5, "bg/bg5");
  WIDGET(Rect, receiveButton, "receive_button");
  WIDGET(TriggerListener, receive1, "receive_button/receive1");
  WIDGET(TriggerListener, receive2, "receive_button/receive2");
  WIDGET(TriggerListener, CloseBtn, "CloseBtn");
};

// An NPC offers a quest. Shows the text and the reward, and a button to accept it. Opened with the NPC's config ID.
// TaskChatPanel shows quests that end at this NPC.
class TaskReceivePanel : public UIBase {
  TaskReceivePanelManifest ui;
  Ref<TaskPrizeList> prizes_ = New<TaskPrizeList>();
  Ref<BaseEntity> curNpc_;
  // Values of 0 or less mean that there is no quest to answer.
  int curTaskID_ = -1;

  void Init() override {
    ReadManifest(ui);
    auto bind = [&](const Ref<TriggerListener>& button, void (TaskReceivePanel::*action)()) {
      SetBtnClick(button, {this, [this, action] { (this->*action)(); }});
    };
    bind(ui.CloseBtn, &TaskReceivePanel::Leave);
    bind(ui.m_taskAccept, &TaskReceivePanel::DoAcceptTask);
    // Escort quests have a button of their own, but are accepted in the same way.
    bind(ui.m_taskEscort, &TaskReceivePanel::DoAcceptTask);
    bind(ui.m_taskSubmit, &TaskReceivePanel::SingleAward);
    bind(ui.receive1, &TaskReceivePanel::SingleAward);
    bind(ui.receive2, &TaskReceivePanel::DoubleAward);
  }
  void OnStart() override { InitTask(); }
  void OnClose() override {
    curNpc_ = nullptr;
    // The countdown belongs to PanelManager, not to this panel. Unless stopped here, it would go
    // on after closing and call SingleAward.
    PanelManager::Instance()->StopRoutine(uiName);
  }
  void Destroy() override { OnClose(); }
  void Leave() { Close(); }

  void InitTask() {
    // Forgets the quest of an earlier opening, which could otherwise be answered if the NPC isn't
    // found now.
    curTaskID_ = -1;
    SetActive(ui.countdownText, false);
    const auto [npc] = Given<int>();
    curNpc_ = EntityManager::FindEntityByConfigID(npc);
    if (!curNpc_) return;
    Ref<NetObject> player = MainPlayer();
    curTaskID_ = NpcTalk::GetTaskIDByCanSubmit(*curNpc_->netObject, *player);
    // A quest that can be handed in goes before any new one. Only its ID is stored here; texts and
    // buttons are left to ShowTalkContent.
    if (curTaskID_ > 0) return;
    curTaskID_ = NpcTalk::GetTaskIDByCanAccept(*curNpc_->netObject, *player);
    Row<TaskMainCfg> task = FindTask(curTaskID_);
    if (!task) return;
    switch (TaskLineType(task->Line)) {
      case TaskLineType::TASK_LINE_GUILDLINE: return ShowOffer("guild");
      case TaskLineType::TASK_LINE_BOUNTYLINE: return ShowOffer("bounty");
      case TaskLineType::TASK_LINE_SPY: return ShowOffer("spy");
      case TaskLineType::TASK_LINE_ESCORT:
        ShowTexts(TaskTexts::Name(curTaskID_), TaskTexts::Talk(curTaskID_));
        ShowButtons(ui.m_taskEscort);
        return ShowRewards(0);
      default: return ShowTalkContent(false);
    }
  }
  void ShowTexts(const std::string& name, const std::string& words) {
    // The name comes from the given config ID, not from the entity: 3001 reads the text
    // "name_3001".
    SetText(ui.m_npcName, GetLanguageText("name_" + std::to_string(std::get<0>(Given<int>()))));
    SetText(ui.m_taskName, name);
    SetText(ui.m_taskDescribe, words);
  }
  void ShowOffer(const std::string& loop) {  // for any next quest of a chain
    ShowTexts(GetLanguageText("event_name_" + loop), GetLanguageText("event_test_" + loop));
    ShowButtons(ui.m_taskAccept);
    ShowRewards(0);
  }
  void ShowButtons(WidgetOf<Node> one) {
    const std::initializer_list<WidgetOf<Node>> all{
        ui.m_taskAccept, ui.m_taskSubmit, ui.m_taskEscort, ui.receiveButton};
    // Hiding all of them first clears what an earlier quest has left. receive1 and receive2 lie
    // below receiveButton and vanish with it.
    for (const WidgetOf<Node>& button : all) SetActive(button, false);
    SetActive(one, true);
  }
  void ShowRewards(int task) {  // 0: no rewards
    const bool pays = prizes_->Show(ui.m_horizontalScrollView, task);
    // The frame and its background follow the list, so no empty box remains when there is nothing
    // to win.
    SetActive(ui.m_taskAward, pays);
    SetActive(ui.m_bg5, pays);
  }

  void ShowTalkContent(bool isSubmit) {
    ShowTexts(TaskTexts::Name(curTaskID_), TaskTexts::Talk(curTaskID_));
    ShowRewards(curTaskID_);
    auto pack = ConfigManager::Get<TaskRewardsPackCfgLoader>()->GetConfig(curTaskID_);
    if (!isSubmit) ShowButtons(ui.m_taskAccept);
    else if (pack && pack->CanExpDouble == 1) {
      ShowButtons(ui.receiveButton);
      // ShowButtons has only switched on the parent of these two, so each needs its own call.
      SetActive(ui.receive1, true);
      SetActive(ui.receive2, true);
    } else ShowButtons(ui.m_taskSubmit);
  }

  // ---- the player's answer

  void DoAcceptTask() {
    // Both values are copied before Close, because OnClose sets curNpc_ to null.
    const int task = curTaskID_;
    const int64_t npc = curNpc_ ? curNpc_->ID() : 0;
    Close();
    if (task > 0 && npc) AcceptTask(task, npc);
  }
  void Submit(bool isDoubled) {
    // Sends before closing, since it reads the fields that OnClose clears. Without a quest or an
    // NPC the panel just closes.
    if (curTaskID_ > 0 && curNpc_) SubmitTask(curTaskID_, curNpc_->ID(), isDoubled);
    Close();
  }
  void SingleAward() { Submit(false); }
  void DoubleAward() {
    // Nothing is sent here. The quest is handed in only when AskForDouble runs the callback, and
    // until then this panel stays open.
    AskForDouble({this, [this] { Submit(true); }});
  }
  // For callers that complete the quest automatically after some seconds.
  OPERATION(InitTask);
  OPERATION(ShowTalkContent);
  OPERATION(AutoSubmit);
  OPERATION(TimerFinish);
  void TimerFinish() { SingleAward(); }
  void AutoSubmit(int seconds) {  // goes on even while a film hides the panel
    // The routine is started under the same name that OnClose uses to stop it.
    PanelManager::Instance()->StartRoutine(CountDown(seconds), uiName);
  }
  // With 3 seconds it shows 3, 2 and 1, waits a second after each, and then hands in the quest for
  // the single reward. With 0 or less it does so without waiting.
  Routine CountDown(int seconds) {
    SetActive(ui.countdownText, true);
    for (; seconds >= 1; --seconds) {
      SetText(ui.countdownText, GameItemUtil::GetLanguageThenFormat("taska_01", {seconds}));
      co_await Seconds(1);
    }
    SingleAward();
  }
};
REGISTER(TaskReceivePanel);
