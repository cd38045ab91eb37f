#include "behaviour/links/hyperlink_manager.h"
#include "core/timers/object_life.h"
#include "records/tasks.h"
#include "services/tasks/task_flow.h"
#include "services/tasks/task_link.h"
#include "services/tasks/task_prizes.h"
#include "services/tasks/task_texts.h"
#include "tables/task_steps.h"
#include "ui/buttons/kept_choice.h"
#include "ui/dialogs/common_message_panel.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/consume_helper.h"
#include "ui/motion/digit_wheel.h"
#include "ui/panel.h"

// These are a reward of a bounty, of a guild quest, and of a spy's errand.
class TaskHunterPrizeItemCell : public TaskPrizeCell {};
class FactionTaskPrizeItemCell : public TaskPrizeCell {};
REGISTER(TaskHunterPrizeItemCell);
REGISTER(FactionTaskPrizeItemCell);

// A chain of quests with a limit per day: the current quest with its reward, a button to finish it for gold, and a
// purse of money after the last one. If the player doesn't take the purse, the panel does.
class LoopTaskPanel : public UIBase {
 public:
  struct Loop {
    TaskLineType line;
    const char* root;  // the node that contains all parts
    void (*finishOne)();  // finishes the current quest for gold
    void (*takePurse)();
    int link;          // leads to the person with the first quest
    bool holdsLinks;   // no link starts while a quest is being finished for gold
    std::array<const char*, 3> hosts{"TaskSelectPanel"};  // the windows around this panel, which close with it
    int patience = 10;  // seconds until the panel takes the purse; 0: never, and without effects
  };
  explicit LoopTaskPanel(const Loop& loop) : loop_(loop) {}
  template <IsCommand Command>
  static void Say() {
    Send(Command{});
  }

 private:
  static constexpr int wheels = 9;  // the number of digits
  FIELD(Ref<Text>, countdown);
  const Loop loop_;
  struct {
    Ref<Node> effect;
    Ref<Node> award;  // the rewards
    Ref<LoopHorizontalScrollView> awards;
    Ref<TriggerListener> go, get, immediately;
    Ref<Node> content;     // the goal of the quest
    Ref<Node> headline;    // the quest's number in the chain
    Ref<Node> accomplish;  // the length of the chain
  } ui;
  Ref<TaskPrizeList> prizes_ = New<TaskPrizeList>();
  Ref<ObjectLife> timer_ = New<ObjectLife>();
  TaskLoopInfo info_{.loopStatus = -2, .extraStatus = 1};  // until the server sends the chain

  std::string PathOf(std::string_view part) const { return Format("{0}/{1}", {loop_.root, part}); }
  Ref<Node> Part(std::string_view part) const { return GetTargetNode(PathOf(part)); }
  Ref<TriggerListener> Button(std::string_view part) const { return ButtonOn(Part(part)); }

  void Init() override {
    ui = {Part("effect"), Part("award/award"), GetTargetComponent<LoopHorizontalScrollView>(PathOf("award/award")),
        Button("go"), Button("get"), Button("immediately"), Part("task_headline/content"), Part("headline"),
        Part("accomplish")};
    SetBtnClick(ui.immediately, {this, &LoopTaskPanel::DoTaskSubmitButton});
    SetBtnClick(ui.get, {this, [this] { DoTaskExGetButton(); }});
    SetBtnClick(ui.go, {this, [this] { DoTaskTraceButton(); }});
    if (loop_.patience > 0) PlayUIEffect(8000100, ui.effect, SortTypeEnum::FRONT, true);
  }
  void OnStart() override {
    for (int i = 0; i < wheels; ++i)
      if (auto wheel = Wheel(i)) wheel->PlayMoveNumber(0, 0);  // stops wheels that are still rolling
    ShowLoop();
    if (loop_.patience <= 0 || ui.get->disabled) return;
    ShowTimeLeft(loop_.patience);
    timer_->Set(1, float(loop_.patience), true, {this, &LoopTaskPanel::CloseFinish}, {this, &LoopTaskPanel::CloseRun},
        false, nullptr, true);
  }
  void Register() override { TaskBook::RegisterCallback({this, &LoopTaskPanel::OnTaskLoopChange}); }
  void UnRegister() override { TaskBook::UnregisterCallback({this, &LoopTaskPanel::OnTaskLoopChange}); }
  void OnUpdate() override { timer_->Update(); }
  void OnClose() override { timer_->Pause(); }
  void CloseAll() {
    Close();
    for (const char* host : loop_.hosts)
      if (host) ClosePanel(host);
  }
  void OnTaskLoopChange(const TaskChange& change) {
    if (change.what == TaskEvent::Loop) ShowLoop();
    else if (change.task == info_.taskID) ShowTaskContent();  // "Finish now" stays off until the server has answered
  }

  Ref<NewNumberTrunView> Wheel(int index) const {
    return GetTargetComponent<NewNumberTrunView>(PathOf("premium/CenterParent/center" + std::to_string(index)));
  }

  // ---- showing the quest

  void ShowLoop() {
    info_ = TaskBook::Loop(int(loop_.line)).value_or(info_);
    const bool isThere = info_.taskID > 0, isOver = info_.loopStatus == 1;
    SetActive(ui.content, isThere);
    SetActive(ui.award, isThere);
    if (ui.get) ui.get->disabled = !(isThere && isOver && info_.extraStatus != 1);
    if (ui.immediately) ui.immediately->disabled = !isThere || info_.loopStatus != 0;
    if (isThere) ShowTaskContent();
  }
  // The goal of a quest. Goals of the kind "custom" are only shown if they are plain text.
  static std::string TextOf(int task, bool isRunning) {
    const auto isPlain = [](int type, int kind) { return type != int(TaskType::TASKTYPE_CUSTOM) || kind == 1; };
    if (isRunning) {
      const auto known = TaskBook::Find(task);
      return known && known->taskTarget && isPlain(known->taskTarget->taskType, known->taskTarget->taskSubType)
          ? TaskTexts::Step(*known)
          : "";
    }
    const auto row = FindTask(task);
    const auto own = ConfigManager::Get<TaskDefineCfgLoader>()->GetConfig(task);
    return row && isPlain(row->Type, own ? own->DefineType : 0) ? TaskTexts::ComingStep(task, true) : "";
  }
  void ShowTaskContent() {
    SetText(ui.headline, GameItemUtil::GetLanguageThenFormat("stringui_73", {info_.loop}));
    SetText(ui.accomplish, Format("{0}/{1}", {info_.loop, info_.loops}));
    if (info_.loopStatus == 0 || info_.loopStatus == 1 || info_.loopStatus == -2)
      SetText(ui.content, TextOf(info_.taskID, info_.loopStatus == 0));
    if (info_.loopStatus == 1 && loop_.patience > 0) PlayUIEffect(8000014, ui.effect, SortTypeEnum::FRONT, true);
    SetActive(ui.award, prizes_->Show(ui.awards, info_.taskID));
  }

  // ---- the purse

  void CloseRun(QuickVarList&, float time, float) {
    ShowTimeLeft(std::max(0, int(std::ceil(float(loop_.patience) - time))));
  }
  void ShowTimeLeft(int left) {
    SetText(countdown,
        GetLanguageText("FactionTaskPanel_text_3") + "(" +
            GameItemUtil::GetLanguageThenFormat("QuestionPanel_5", {left}) + ")");
  }
  void CloseFinish(QuickVarList&, float) {
    if (!ui.get->disabled) DoTaskExGetButton();
    CloseAll();
    GameEventManager::RaiseEvent(GameEventTypes::ExecuteMainTask);
  }
  void DoTaskExGetButton() {
    ui.get->disabled = true;
    const std::string amount = std::to_string(std::max(0, info_.coins));
    for (int i = 0; i < wheels; ++i) {
      const int at = int(amount.size()) - wheels + i;
      if (auto wheel = Wheel(i)) wheel->PlayMoveNumber(at >= 0 ? amount[size_t(at)] - '0' : 0, float(10 + 10 * i));
    }
    loop_.takePurse();
    if (loop_.patience <= 0) return;
    TaskFlow::State().lineType = 0;
    SetText(countdown, GetLanguageText("FactionTaskPanel_text_3"));
    timer_->Pause();
    constexpr int shine = 8000014;
    CallLater(1, {this, [this] { StopUIEffect(shine, ui.effect); }});
  }

  // ---- the quest

  void DoTaskSubmitButton() {
    HyperlinkManager::EndHyperlink();
    const GameItemUtil::Action buy{this, [this] {
      ui.immediately->disabled = true;
      if (loop_.holdsLinks) TaskFlow::FinishImmediately();
      loop_.finishOne();
    }};
    if (IsUnasked()) return buy();
    if (auto dialog = PanelManager::OpenPanel<CommonMessagePanel>("CommonMessagePanel"))
      dialog->Init(buy, GameItemUtil::GetLanguageThenFormat("buy_god_ui_06", {PriceOfLoopTask, PriceOfLoopTask}), false,
          GetLanguageText("buy_god_ui_07"), {this, [this](bool chosen) { IsUnasked() = chosen; }});
  }
  // True if quests are finished for gold without a question. Each chain has its own setting.
  bool& IsUnasked() const { return KeptChoice("buy off/" + std::to_string(int(loop_.line))); }
  void DoTaskTraceButton() {
    CloseAll();
    if (info_.loopStatus == 1) return;
    if (info_.loopStatus == -2) return (void)HyperlinkManager::BeginHyperlink(loop_.link);
    if (const int link = LinkOfTask(info_.taskID); link > 0) HyperlinkManager::BeginHyperlink(link);
  }
};

class TaskHunterUIPanel : public LoopTaskPanel {
 public:
  TaskHunterUIPanel()
      : LoopTaskPanel({TaskLineType::TASK_LINE_BOUNTYLINE, "task_reward", Say<FinishBounty>, Say<TakeBountyPurse>,
            16010071, true}) {}
};
REGISTER(TaskHunterUIPanel);

class SpyTaskPanel : public LoopTaskPanel {
  HANDLER(OnClickClose);
  void OnClickClose() { Close(); }

 public:
  SpyTaskPanel()
      : LoopTaskPanel(
            {TaskLineType::TASK_LINE_SPY, "insignificance", Say<FinishErrand>, Say<TakeErrandPurse>, 16011591, false}) {
  }
};
REGISTER(SpyTaskPanel);

class FactionTaskPanel : public LoopTaskPanel {
  HANDLER(OnClickClose);
  void OnClickClose() { Close(); }

 public:
  static constexpr Loop loop{TaskLineType::TASK_LINE_GUILDLINE, "task_reward", Say<FinishGuildTask>,
      Say<TakeGuildPurse>, 16010074, true, {"FactionMainPanel", "FactionSelectPanel", "FactionTaskPanel"}, 0};
  FactionTaskPanel() : LoopTaskPanel(loop) {}
};
REGISTER(FactionTaskPanel);

// The same for the guild hall.
class FactionTaskBranchPanel : public LoopTaskPanel {
  HANDLER(OpenTaskClick);
  void OpenTaskClick() { OpenPanel("FactionTaskPanel"); }

 public:
  FactionTaskBranchPanel() : LoopTaskPanel(FactionTaskPanel::loop) {}
};
REGISTER(FactionTaskBranchPanel);
