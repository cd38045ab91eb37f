#include <array>

#include "entity/registry/entity_manager.h"
#include "features/tasks/double_reward.h"
#include "features/tasks/npc_figure.h"
#include "figures/render_rotation.h"
#include "figures/render_texture_manager.h"
#include "play/state/scene_data_manager.h"
#include "services/tasks/begin_task.h"
#include "services/tasks/task_prizes.h"
#include "services/tasks/task_texts.h"
#include "tables/bosses.h"
#include "tables/task_steps.h"
#include "ui/openings/tasks.h"
#include "ui/panel.h"
#include "ui/items/consume_helper.h"

struct TaskChatPanelManifest {
  WIDGET(Text, m_npcName);
  WIDGET(Text, m_taskDescribe);
  WIDGET(Rect, m_uiModelTra);
  WIDGET(RenderRotation, uiModel);
  WIDGET(Text, timeText);
  WIDGET(Text, timeTextNoCommitL);  // shown while the player speaks
  WIDGET(Text, timeTextNoCommitR);  // shown while the NPC speaks
  WIDGET(LoopHorizontalScrollView, m_horizontalScrollView, TaskReceivePrizeItemCell);
  WIDGET(TriggerListener, singleAward);
  WIDGET(TriggerListener, doubleAward);
  WIDGET(Text, acceptTask);
  WIDGET(Text, acceptTaskTime);
  WIDGET(Text, confirmText);
};

// A side quest in an NPC's list.
struct TaskBranchCellManifest {
  WIDGET(Rect, select);
  WIDGET(Text, level);
  WIDGET(Text, info);
  WIDGET(Text, state);
};
class TaskBranchCell : public CellOf<TaskBranchCellManifest> {};
REGISTER(TaskBranchCell);

// A dialogue between an NPC and the player about a quest. They speak in turns, and the speaker's picture is shown
// beside the text. A tap or a countdown continues. After the last line the quest is completed or begun. Opened with
// [the NPC's config ID, quest, 1: continues automatically]. The caller then calls TimeFalse(true) for a quest that
// ends, or SpecailDeal for one that begins.
//
// The dialogue may have an opening line. After that, both speakers may have a line in each slot from 1 to 9. If one has
// none, the other goes on.
class TaskChatPanel : public UIBase {
  OPERATION(TimeFalse);
  OPERATION(SpecailDeal);
  HANDLER(BgClick);
  HANDLER(ShowNextContent);
  HANDLER(DoSubmitTask);
  HANDLER(DoCloseButton);
  HANDLER(SingleAward);
  HANDLER(DoubleAward);
  HANDLER(DoAcceptTask);
  // The places of name, text and figure: first while the NPC speaks, then while the player speaks.
  FIELD(std::vector<Vec3>, m_TitlePos);
  FIELD(std::vector<Vec3>, m_TextPos);
  FIELD(std::vector<Vec3>, m_IconPos);

  // The number of slots, and the seconds per line.
  static constexpr int m_totalNum = 10, m_mainTime = 5, m_bountTime = 3;

  TaskChatPanelManifest ui;
  Ref<TaskPrizeList> prizes = New<TaskPrizeList>();
  int m_curTaskID = -1, m_curNpcConfig = 0;
  std::array<std::string, m_totalNum> playerLines_, npcLines_;  // the lines of the player and of the NPC
  int m_curIndex = 1, lastNpcLine_ = 0;  // the next slot, and the last slot with a line of the NPC
  bool m_nextIsMine = true, m_curIsMine = false;
  Ref<RenderObject> playerFigure_, npcFigure_;  // the figures of the player and the NPC
  bool goesOnByItself_ = false;  // continues automatically, and shows the rewards at the end
  bool m_isdouble = true, isTapped_ = false;
  int m_CountDown = 10, m_curDown = 10;
  bool m_startDown = false;
  float m_timeAdd = 0, m_timeEvery = 0;  // ages in seconds: of the whole line, and of its current second

  void Init() override { ReadManifest(ui); }

  void OnStart() override {
    const auto given = Given<HearTask>();
    if (!given.task) return;
    const int task = *given.task;
    if (SceneDataManager::IsCreateRole()) SetText(ui.confirmText, GetLanguageText("system_ui_auto_731"));
    const auto pack = ConfigManager::Get<TaskRewardsPackCfgLoader>()->GetConfig(task);
    m_isdouble = pack && pack->CanExpDouble == 1;
    SetAwardState(false);
    TimeFalse(false);
    isTapped_ = m_startDown = m_curIsMine = false;
    m_CountDown = LineOf(task) == TaskLineType::TASK_LINE_BOUNTYLINE ? m_bountTime : m_mainTime;
    RestartCountdown();
    m_curTaskID = task;
    m_curNpcConfig = given.npc;
    const bool hasPrizes = prizes->Show(ui.m_horizontalScrollView, m_curTaskID, "RoleKey");
    SetText({ui.singleAward->node, "Text"}, GetLanguageText(hasPrizes ? "claim_task_001" : "accept_task_001"));
    if (m_curTaskID > 0) ShowTalkContent();
    if (given.countsDown) TimeFalse(true);
  }
  void OnClose() override {
    m_startDown = false;
    playerFigure_ = npcFigure_ = nullptr;
    if (ui.uiModel) ui.uiModel->SetRenderObject(nullptr);
    RenderTextureManager::ClearMultiRender(node->name);
  }

  static TaskLineType LineOf(int id) {
    Row<TaskMainCfg> task = FindTask(id);
    return task ? TaskLineType(task->Line) : TaskLineType::TASK_LINE_OTHER;
  }

  // ---- the speakers

  void ShowTalkContent() {
    const std::string key = "event_test_" + std::to_string(TaskTexts::KeyOf(m_curTaskID));
    ShowConversation();
    lastNpcLine_ = 0;
    for (int i = 0; i < m_totalNum; ++i) {
      playerLines_[size_t(i)] = GetLanguageText(key + "_m" + std::to_string(i));
      npcLines_[size_t(i)] = GetLanguageText(key + "_n" + std::to_string(i));
      if (!npcLines_[size_t(i)].empty()) lastNpcLine_ = i;
    }
    m_nextIsMine = !playerLines_[1].empty();
    m_curIndex = 1;
    const std::string opening = GetLanguageText(key);
    if (opening.empty()) return ShowNextContent();
    ShowSpeaker(false);
    SetText(ui.m_taskDescribe, opening);
  }
  void ShowConversation() {
    RenderTextureManager::ClearMultiRender(node->name);
    playerFigure_ = RenderTextureManager::RenderMultiEntity(MainPlayer(), Vec3(0), Vec3(0), node->name, true, true);
    const Ref<NetObject> figure = MakeNpcFigure(m_curNpcConfig);
    const Vec3 vec = ConfigManager::Get<BossCloneLoader>()->GetRenderPos(m_curNpcConfig);
    npcFigure_ =
        figure ? RenderTextureManager::RenderMultiEntity(figure, vec, Vec3(0), node->name, true, true) : nullptr;
    for (auto& speaker : {playerFigure_, npcFigure_})
      if (speaker) ++speaker->views;  // keeps the figures loaded, because both speak again
  }
  static void Put(const WidgetOf<Node>& widget, const std::vector<Vec3>& places, bool isMine) {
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
    const Ref<RenderObject> figure = isMine ? playerFigure_ : npcFigure_;  // none: the text is shown without a picture
    SetActive(ui.uiModel, bool(figure));
    if (ui.uiModel && ui.uiModel->renderObj != figure) ui.uiModel->SetRenderObject(figure);
  }

  bool Has(const std::array<std::string, m_totalNum>& lines, int slot) const {
    return slot < m_totalNum && !lines[size_t(slot)].empty();
  }
  void ShowNextContent() {
    const int slot = m_curIndex;
    if (!Has(playerLines_, slot) && !Has(npcLines_, slot)) return DoSubmitTask();
    const bool isMine = m_nextIsMine ? Has(playerLines_, slot) : !Has(npcLines_, slot);
    ShowSpeaker(isMine);
    SetText(ui.m_taskDescribe, (isMine ? playerLines_ : npcLines_)[size_t(slot)]);
    SetAwardState(!isMine && slot == lastNpcLine_ && goesOnByItself_);
    m_nextIsMine = isMine ? !Has(npcLines_, slot + 1) : Has(playerLines_, slot + 1);
    m_curIsMine = isMine;
    ++m_curIndex;
    RestartCountdown();
  }
  void BgClick() {
    isTapped_ = true;
    ShowNextContent();
  }

  // ---- ending or beginning the quest

  void SetAwardState(bool state) {
    SetActive(ui.singleAward, state);
    SetActive(ui.doubleAward, state && m_isdouble);
    SetActive(ui.m_horizontalScrollView, state);
  }
  void TimeFalse(bool show) {
    goesOnByItself_ = show;
    ShowAcceptRow(false);
    if (!show) return;
    const bool isLastWord = m_curIndex == lastNpcLine_ + 1 && !m_curIsMine;  // the dialogue has only one line
    if ((lastNpcLine_ == 0 && !m_nextIsMine) || (lastNpcLine_ > 0 && isLastWord)) SetAwardState(true);
    m_startDown = true;
  }
  void ShowAcceptRow(bool show) {
    if (ui.acceptTask) ui.acceptTask->node->Parent()->SetActive(show);
  }
  void SpecailDeal() {
    const auto offer = [&](const std::string& text, std::string_view button) {
      SetText(ui.m_taskDescribe, text);
      SetText(ui.acceptTask, GetLanguageText(button));
      ShowAcceptRow(true);
    };
    switch (LineOf(m_curTaskID)) {
      case TaskLineType::TASK_LINE_GUILDLINE: offer(GetLanguageText("event_test_guild"), "accept_task_001"); break;
      case TaskLineType::TASK_LINE_BOUNTYLINE: offer(GetLanguageText("event_test_bounty"), "accept_task_001"); break;
      case TaskLineType::TASK_LINE_SPY: offer(GetLanguageText("event_test_spy"), "accept_task_001"); break;
      case TaskLineType::TASK_LINE_ESCORT: offer(TaskTexts::Talk(m_curTaskID), "start_expressage_001"); break;
      default: break;
    }
    m_startDown = true;
  }

  // ---- the countdown

  void RestartCountdown() {
    m_timeAdd = m_timeEvery = 0;
    SetTimeText(m_curDown = m_CountDown);
  }
  void SetTimeText(int seconds) {
    const std::string text = GameItemUtil::GetLanguageThenFormat("QuestionPanel_5", {std::max(seconds, 0)});
    for (auto& place : {ui.timeText, ui.acceptTaskTime, ui.timeTextNoCommitL, ui.timeTextNoCommitR})
      SetText(place, text);
  }
  void OnUpdate() override {
    const bool isBeside = goesOnByItself_ && m_curIndex != lastNpcLine_ + 1;
    SetActive(ui.timeTextNoCommitL, isBeside && m_curIsMine);
    SetActive(ui.timeTextNoCommitR, isBeside && !m_curIsMine);
    if (!m_startDown) return;
    m_timeAdd += FrameClock::FrameTime();
    m_timeEvery += FrameClock::FrameTime();
    if (m_timeEvery >= 1) {
      m_timeEvery = 0;
      SetTimeText(--m_curDown);
    }
    if (m_timeAdd < float(m_CountDown)) return;
    SetTimeText(0);
    m_curDown = m_CountDown;
    isTapped_ = false;
    ShowNextContent();
  }

  // ---- completing the quest

  Ref<BaseEntity> Npc() const { return EntityManager::FindEntityByConfigID(m_curNpcConfig); }
  void Submit(bool isDoubled) {
    constexpr int firstDream = 3003001, first = 101;  // the same quest before and after the player has made a character
    if (m_curTaskID == firstDream) m_curTaskID = first;
    if (Ref<BaseEntity> npc = Npc()) SubmitTask(m_curTaskID, npc->ID(), isDoubled);
  }
  void DoSubmitTask() {
    if (isTapped_ && SceneDataManager::IsCreateRole()) return;
    Submit(false);
    DoAcceptTask();
  }
  void DoAcceptTask() {
    m_startDown = false;
    const Ref<BaseEntity> npc = Npc();
    Close();
    if (npc) BeginLoopTask(m_curTaskID, npc->ID());
  }
  void DoCloseButton() {
    isTapped_ = false;
    DoSubmitTask();
  }
  void SingleAward() { Submit(false); }
  void DoubleAward() {
    m_startDown = false;
    if (GameItemUtil::ifNeedPopupRecharge(HandInTask::priceOfDouble, false)) return Close();
    AskForDouble({this, [this] {
      Submit(true);
      Close();
    }});
  }
};
REGISTER(TaskChatPanel);
