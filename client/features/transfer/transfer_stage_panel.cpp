/*
 * Lists the parts of the stage that the player is working on and describes the quest of the
 * selected part. OnStart loads the stage's row and both indexes, then starts the scroll view,
 * which calls back to fill its cells. A tap moves only the selection, refreshes the cells and
 * rewrites the details. The player's real progress is read once, on opening, and marks a cell
 * independently of the selection.
 */
#include "properties/role.h"
#include "tables/task_steps.h"
#include "tables/tasks.h"
#include "tables/transfers.h"
#include "ui/items/consume_helper.h"
#include "ui/items/quality.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"

struct TransferStageCellManifest {
  WIDGET(Text, stage_Text);    // the name of its first quest
  WIDGET(Rect, show, "show");  // contains its number; shown if it isn't selected
  WIDGET(Text, show_figure);
  WIDGET(Rect, select, "select");  // contains its number; shown if it is selected
  WIDGET(Text, select_figure);
  WIDGET(Rect, now_discern, "now_discern");  // shown for the player's current part
};
class TransferStageCell : public CellOf<TransferStageCellManifest> {};
REGISTER(TransferStageCell);

struct TransferStagePanelManifest {
  WIDGET(LoopVerticalScrollView, scrollView, TransferStageCell, "insignificance/VerticalScrollView");
  WIDGET(Text, content, "insignificance/message/content");
  WIDGET(Rect, equip, "insignificance/message/equip");  // the item that the player must bring
};

// The parts of the player's current stage. The selected one shows its quest.
class TransferStagePanel : public UIBase {
  HANDLER(OnStageSelectEvent);

  TransferStagePanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  Row<TransferProfessionCfg> Cfg_;
  // The first is the part that the player has reached, the second the part being looked at. They
  // are equal on opening, and only the second follows taps.
  int TransferTaskIndex_ = 0, currentSelectIndex_ = 0;

  void Init() override {
    ReadManifest(ui);
    ui.scrollView->SetHandler({this, &TransferStagePanel::OnItemShowHandler});
  }
  void OnStart() override {
    // The level counts finished stages, so a player of level 2 gets the row of stage 3.
    Cfg_ = ConfigManager::Get<TransferProfessionCfgLoader>()->GetTransferProfessionCfg(
        player_->Get(prop::TransferProfessionLevel) + 1);
    // TaskOf uses the row without a check, so nothing below may run without one.
    if (player_->Get(prop::IsTransfer) < 1 || !Cfg_) return Close();
    // Must come before the scroll view starts, since filling a cell reads both indexes.
    TransferTaskIndex_ = currentSelectIndex_ = player_->Get(prop::TransferTaskIndex);
    ui.scrollView->Resume(int(Cfg_->TaskIDList.size()));
    ShowChosen();
  }

  Row<TaskMainCfg> TaskOf(int part) const {
    // Rejects a negative index, one past the end, and a part without quests. With three parts, 0
    // to 2 can give a quest and 3 gives null.
    const bool isThere = part >= 0 && part < int(Cfg_->TaskIDList.size()) && !Cfg_->TaskIDList[size_t(part)].empty();
    return isThere ? FindTask(Cfg_->TaskIDList[size_t(part)].front()) : nullptr;
  }
  void OnItemShowHandler(Ref<LoopViewPoolCell> cell, int index) {
    auto& its = cell.As<TransferStageCell>()->ui;
    // Parts after the player's current one get a different colour. The language keys count from 1,
    // so index 0 uses stage_1.
    const std::string label =
        Format(index > TransferTaskIndex_ ? "<color=#591b04>{0}</color>" : "<color=#42e0c7>{0}</color>",
            {GetLanguageText(Format("stage_{0}", {index + 1}))});
    const auto task = TaskOf(index);
    cell->node->name = std::to_string(index);
    cell->node->SetActive(bool(task));
    // A positive Relation replaces the quest's own ID in the key: ID 15 with Relation 12 is titled
    // by event_name_12.
    if (task)
      SetText(
          its.stage_Text, GetLanguageText(Format("event_name_{0}", {task->Relation > 0 ? task->Relation : task->ID})));
    SetText(its.show_figure, label);
    SetText(its.select_figure, label);
    // If the player is in part 0 and taps part 2, this mark stays on part 0 while the selected
    // look moves to part 2.
    SetActive(its.now_discern, index == TransferTaskIndex_);
    SetActive(its.show, index != currentSelectIndex_);
    SetActive(its.select, index == currentSelectIndex_);
  }
  void ShowChosen() {
    auto task = TaskOf(currentSelectIndex_);
    if (!task) return;
    SetText(ui.content, GetLanguageText(Format("event_test_{0}", {task->ID})));
    auto collect = ConfigManager::Get<TaskCollectCfgLoader>()->GetConfig(task->ID);
    // A quest without a row here asks for no item, so the slot is hidden.
    SetActive(ui.equip, bool(collect));
    if (collect && ui.equip) ShowNeeded(ui.equip->node, collect->needItem, collect->itemNum);
  }
  static void ShowNeeded(const Ref<Node>& slot, int item, int count) {
    // The text is the owned number before the needed one, such as 3/5; the owned number isn't
    // capped at the needed one.
    FillSlot({slot, "icon", "", "frame", "value"}, FindDropLook(item), Format("{0}/{1}", {GetItemNumber(item), count}));
  }
  // The player's number of an item in all bags.
  static int64_t GetItemNumber(int item) {
    int64_t sum = 0;
    // An item can lie in several views, so the counts are added: 2 in one and 1 in another give 3.
    for (auto view : {VIEW_ID_EQUIP, VIEW_ID_TOOL, VIEW_ID_EQUIP_BAG, VIEW_ID_JEWEL_BAG, VIEW_ID_RUNE_BAG,
             VIEW_ID_SURPLUS_BAG, VIEW_ID_GROWTH_BOX})
      sum += CountOf(item, view);
    return sum;
  }

  void OnStageSelectEvent(int, Ref<Node> cell) {
    // A negative index is raised to 0, which selects the first part.
    currentSelectIndex_ = std::max(0, ui.scrollView->GetIndex(cell));
    // Refreshes the cells because both the old and the new selection change their look.
    ui.scrollView->Refresh();
    ShowChosen();
  }
};
REGISTER(TransferStagePanel);
