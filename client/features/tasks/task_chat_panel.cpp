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
  Ref<TaskPrizeList> prizes_ = New<TaskPrizeList>();
  int curTaskID_ = -1, curNpcConfig_ = 0;
  std::array<std::string, m_totalNum> playerLines_, npcLines_;  // the lines of the player and of the NPC
  int curIndex_ = 1, lastNpcLine_ = 0;  // the next slot, and the last slot with a line of the NPC
  bool nextIsMine_ = true, curIsMine_ = false;
  Ref<RenderObject> playerFigure_, npcFigure_;  // the figures of the player and the NPC
  bool goesOnByItself_ = false;  // continues automatically, and shows the rewards at the end
  bool isdouble_ = true, isTapped_ = false;
  int countDown_ = 10, curDown_ = 10;
  bool startDown_ = false;
  float timeAdd_ = 0, timeEvery_ = 0;  // ages in seconds: of the whole line, and of its current second

  void Init() override { ReadManifest(ui); }

  void OnStart() override {
    const auto given = Given<HearTask>();
    if (!given.task) return;
    const int task = *given.task;
    if (SceneDataManager::IsCreateRole()) SetText(ui.confirmText, GetLanguageText("system_ui_auto_731"));
    const auto pack = ConfigManager::Get<TaskRewardsPackCfgLoader>()->GetConfig(task);
    isdouble_ = pack && pack->CanExpDouble == 1;
    SetAwardState(false);
    TimeFalse(false);
    isTapped_ = startDown_ = curIsMine_ = false;
    countDown_ = LineOf(task) == TaskLineType::TASK_LINE_BOUNTYLINE ? m_bountTime : m_mainTime;
    RestartCountdown();
    curTaskID_ = task;
    curNpcConfig_ = given.npc;
    const bool hasPrizes = prizes_->Show(ui.m_horizontalScrollView, curTaskID_, "RoleKey");
    SetText({ui.singleAward->node, "Text"}, GetLanguageText(hasPrizes ? "claim_task_001" : "accept_task_001"));
    if (curTaskID_ > 0) ShowTalkContent();
    if (given.countsDown) TimeFalse(true);
  }
  void OnClose() override {
    startDown_ = false;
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
    const std::string key = "event_test_" + std::to_string(TaskTexts::KeyOf(curTaskID_));
    ShowConversation();
    lastNpcLine_ = 0;
    for (int i = 0; i < m_totalNum; ++i) {
      playerLines_[size_t(i)] = GetLanguageText(key + "_m" + std::to_string(i));
      npcLines_[size_t(i)] = GetLanguageText(key + "_n" + std::to_string(i));
      if (!npcLines_[size_t(i)].empty()) lastNpcLine_ = i;
    }
    nextIsMine_ = !playerLines_[1].empty();
    curIndex_ = 1;
    const std::string opening = GetLanguageText(key);
    if (opening.empty()) return ShowNextContent();
    ShowSpeaker(false);
    SetText(ui.m_taskDescribe, opening);
  }
  void ShowConversation() {
    RenderTextureManager::ClearMultiRender(node->name);
    playerFigure_ = RenderTextureManager::RenderMultiEntity(MainPlayer(), Vec3(0), Vec3(0), node->name, true, true);
    const Ref<NetObject> figure = MakeNpcFigure(curNpcConfig_);
    const Vec3 vec = ConfigManager::Get<BossCloneLoader>()->GetRenderPos(curNpcConfig_);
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
        isMine ? PlainText(MainPlayer()->Get(prop::Name)) : GetLanguageText("name_" + std::to_string(curNpcConfig_)));
    const Ref<RenderObject> figure = isMine ? playerFigure_ : npcFigure_;  // none: the text is shown without a picture
    SetActive(ui.uiModel, bool(figure));
    if (ui.uiModel && ui.uiModel->renderObj != figure) ui.uiModel->SetRenderObject(figure);
  }

  bool Has(const std::array<std::string, m_totalNum>& lines, int slot) const {
    return slot < m_totalNum && !lines[size_t(slot)].empty();
  }
  void ShowNextContent() {
    const int slot = curIndex_;
    if (!Has(playerLines_, slot) && !Has(npcLines_, slot)) return DoSubmitTask();
    const bool isMine = nextIsMine_ ? Has(playerLines_, slot) : !Has(npcLines_, slot);
    ShowSpeaker(isMine);
    SetText(ui.m_taskDescribe, (isMine ? playerLines_ : npcLines_)[size_t(slot)]);
    SetAwardState(!isMine && slot == lastNpcLine_ && goesOnByItself_);
    nextIsMine_ = isMine ? !Has(npcLines_, slot + 1) : Has(playerLines_, slot + 1);
    curIsMine_ = isMine;
    ++curIndex_;
    RestartCountdown();
  }
  void BgClick() {
    isTapped_ = true;
    ShowNextContent();
  }

  // ---- ending or beginning the quest

  void SetAwardState(bool state) {
    SetActive(ui.singleAward, state);
    SetActive(ui.doubleAward, state && isdouble_);
    SetActive(ui.m_horizontalScrollView, state);
  }
  void TimeFalse(bool show) {
    goesOnByItself_ = show;
    ShowAcceptRow(false);
    if (!show) return;
    const bool isLastWord = curIndex_ == lastNpcLine_ + 1 && !curIsMine_;  // the dialogue has only one line
    if ((lastNpcLine_ == 0 && !nextIsMine_) || (lastNpcLine_ > 0 && isLastWord)) SetAwardState(true);
    startDown_ = true;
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
    switch (LineOf(curTaskID_)) {
      case TaskLineType::TASK_LINE_GUILDLINE: offer(GetLanguageText("event_test_guild"), "accept_task_001"); break;
      case TaskLineType::TASK_LINE_BOUNTYLINE: offer(GetLanguageText("event_test_bounty"), "accept_task_001"); break;
      case TaskLineType::TASK_LINE_SPY: offer(GetLanguageText("event_test_spy"), "accept_task_001"); break;
      case TaskLineType::TASK_LINE_ESCORT: offer(TaskTexts::Talk(curTaskID_), "start_expressage_001"); break;
      default: break;
    }
    startDown_ = true;
  }

  // ---- the countdown

  void RestartCountdown() {
    timeAdd_ = timeEvery_ = 0;
    SetTimeText(curDown_ = countDown_);
  }
  void SetTimeText(int seconds) {
    const std::string text = GameItemUtil::GetLanguageThenFormat("QuestionPanel_5", {std::max(seconds, 0)});
    for (auto& place : {ui.timeText, ui.acceptTaskTime, ui.timeTextNoCommitL, ui.timeTextNoCommitR})
      SetText(place, text);
  }
  void OnUpdate() override {
    const bool isBeside = goesOnByItself_ && curIndex_ != lastNpcLine_ + 1;
    SetActive(ui.timeTextNoCommitL, isBeside && curIsMine_);
    SetActive(ui.timeTextNoCommitR, isBeside && !curIsMine_);
    if (!startDown_) return;
    timeAdd_ += FrameClock::FrameTime();
    timeEvery_ += FrameClock::FrameTime();
    if (timeEvery_ >= 1) {
      timeEvery_ = 0;
      SetTimeText(--curDown_);
    }
    if (timeAdd_ < float(countDown_)) return;
    SetTimeText(0);
    curDown_ = countDown_;
    isTapped_ = false;
    ShowNextContent();
  }

  // ---- completing the quest

  Ref<BaseEntity> Npc() const { return EntityManager::FindEntityByConfigID(curNpcConfig_); }
  void Submit(bool isDoubled) {
    constexpr int firstDream = 3003001, first = 101;  // the same quest before and after the player has made a character
    if (curTaskID_ == firstDream) curTaskID_ = first;
    if (Ref<BaseEntity> npc = Npc()) SubmitTask(curTaskID_, npc->ID(), isDoubled);
  }
  void DoSubmitTask() {
    if (isTapped_ && SceneDataManager::IsCreateRole()) return;
    Submit(false);
    DoAcceptTask();
  }
  void DoAcceptTask() {
    startDown_ = false;
    const Ref<BaseEntity> npc = Npc();
    Close();
    if (npc) BeginLoopTask(curTaskID_, npc->ID());
  }
  void DoCloseButton() {
    isTapped_ = false;
    DoSubmitTask();
  }
  void SingleAward() { Submit(false); }
  void DoubleAward() {
    startDown_ = false;
    AskForDouble({this, [this] {
      Submit(true);
      Close();
    }});
  }
};
REGISTER(TaskChatPanel);
