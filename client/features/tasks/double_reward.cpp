#include "features/tasks/double_reward.h"

#include "records/player_records.h"
#include "records/tasks.h"
#include "ui/dialogs/common_message_panel.h"
#include "ui/items/consume_helper.h"

// A talk may keep a place above newer panels.
static void PutAbove(const Ref<Object>& owner, const Ref<UIBase>& question) {
  constexpr int above = 10;
  const Ref<UIBase> talk = owner.As<UIBase>();
  if (talk && question && talk->sortingOrder >= question->sortingOrder)
    PanelManager::ForceSetPanelOrder(question, talk->sortingOrder + above);
}

void DoubleReward::Ask(int task, GameItemUtil::Action take) {
  Ref<Object> owner = take.Target();
  if (!ConsumeHelper::AskFor({{CapitalType::Gold, HandInTask::priceOfDouble}}))
    return PutAbove(owner, PanelManager::GetPanel("RechargePromptUIPanel"));
  if (*DefaultDouble_) return take();
  auto dialog = PanelManager::OpenPanel<CommonMessagePanel>("CommonMessagePanel");
  if (!dialog) return;
  const auto words = [task] {
    return GameItemUtil::TaskIsAccepted(task)
        ? GameItemUtil::GetLanguageThenFormat("task_reward_01", {HandInTask::priceOfDouble})
        : "";
  };
  dialog->Init(take, {dialog.get(), words, "question_task_over"}, false, GameItemUtil::GetLanguage("buy_god_ui_07"),
      {dialog.get(), [this](bool chosen) { DefaultDouble_ = chosen; }});
  PutAbove(owner, dialog);
}
