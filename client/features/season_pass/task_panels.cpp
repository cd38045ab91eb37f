#include "features/season_pass/season_pass.h"
#include "properties/season_pass.h"
#include "records/season_pass.h"
#include "ui/effects/ui_effect.h"

struct TongxingzhengTaskUIPanelCellManifest {
  WIDGET(Text, text3);               // its title,
  WIDGET(Text, text1);               // what is to be done, and how far it is
  WIDGET(Text, text2);               // the experience
  WIDGET(TriggerListener, button1);  // leads there
  WIDGET(TriggerListener, ok2);      // claims it
  WIDGET(Rect, ok);
};
class TongxingzhengTaskUIPanelItem : public CellOf<TongxingzhengTaskUIPanelCellManifest> {};
REGISTER(TongxingzhengTaskUIPanelItem);

// A list of tasks, those of a week or those of the season.
class SeasonTaskList : public UIBase {
 protected:
  struct Manifest {
    WIDGET(LoopVerticalScrollView, itemsLHSV, TongxingzhengTaskUIPanelItem);
  };
  void Init() override {
    ReadManifest(list_);
    list_.itemsLHSV->SetHandler({this, &SeasonTaskList::OnItemShowHandle});
  }
  void Register() override { Listen<SeasonTasks>(MainPlayer(), {this, &SeasonTaskList::ShowTasks}); }
  virtual void ShowTasks() = 0;

  void ShowList(std::vector<SeasonTasks> tasks) {
    const bool isSame = tasks.size() == tasks_.size() && (tasks.empty() || tasks[0].task == tasks_[0].task);
    tasks_ = std::move(tasks);
    if (isSame) {
      list_.itemsLHSV->Refresh();
    } else {
      list_.itemsLHSV->Resume(int(tasks_.size()));
    }
  }

 private:
  void OnItemShowHandle(Ref<LoopViewPoolCell> cell, int index) {
    auto& its = cell.As<TongxingzhengTaskUIPanelItem>()->ui;
    const SeasonTasks& task = tasks_[size_t(index)];
    const auto row = SeasonPass::RowOf(task);
    SetText(its.text3, row ? GetLanguageText(row->Title) : "");
    SetText(its.text1, SeasonPass::TextOf(task));
    std::string worth = GameItemUtil::GetLanguageThenFormat("season_exp", {task.exp});
    if (task.weekly == 1 && task.times > 0)
      worth += "\n" + GameItemUtil::GetLanguageThenFormat("TongxingzhengJiangliUIPanel_21", {task.times});
    SetText(its.text2, worth);
    SetActive(its.button1, task.status == SeasonTasks::Running && row && row->HrefEvent != 0 && !SeasonPass::Rests());
    SetActive(its.ok2, task.status == SeasonTasks::Done);
    SetActive(its.ok, task.status == SeasonTasks::Claimed);
    its.button1->AddEventListener(PointerKind::Click, {this, [task](int, Ref<Node>) { SeasonPass::GoTo(task); }});
    its.ok2->AddEventListener(
        PointerKind::Click, {this, [task](int, Ref<Node>) { Send(FinishSeasonTask{task.task}); }});
  }
  Manifest list_;
  std::vector<SeasonTasks> tasks_;
};

struct TongxingzhengTaskUIPanelManifest {
  WIDGET(Text, text);                // which week
  WIDGET(Text, EndTime);
  WIDGET(Text, text1);               // its experience, of so much
  WIDGET(TriggerListener, box);      // for a busy week
  WIDGET(Text, text2);               // tasks of the season that are done
  WIDGET(TriggerListener, longTasks);
  WIDGET(Text, task_text);           // why nothing counts: the week has not begun, or the season is over
};

// The tasks of a week. The player may look back at those before, and sees that there will be more.
class TongxingzhengTaskUIPanel : public SeasonTaskList {
  HANDLER(OnClickNext);
  HANDLER(OnClickBackNext);
  HANDLER(OnClickBox);

  TongxingzhengTaskUIPanelManifest ui;
  int Week = 1, now = 0;  // the one that he looks at, the present one

  void Init() override {
    SeasonTaskList::Init();
    ReadManifest(ui);
  }
  void OnStart() override {
    now = 0;
    ShowTasks();
  }
  void Register() override {
    SeasonTaskList::Register();
    for (const char* property : {"SeasonCardWeekBoxState", "SeasonCardWeekExp"})
      Listen(MainPlayer(), property, {this, &TongxingzhengTaskUIPanel::SetBox});
    for (const char* property : {"SeasonCardWeek", "SeasonCardState"})
      Listen(MainPlayer(), property, {this, &TongxingzhengTaskUIPanel::ShowTasks});
    // the server may begin a week a moment before it is midnight here
    Listen(GameEventTypes::ActivityStatusChange, {this, &TongxingzhengTaskUIPanel::ShowTasks});
  }

  void ShowTasks() override {
    const int before = std::exchange(now, SeasonPass::Number("SeasonCardWeek"));
    if (now != before) Week = now;
    std::vector<SeasonTasks> tasks;
    if (Week <= now)
      for (const SeasonTasks& task : SeasonTasks::Of(MainPlayer()))
        if (task.weekly == 1 && task.week == Week && SeasonPass::RowOf(task)) tasks.push_back(task);
    ShowList(tasks);
    SetText(ui.text, GameItemUtil::GetLanguageThenFormat("TongxingzhengJiangliUIPanel_17", {Week}));
    SetActive(ui.task_text, Week > now || SeasonPass::Rests());
    SetText(ui.task_text,
        Week > now ? GameItemUtil::GetLanguageThenFormat("Seasoncard_TaskContent_47", {now})
                   : GetLanguageText("season_rests"));
    const SeasonPass::TaskCount count = SeasonPass::LongTasks();
    SetText(ui.text2, GameItemUtil::GetLanguageThenFormat("TongxingzhengJiangliUIPanel_28", {count.done, count.all}));
    SetActive({ui.longTasks->node, "redPoint"}, count.isWaiting);
    const DateTime today = ServerTimeManager::GetCurrDateTime();
    const int toSunday = (7 - int(today.DayOfWeek())) % 7;
    SetText(ui.EndTime,
        GameItemUtil::GetLanguageThenFormat("TongxingzhengJiangliUIPanel_29",
            {(today + TimeSpan::FromDays(toSunday + 7 * (Week - now))).ToString("yyyy/MM/dd")}));
    SetBox();
  }
  int LastWeek() const {
    int last = 0;
    for (const SeasonTasks& task : SeasonTasks::Of(MainPlayer()))
      if (SeasonPass::RowOf(task)) last = std::max(last, task.week);
    return last;
  }
  // One week beyond the present one tells that it is still to come.
  void OnClickNext(int, Ref<Node>) {
    if (Week < std::min(LastWeek(), SeasonPass::Number("SeasonCardWeek") + 1)) {
      ++Week;
      ShowTasks();
    }
  }
  void OnClickBackNext(int, Ref<Node>) {
    if (Week > 1) {
      --Week;
      ShowTasks();
    }
  }

  bool IsBoxEarned() const {
    return SeasonPass::Number("SeasonCardWeekExp") >= SeasonPass::Rules()->Number("WeekBoxEXP") &&
        SeasonPass::Number("SeasonCardWeekBoxState") != 1;
  }
  void SetBox() {
    constexpr int glow = 8000054;
    SetText(ui.text1,
        Format("{0}/{1}", {SeasonPass::Number("SeasonCardWeekExp"), SeasonPass::Rules()->Number("MaxWeekEXP")}));
    SetGrey(ui.box, !IsBoxEarned());
    if (IsBoxEarned()) {
      PlayUIEffect(glow, {ui.box->node, "effect"});
    } else {
      StopUIEffect(glow, {ui.box->node, "effect"});
    }
  }
  void OnClickBox(int, Ref<Node>) {
    if (SeasonPass::Number("SeasonCardWeekBoxState") == 1)
      return GameItemUtil::ShowSystemMessageByLanguage("season_box_taken");
    if (!IsBoxEarned())
      return GameItemUtil::ShowSystemMessageByLanguage("season_box_needs", {SeasonPass::Rules()->Number("WeekBoxEXP")});
    Send(OpenSeasonBox());
  }
};
REGISTER(TongxingzhengTaskUIPanel);

struct TongxingzhengSeasonTaskUIPaneManifest {
  WIDGET(Text, schedule);
  WIDGET(Text, until);     // tasks count
};

// Tasks that have the whole season; first those that can be claimed.
class TongxingzhengSeasonTaskUIPanel : public SeasonTaskList {
  TongxingzhengSeasonTaskUIPaneManifest ui;

  void Init() override {
    SeasonTaskList::Init();
    ReadManifest(ui);
  }
  void OnStart() override { ShowTasks(); }
  void Register() override {
    SeasonTaskList::Register();
    Listen(MainPlayer(), prop::SeasonCardState, {this, &TongxingzhengSeasonTaskUIPanel::ShowTasks});
  }
  void ShowTasks() override {
    std::vector<SeasonTasks> tasks;
    for (const SeasonTasks& task : SeasonTasks::Of(MainPlayer()))
      if (task.weekly == 0) tasks.push_back(task);
    std::ranges::stable_partition(tasks, [](auto& task) { return task.status == SeasonTasks::Done; });
    ShowList(tasks);
    SetText(ui.until,
        SeasonPass::Rests()
            ? GetLanguageText("season_tasks_over")
            : GameItemUtil::GetLanguageThenFormat("season_tasks_until", {SeasonPass::LastDayOfTasks()}));
    const SeasonPass::TaskCount count = SeasonPass::LongTasks();
    SetText(
        ui.schedule, GameItemUtil::GetLanguageThenFormat("TongxingzhengJiangliUIPanel_28", {count.done, count.all}));
  }
};
REGISTER(TongxingzhengSeasonTaskUIPanel);
