/*
 * Shows the quests of the season pass: a page with the quests of one week, and a separate panel
 * with those that last all season. Both read the player's SeasonTasks records, where weekly is 1
 * for the first kind and 0 for the second. OnStart fills each view from the records and the
 * player's properties, and the listeners set in Register draw it again after changes. Opening the
 * box and claiming a reward only send a request; the display follows when the player's data
 * changes.
 */
#include "base/date_time.h"
#include "features/season_pass/season_pass.h"
#include "platform/anim/animator.h"
#include "platform/device/wall_clock.h"
#include "ui/effects/ui_effect.h"
#include "ui/lists/list_rows.h"
#include "ui/red_points/red_points.h"

using GameItemUtil::GetLanguageThenFormat;

namespace {
// The constructor takes a snapshot, so a new object is made each time a view is filled. Claimed
// quests count as done too: with one Running, one Done and one Claimed quest, done is 2 and all
// holds 3.
struct LongTasks {  // quests that last for the whole season
  std::vector<SeasonTasks> all;
  int done = 0;
  LongTasks() {
    for (const SeasonTasks& task : SeasonTasks::Of(MainPlayer()))
      if (task.weekly == 0) {
        all.push_back(task);
        done += task.status != SeasonTasks::Running;
      }
  }
};
}  // namespace

struct TongxingzhengTaskUIPanelCellManifest {
  WIDGET(TriggerListener, button1);  // leads to the quest
  WIDGET(Text, text);                // how often it was done
  WIDGET(Text, text1);               // the goal and the progress
  WIDGET(Text, text2);               // the experience
  WIDGET(Text, text3);               // the title
};
class TongxingzhengTaskUIPanelItem : public CellOf<TongxingzhengTaskUIPanelCellManifest> {};
REGISTER(TongxingzhengTaskUIPanelItem);

struct TongxingzhengTaskUIPanelManifest {
  WIDGET(LoopVerticalScrollView, itemsLHSV, TongxingzhengTaskUIPanelItem);
  WIDGET(TriggerListener, button1);  // opens the next week, the next one the week before
  WIDGET(TriggerListener, button2);
  WIDGET(TriggerListener, box);      // the reward for a busy week
  WIDGET(TriggerListener, button3);
  WIDGET(Text, text);                // the number of the week
  WIDGET(Text, text1);               // the week's experience and its limit
  WIDGET(Text, text2);               // the number of done quests of the season
  WIDGET(Text, task_text);           // shown if the week hasn't begun yet
  WIDGET(Text, EndTime);
  WIDGET(SImage, Image);
  WIDGET(SImage, Image1);
  WIDGET(SImage, Image2);
  WIDGET(SImage, Image3);
  WIDGET(SImage, Image4);
};

// The quests of a week. The player can go back to earlier weeks, and sees that more weeks follow.
class TongxingzhengTaskUIPanel : public UIBase {
  TongxingzhengTaskUIPanelManifest ui;
  ListRows<SeasonTasks, &SeasonTasks::task> SelectRec_;
  // Week_ is the last week shown with its quests; previewing a coming week doesn't change it.
  // MaxWeek_ is the highest week among the weekly records, or 0 if there are none.
  int Week_ = 1, MaxWeek_ = 0;

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    SelectRec_.Use(ui.itemsLHSV, {this, &TongxingzhengTaskUIPanel::OnItemShowHandle});
    SetBtnClick(ui.button1, {this, &TongxingzhengTaskUIPanel::OnClickNext});
    SetBtnClick(ui.button2, {this, &TongxingzhengTaskUIPanel::OnClickBackNext});
    SetBtnClick(ui.box, {this, [] { Send(OpenSeasonBox()); }});
    SetBtnClick(ui.button3, {this, [] { OpenPanel("TongxingzhengSeasonTaskUIPanel"); }});
  }
  // Also runs from the record listener, so it must bear being repeated. ShowWeek then takes the
  // player back to the current week, even from an earlier one.
  void OnStart() override {
    for (const SeasonTasks& task : SeasonTasks::Of(MainPlayer()))
      if (task.weekly == 1) MaxWeek_ = std::max(MaxWeek_, task.week);
    ShowWeek(SeasonPass::Number("SeasonCardWeek"));
    SetText(ui.text1,
        SeasonPass::Lit(SeasonPass::Number("SeasonCardWeekExp")) + "/" + SeasonPass::Rules()->Text("MaxWeekEXP"));
    SeasonPass::SetLivel(SeasonPass::Number("SeasonCardLevel"), ui);
    SetBox();
    const LongTasks season;
    SetText(ui.text2, GetLanguageThenFormat("TongxingzhengJiangliUIPanel_28", {season.done, int(season.all.size())}));
    const DateTime today(WallClock::UtcMilliseconds() + WallClock::OffsetSeconds() * int64_t(1000));
    // Adds the days until DayOfWeek is 0. Day 3 gives (7 - 3) % 7 = 4 more days; on day 0 the
    // remainder turns 7 into 0, so the date is today and not a week later.
    SetText(ui.EndTime,
        GetLanguageThenFormat("TongxingzhengJiangliUIPanel_29",
            {(today + TimeSpan::FromDays((7 - today.DayOfWeek()) % 7)).ToString("yyyy/MM/dd")}));
  }
  void Register() override {
    Listen(MainPlayer(), prop::SeasonCardWeekBoxState, {this, &TongxingzhengTaskUIPanel::SetBox});
    // Redraws only if the status column has changed for a quest that is in the list now. Reacting
    // to more would often throw the player back to the current week, as OnStart resets the view.
    Listen<SeasonTasks>(MainPlayer(),
        {this,
            [this](
                Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int row, int column, const Variant&) {
      constexpr int status = 9;
      const int task = SeasonTasks::Of(MainPlayer())[row].task;
      if (column == status && std::ranges::count(SelectRec_.Rows(), task, &SeasonTasks::task)) OnStart();
    }});
  }

  // Week_ is set here because both arrow buttons count from it. A week without quests gives an
  // empty list.
  void ShowWeek(int week) {
    Week_ = week;
    std::vector<SeasonTasks> tasks;
    for (const SeasonTasks& task : SeasonTasks::Of(MainPlayer()))
      if (task.weekly == 1 && task.week == week) tasks.push_back(task);
    Show(week, false, std::move(tasks));
  }
  // Draws both kinds of week. The parent of task_text is switched, not just the text, so
  // everything below that node appears and disappears with the message.
  void Show(int week, bool isToCome, std::vector<SeasonTasks> tasks) {
    SetText(ui.text, GetLanguageThenFormat("TongxingzhengJiangliUIPanel_17", {week}));
    SetActive(ui.task_text->node->Parent(), isToCome);
    SelectRec_.Open(std::move(tasks));
  }
  // With SeasonCardWeek 3 and MaxWeek_ 8, a tap on week 2 opens week 3 with its quests. A tap on
  // week 3 only previews week 4, with an empty list and a message; Week_ stays 3, so another tap
  // draws the same preview. At MaxWeek_ nothing happens.
  void OnClickNext() {
    if (Week_ >= MaxWeek_) return;
    if (SeasonPass::Number("SeasonCardWeek") > Week_) return ShowWeek(Week_ + 1);
    Show(Week_ + 1, true, {});
    SetText(ui.task_text, GetLanguageThenFormat("Seasoncard_TaskContent_47", {Week_}));
  }
  void OnClickBackNext() {
    if (Week_ >= 1) ShowWeek(std::max(1, Week_ - 1));
  }

  void OnItemShowHandle(Ref<LoopViewPoolCell> cell, const SeasonTasks& task, int index) {
    auto& its = cell.As<TongxingzhengTaskUIPanelItem>()->ui;
    cell->node->name = std::to_string(index);
    SetText(its.text, GetLanguageThenFormat("TongxingzhengJiangliUIPanel_21", {task.times}));
    SetText(its.text1, SeasonPass::TextOf(task, task.progress));
    SetText(its.text2, task.exp);
    const auto row = SeasonPass::RowOf(task);
    if (!row) return;
    SetText(its.text3, GetLanguageText(row->Title));
    SetActive(its.button1, row->HrefEvent != 0);
    // The click comes after this call has returned, so the handler captures a copy of the quest,
    // not the reference.
    its.button1->AddEventListener(PointerKind::Click, {this, [task] { SeasonPass::GoTo(task); }});
  }

  // Runs from OnStart and on each change of SeasonCardWeekBoxState, so the button, its animation
  // and its glow stay in step. Only the state 1 counts as taken.
  void SetBox() {  // the server decides whether the player has earned the box
    constexpr int glow = 8000068;
    const bool isTaken = SeasonPass::Number("SeasonCardWeekBoxState") == 1;
    SeasonPass::SetUsable(ui.box, !isTaken);
    if (Ref<Animator> moves = ui.box->node->Get<Animator>()) moves->SetEnabled(!isTaken);
    if (isTaken) StopUIEffect(glow, {ui.box->node, "effect"});
    else PlayUIEffect(glow, {ui.box->node, "effect"});
  }
};
REGISTER(TongxingzhengTaskUIPanel);

struct TongxingzhengSeasonTaskUIPanelCellManifest {
  WIDGET(Text, text);                // the experience
  WIDGET(Text, text1);               // the goal
  WIDGET(Text, text2);               // the title
  WIDGET(TriggerListener, trigger);  // leads to the quest
  WIDGET(Text, text3);               // tells whether it is done
  WIDGET(TriggerListener, ok2);      // claims the reward
  WIDGET(Rect, ok);
};
class TongxingzhengSeasonTaskUIPanelItem : public CellOf<TongxingzhengSeasonTaskUIPanelCellManifest> {};
REGISTER(TongxingzhengSeasonTaskUIPanelItem);

struct TongxingzhengSeasonTaskUIPaneManifest {
  WIDGET(LoopHorizontalScrollView, itemsLHSV, TongxingzhengSeasonTaskUIPanelItem);
  WIDGET(TriggerListener, add);  // opens the purchase of gold
  WIDGET(TriggerListener, closeBtn);
  WIDGET(Text, text);
  WIDGET(Slider, Slider_);
  WIDGET(SImage, Image);
  WIDGET(SImage, Image1);
  WIDGET(SImage, Image2);
  WIDGET(SImage, Image3);
  WIDGET(SImage, Image4);
  WIDGET(Text, schedule);
  WIDGET(Text, EndTime);
};

// Quests that last for the whole season.
class TongxingzhengSeasonTaskUIPanel : public UIBase {
  TongxingzhengSeasonTaskUIPaneManifest ui;
  SeasonPass::Progress progress_;
  ListRows<SeasonTasks, &SeasonTasks::task> SelectRec_;

  void Init() override {
    ReadManifest(ui);
    SelectRec_.Use(ui.itemsLHSV, {this, &TongxingzhengSeasonTaskUIPanel::OnItemShowHandle});
    SetBtnClick(ui.add, {this, [] { SeasonPass::OpenRecharge(); }});
    SetBtnClick(ui.closeBtn, {this, [this] { Close(); }});
  }
  // ShowProgress must come first: it reads progress_, from which the next line takes the level.
  void OnStart() override {
    ShowProgress();
    SeasonPass::SetLivel(progress_.Level, ui);
    const LongTasks season;
    SetText(ui.schedule,
        GetLanguageThenFormat(
            "TongxingzhengJiangliUIPanel_28", {SeasonPass::Lit(season.done), int(season.all.size())}));
    SetText(ui.EndTime, SeasonPass::EndTime(SeasonPass::Number("SeasonCardDay")));
    SelectRec_.Open(season.all);
  }
  // New experience or a new season redraws only the progress. Any change to a quest record runs
  // OnStart, which rebuilds the list and the count of done quests.
  void Register() override {
    for (const char* property : {"SeasonCardExp", "Season"})
      Listen(MainPlayer(), property, {this, &TongxingzhengSeasonTaskUIPanel::ShowProgress});
    Listen<SeasonTasks>(MainPlayer(), {this, &TongxingzhengSeasonTaskUIPanel::OnStart});
  }
  void ShowProgress() {
    progress_.Read();
    progress_.Show(ui.text, ui.Slider_, std::to_string(progress_.Exp));
  }

  // The status decides what a cell offers. Running shows text3 and the link, unless the table row
  // has HrefEvent 0; Done shows text3 and the claim button; Claimed shows ok instead. Each widget
  // is set both on and off, because a reused cell may have held a quest with another status.
  void OnItemShowHandle(Ref<LoopViewPoolCell> cell, const SeasonTasks& task, int index) {
    constexpr int allOfWeek = 33;
    auto& its = cell.As<TongxingzhengSeasonTaskUIPanelItem>()->ui;
    cell->node->name = std::to_string(index);
    SetText(its.text1,
        task.condition == allOfWeek ? GetLanguageThenFormat("TongxingzhengJiangliUIPanel_21", {task.times})
                                    : SeasonPass::TextOf(task, SeasonPass::Lit(task.progress)));
    SetText(its.text, task.exp);
    const auto row = SeasonPass::RowOf(task);
    if (row) SetText(its.text2, GetLanguageText(row->Title));
    const bool isRunning = task.status == SeasonTasks::Running, isDone = task.status == SeasonTasks::Done;
    SetActive(its.text3, isRunning || isDone);
    SetText(its.text3, GetLanguageText(isRunning ? "TongxingzhengJiangliUIPanel_22" : "system_ui_auto_554"));
    SetActive(its.trigger, isRunning && !(row && row->HrefEvent == 0));
    SetActive(its.ok2, isDone);
    SetActive(its.ok, task.status == SeasonTasks::Claimed);
    its.trigger->AddEventListener(PointerKind::Click, {this, [task] { SeasonPass::GoTo(task); }});
    // The cell isn't changed here. Once the record of the quest changes, the listener from
    // Register rebuilds the list.
    its.ok2->AddEventListener(PointerKind::Click, {this, [task] { Send(FinishSeasonTask{task.task}); }});
  }
};
REGISTER(TongxingzhengSeasonTaskUIPanel);
