/*
 * Shows the player's quests for team battles and claims their rewards. The list is bound to the
 * BattleTasks records, and ShowTask fills a row from the record with the same index.
 * OnCompeleteTask goes the other way, from the button to its index and record, and sends the ID of
 * the task.
 */
#include "net/network_manager.h"
#include "records/team_battle.h"
#include "tables/team_battle.h"
#include "things/things.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"

struct MobaTaskCellManifest {
  WIDGET(SImage, icon);
  WIDGET(SImage, frame);
  WIDGET(SImage, bg);
  WIDGET(Text, count);
  WIDGET(Slider, m_taskSlider);
  WIDGET(Text, m_sliderText);
  WIDGET(TriggerListener, btn);
  WIDGET(Rect, compelete);
  WIDGET(Text, title);
  WIDGET(Text, name);
};
class MobaTaskCell : public CellOf<MobaTaskCellManifest> {};
REGISTER(MobaTaskCell);

struct MakinoTasMainPanelManifest {
  WIDGET(LoopVerticalScrollView, m_scrollview, MobaTaskCell);
  WIDGET(TriggerListener, exit);
};

// Quests for team battles, with their rewards.
class MakinoTasMainPanel : public UIBase {
  HANDLER(OnCompeleteTask);
  HANDLER(OnClick);
  // The item is the same for each quest and only the count differs, so OnClick needn't know which
  // row was tapped.
  static constexpr int reward = 20280014;
  MakinoTasMainPanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.exit, {this, [this] { Close(); }});
    BindingRecordToView(ui.m_scrollview, MainPlayer(), BattleTasks::Record, {this, &MakinoTasMainPanel::ShowTask});
  }

  void ShowTask(Ref<LoopViewPoolCell> cell, int index, const RecordRow&) {
    if (!cell) return;  // the list is empty
    auto& row = cell.As<MobaTaskCell>()->ui;
    const BattleTasks task = BattleTasks::Of(MainPlayer())[index];
    FillSlot({row.icon, row.bg, row.frame, row.count}, reward, task.reward);
    SetText(
        row.title, GameItemUtil::GetLanguageThenFormat("moba_task_des_" + std::to_string(task.kind), {task.target}));
    if (auto rule = ConfigManager::Get<MobaTaskCfgLoader>()->GetValue(task.task))
      SetText(row.name, GetLanguageText("moba_task_dif_" + std::to_string(rule->Difficulty)));
    // Progress 3 of 5 fills the slider to 0.6. A target of 0 counts as full and avoids a division
    // by zero.
    SetSlider(row.m_taskSlider, task.target > 0 ? float(task.progress) / float(task.target) : 1);
    SetText(row.m_sliderText, Format("{0}/{1}", {task.progress, task.target}));
    const bool isDone = task.progress >= task.target, isClaimed = isDone && task.claimed > 0;
    SetActive(row.btn, !isClaimed);
    // The button is visible but disabled until the target is reached, and disappears once the
    // reward is claimed.
    row.btn->disabled = !isDone;
    SetActive(row.compelete, isClaimed);
  }
  void OnCompeleteTask(int, Ref<Node> button) {
    const BattleTasks task = BattleTasks::Of(MainPlayer())[ui.m_scrollview->GetIndex(button)];
    // A record without a task ID sends nothing.
    if (task.task > 0) Send(ClaimBattleTask{task.task});
  }
  void OnClick() { TipsUtil::OnlyShowTipsByID(reward); }
};
REGISTER(MakinoTasMainPanel);
