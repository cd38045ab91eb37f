#include <cmath>

#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "features/tasks/double_reward.h"
#include "features/tasks/npc_figure.h"
#include "features/tasks/task_talk.h"
#include "figures/render_rotation.h"
#include "figures/render_texture_manager.h"
#include "play/state/scene_data_manager.h"
#include "records/tasks.h"
#include "services/tasks/begin_task.h"
#include "services/tasks/task_prizes.h"
#include "services/tasks/task_texts.h"
#include "tables/bosses.h"
#include "tables/task_steps.h"
#include "ui/openings/tasks.h"
#include "ui/panel.h"

struct TaskChatPanelManifest {
  WIDGET(Text, m_npcName);
  WIDGET(Text, m_taskDescribe);
  WIDGET(Rect, m_uiModelTra);
  WIDGET(RenderRotation, uiModel);
  WIDGET(Text, timeText);
  WIDGET(Text, timeTextNoCommitL);  // beside what the player says,
  WIDGET(Text, timeTextNoCommitR);  // and what the other says
  WIDGET(LoopHorizontalScrollView, m_horizontalScrollView, TaskReceivePrizeItemCell);
  WIDGET(TriggerListener, singleAward);
  WIDGET(TriggerListener, doubleAward);
  WIDGET(Text, acceptTask);
  WIDGET(Text, acceptTaskTime);
  WIDGET(Text, confirmText);
  WIDGET(Rect, notNow);  // leaves what is offered, since all else takes it
};

struct SpeechPlace {
  FIELD(float, x);
  FIELD(float, y);
};

// Somebody and the player speak about a task, in turns, each seen beside his words. A tap goes on, and so does a
// countdown; after the last word the task is handed in, or begun. Opened with [config id of who speaks, task, 1: goes
// on by itself]. Whoever opens it calls TimeFalse(true) for a task that ends, or SpecailDeal for one that begins.
class TaskChatPanel : public UIBase {
  OPERATION(TimeFalse);
  OPERATION(SpecailDeal);
  HANDLER(BgClick);
  HANDLER(DoCloseButton);
  HANDLER(SingleAward);
  HANDLER(DoubleAward);
  HANDLER(DoAcceptTask);
  // of name, words and figure, while the other speaks, and while the player does
  FIELD(std::vector<SpeechPlace>, m_TitlePos);
  FIELD(std::vector<SpeechPlace>, m_TextPos);
  FIELD(std::vector<SpeechPlace>, m_IconPos);

  // seconds a line; one with the reward beside it has as long again
  static constexpr int m_mainTime = 5, m_bountTime = 3;
  static constexpr float leastReading = 0.3f;            // a tap within it was meant for the line before

  TaskChatPanelManifest ui;
  Ref<TaskPrizeList> prizes = New<TaskPrizeList>();
  int m_curTaskID = -1, m_curNpcConfig = 0;
  TaskTalk talk;
  Ref<RenderObject> m_mRo, m_nRo;  // the player and the other
  bool m_curIsMine = false, isLastWord = false;
  bool m_noTask = false;           // goes on by itself, and shows the rewards at the end
  bool m_isdouble = false, m_peopleClik = false;
  int m_CountDown = m_mainTime;
  bool m_startDown = false;
  float m_timeAdd = 0;             // seconds since the line began

  void Init() override { ReadManifest(ui); }

  void OnStart() override {
    const auto given = Given<HearTask>();
    if (!given.task) return;
    ClosePanel("ChaptersPromptPanel");  // the title of the place would lie on the first words,
    for (auto tips : {"EquipContrastPanel", "ItemTipsPanel"}) ClosePanel(tips);  // so would a card that is still open
    // a walk begun before would carry him away from the reward
    if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->StopMove();
    m_curNpcConfig = given.npc;
    m_curTaskID = *given.task;
    if (SceneDataManager::IsCreateRole()) SetText(ui.confirmText, GetLanguageText("system_ui_auto_731"));
    auto pack = ConfigManager::Get<TaskRewardsPackCfgLoader>()->GetConfig(m_curTaskID);
    m_isdouble = pack && pack->CanExpDouble == 1;
    m_peopleClik = m_startDown = m_curIsMine = false;
    const bool isStory = LineOf(m_curTaskID) == TaskLineType::TASK_LINE_MAINLINE;
    SetActive(ui.notNow, m_curTaskID > 0 && !isStory && !AcceptedTasks::Has(MainPlayer(), m_curTaskID));
    SetAwardState(false);
    TimeFalse(false);
    m_CountDown = LineOf(m_curTaskID) == TaskLineType::TASK_LINE_BOUNTYLINE ? m_bountTime : m_mainTime;
    RestartCountdown();
    if (m_curTaskID > 0) ShowTalkContent();
    if (given.countsDown) TimeFalse(true);
  }
  void Register() override {
    Ref<NetObject> player = MainPlayer();
    // whoever falls leaves the talk; the task waits for him
    Listen(player, prop::Dead, {this, [this, player] {
      if (player->Get(prop::Dead) != 0) Close();
    }});
  }
  void OnClose() override {
    m_startDown = false;
    m_mRo = m_nRo = nullptr;
    if (ui.uiModel) ui.uiModel->SetRenderObject(nullptr);
    RenderTextureManager::ClearMultiRender(node->name);
  }

  static TaskLineType LineOf(int id) {
    Row<TaskMainCfg> task = FindTask(id);
    return task ? TaskLineType(task->Line) : TaskLineType::TASK_LINE_OTHER;
  }
  Ref<BaseEntity> Npc() const { return EntityManager::FindEntityByConfigID(m_curNpcConfig); }

  // ---- who speaks

  void ShowTalkContent() {
    ShowConversation();
    talk = TaskTalk(m_curTaskID);
    SetText(ui.m_taskDescribe, "");
    if (!GoOn() && !IsOffered()) DoSubmitTask();  // nobody has anything to say
  }
  bool IsOffered() const {  // those have words of their own, see SpecailDeal
    const TaskLineType line = LineOf(m_curTaskID);
    return line == TaskLineType::TASK_LINE_GUILDLINE || line == TaskLineType::TASK_LINE_BOUNTYLINE ||
        line == TaskLineType::TASK_LINE_SPY || line == TaskLineType::TASK_LINE_ESCORT;
  }
  void ShowConversation() {
    RenderTextureManager::ClearMultiRender(node->name);
    m_mRo = RenderTextureManager::RenderMultiEntity(MainPlayer(), Vec3(0), Vec3(0), node->name, true, true);
    if (auto shown = m_mRo.As<NetObjectRenderObject>())
      if (auto player = shown->Entity().As<PlayerEntity>()) player->Speaks(true);
    Ref<NetObject> figure = MakeNpcFigure(m_curNpcConfig);
    const Vec3 vec = ConfigManager::Get<BossCloneLoader>()->GetRenderPos(m_curNpcConfig);
    m_nRo = figure ? RenderTextureManager::RenderMultiEntity(figure, vec, Vec3(0), node->name, true, true) : nullptr;
    for (auto& speaker : {m_mRo, m_nRo})
      if (speaker) ++speaker->views;  // who listens stays, and speaks again
  }
  static void Put(const WidgetOf<Node>& widget, const std::vector<SpeechPlace>& places, bool isMine) {
    const size_t side = isMine ? 1 : 0;
    if (Ref<Rect> rect = widget ? widget->Get<Rect>() : nullptr; rect && places.size() > side)
      rect->SetAnchoredPosition({places[side].x, places[side].y});
  }
  void ShowSpeaker(bool isMine) {
    Put(ui.m_npcName ? ui.m_npcName->node->Parent() : nullptr, m_TitlePos, isMine);
    Put(ui.m_taskDescribe, m_TextPos, isMine);
    Put(ui.m_uiModelTra, m_IconPos, isMine);
    SetText(ui.m_npcName,
        isMine ? PlainText(MainPlayer()->Get(prop::Name)) : GetLanguageText("name_" + std::to_string(m_curNpcConfig)));
    Ref<RenderObject> figure = isMine ? m_mRo : m_nRo;
    SetActive(ui.uiModel, bool(figure));
    if (ui.uiModel && ui.uiModel->renderObj != figure) ui.uiModel->SetRenderObject(figure);
  }

  bool GoOn() {
    TaskTalk::Line line;
    if (!talk.Next(line)) return false;
    m_curIsMine = line.isMine;
    isLastWord = line.isLastOfNpc;
    ShowSpeaker(line.isMine);
    SetText(ui.m_taskDescribe, line.text);
    SetAwardState(isLastWord && m_noTask);
    RestartCountdown();
    return true;
  }
  void ShowNextContent() {
    if (!GoOn()) DoSubmitTask();
  }
  void BgClick() {
    if (m_timeAdd < leastReading) return;
    m_peopleClik = true;
    ShowNextContent();
  }

  // ---- what the task is at

  void SetAwardState(bool state) {
    SetActive(ui.singleAward, state);
    SetActive(ui.doubleAward, state && m_isdouble);
    ShowPrizes(state);
  }
  void ShowPrizes(bool state) {
    SetActive(ui.m_horizontalScrollView, state);
    if (!state || !ui.m_horizontalScrollView) return;
    const size_t count = TaskPrizes(m_curTaskID, "RoleKey").value_or(std::vector<ItemPrizeInfo>()).size();
    constexpr float slot = 116;
    const Ref<LayoutElement> room = ui.m_horizontalScrollView->node->GetOrAdd<LayoutElement>();
    room->preferred = Vec2(slot * float(count), room->preferred.Get().y);  // the best one stands last
    prizes->Show(ui.m_horizontalScrollView, m_curTaskID, "RoleKey");
  }
  void TimeFalse(bool show) {
    m_noTask = show;
    ShowAcceptRow(false);
    if (!show) return;
    if (isLastWord || talk.BeginsWithReward()) SetAwardState(true);
    m_startDown = true;
  }
  void ShowAcceptRow(bool show) {
    if (ui.acceptTask) ui.acceptTask->node->Parent()->SetActive(show);
  }
  void SpecailDeal() {
    const bool isEscort = LineOf(m_curTaskID) == TaskLineType::TASK_LINE_ESCORT;
    auto offer = [&](const std::string& text) {
      ShowSpeaker(false);
      SetText(ui.m_taskDescribe, text);
      SetText(ui.acceptTask, GetLanguageText(isEscort ? "start_expressage_001" : "accept_task_001"));
      ShowAcceptRow(true);
      ShowPrizes(true);
    };
    switch (LineOf(m_curTaskID)) {
      case TaskLineType::TASK_LINE_GUILDLINE: offer(GetLanguageText("event_test_guild")); break;
      case TaskLineType::TASK_LINE_BOUNTYLINE: offer(GetLanguageText("event_test_bounty")); break;
      case TaskLineType::TASK_LINE_SPY: offer(GetLanguageText("event_test_spy")); break;
      case TaskLineType::TASK_LINE_ESCORT: offer(TaskTexts::Talk(m_curTaskID)); break;
      default: break;
    }
    m_startDown = true;
  }

  // ---- the countdown

  int SecondsOfLine() const {
    return ui.singleAward && ui.singleAward->node->IsActiveSelf() ? 2 * m_CountDown : m_CountDown;
  }
  void RestartCountdown() {
    m_timeAdd = 0;
    SetTimeText(SecondsOfLine());
  }
  void SetTimeText(int seconds) {
    const std::string text = GameItemUtil::GetLanguageThenFormat("QuestionPanel_5", {std::max(seconds, 0)});
    for (auto& place : {ui.timeText, ui.acceptTaskTime, ui.timeTextNoCommitL, ui.timeTextNoCommitR})
      SetText(place, text);
  }
  void LookAtPlayer() const {
    Ref<BaseEntity> npc = Npc(), player = EntityManager::MainPlayer();
    if (npc && player) npc->SetOrient((player->Position() - npc->Position()) * Vec3(1, 0, 1), false);
  }
  void OnUpdate() override {
    LookAtPlayer();
    m_timeAdd += FrameClock::FrameTime();
    const bool isOnButton = ui.singleAward && ui.singleAward->node->IsActiveSelf(), isBeside = m_noTask && !isOnButton;
    SetActive(ui.timeTextNoCommitL, isBeside && m_curIsMine);
    SetActive(ui.timeTextNoCommitR, isBeside && !m_curIsMine);
    if (!m_startDown) return;
    SetTimeText(int(std::ceil(float(SecondsOfLine()) - m_timeAdd)));
    if (m_timeAdd < float(SecondsOfLine())) return;
    m_peopleClik = false;
    ShowNextContent();
  }

  // ---- the end

  void Send(bool isDoubled) {
    constexpr int firstDream = 3003001, first = 101;  // the same task before and after the player has a role
    if (m_curTaskID == firstDream) m_curTaskID = first;
    if (Ref<BaseEntity> npc = Npc()) SubmitTask(m_curTaskID, npc->ID(), isDoubled);
  }
  void DoSubmitTask() {
    if (m_peopleClik && SceneDataManager::IsCreateRole()) return;
    Send(false);
    DoAcceptTask();
  }
  void DoAcceptTask() {
    m_startDown = false;
    Ref<BaseEntity> npc = Npc();
    Close();
    if (npc) BeginLoopTask(m_curTaskID, npc->ID());
  }
  void DoCloseButton() {
    m_peopleClik = false;
    DoSubmitTask();
  }
  void SingleAward() {
    m_peopleClik = false;
    DoSubmitTask();
  }
  void DoubleAward() {
    static DoubleReward question;
    m_startDown = false;
    question.Ask({this, [this] {
      Send(true);
      Close();
    }});
  }
};
REGISTER(TaskChatPanel);
