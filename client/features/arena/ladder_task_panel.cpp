// The daily quests of the ladder, and their rewards.
#include "hud/role/vitals.h"
#include "net/network_manager.h"
#include "records/ladder.h"
#include "tables/ladder.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"

// Lists the player's ladder quests with their progress and reward, and claims finished ones.
// ShowTask fills a row from two sources: LadderTasks, read from the player, gives the progress and
// the claimed state, and the table gives the difficulty and the coins. A claim changes nothing
// here by itself; the rows are drawn again when the player's LadderTasks change.
struct CrossTaskCellManifest {
  WIDGET(SImage, icon);
  WIDGET(Text, count);
  WIDGET(Text, title);
  WIDGET(Text, name);  // the difficulty
  WIDGET(Slider, m_taskSlider);
  WIDGET(Text, m_sliderText);
  WIDGET(TriggerListener, btn);
  WIDGET(Rect, compelete);
};
class CrossTaskCell : public CellOf<CrossTaskCellManifest> {};
REGISTER(CrossTaskCell);

struct CrossServerTaskPanelManifest {
  WIDGET(LoopVerticalScrollView, m_scrollview, CrossTaskCell);
};
class CrossServerTaskPanel : public UIBase {
  HANDLER(OnCompeleteTask);
  CrossServerTaskPanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    ui.m_scrollview->SetHandler({this, &CrossServerTaskPanel::ShowTask});
  }
  void OnStart() override { ui.m_scrollview->Resume(LadderTasks::Of(MainPlayer()).Count()); }
  void Register() override {
    Listen<LadderTasks>(
        MainPlayer(), {this, [this] { ui.m_scrollview->ResumeInPlace(LadderTasks::Of(MainPlayer()).Count()); }});
  }
  void ShowTask(Ref<LoopViewPoolCell> cell, int index) {
    const LadderTasks task = LadderTasks::Of(MainPlayer())[index];
    auto row = ConfigManager::Get<LadderTaskCfgLoader>()->GetValue(task.task);
    auto& shown = cell.As<CrossTaskCell>()->ui;
    // A quest at 3/5 shows a disabled button and at 5/5 an enabled one; once claimed, the button
    // gives way to the compelete node. A claimed mark on an unfinished quest is ignored.
    const bool isDone = task.progress >= task.target, isClaimed = isDone && task.claimed > 0;
    SetPhoto(shown.icon, "20882016");
    SetLanguageTextFormat(shown.title, Format("moba_task_des_{0}", {task.text}), {std::to_string(task.target)});
    if (row) {
      SetText(shown.name, GetLanguageText(Format("moba_task_dif_{0}", {row->Difficulty})));
      SetText(shown.count, row->LadderCoin);
    }
    SetSlider(shown.m_taskSlider, ShareOf(task.progress, task.target));
    SetText(shown.m_sliderText, Format("{0}/{1}", {task.progress, task.target}));
    SetActive(shown.btn, !isClaimed);
    SetActive(shown.compelete, isClaimed);
    shown.btn->disabled = !isDone;
  }
  void OnCompeleteTask(int, Ref<Node> button) {
    // For a negative index the task becomes 0, the list is not read, and no claim is sent. The row
    // must be declared first, as the task is looked up with it.
    const int row = ui.m_scrollview->GetIndex(button), task = row < 0 ? 0 : LadderTasks::Of(MainPlayer())[row].task;
    if (task > 0) Send(ClaimLadderTask{task});
  }
};
REGISTER(CrossServerTaskPanel);
