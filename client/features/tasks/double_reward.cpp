#include "features/tasks/double_reward.h"

#include "records/player_records.h"
#include "records/tasks.h"
#include "ui/dialogs/common_message_panel.h"

// Puts the question above a dialogue, which may be above newer panels.
static void PutAbove(const Ref<Object>& owner, const Ref<UIBase>& question) {
  constexpr int above = 10;
  const Ref<UIBase> talk = owner.As<UIBase>();
  if (talk && question && talk->sortingOrder >= question->sortingOrder)
    PanelManager::ForceSetPanelOrder(question, talk->sortingOrder + above);
}

void DoubleReward::Ask(GameItemUtil::Action take) {
  Ref<Object> owner = take.Target();
  if (DefaultDouble_) return take();
  auto dialog = PanelManager::OpenPanel<CommonMessagePanel>("CommonMessagePanel");
  if (!dialog) return;
  dialog->Init(take, GameItemUtil::GetLanguage("task_reward_01"), false, GameItemUtil::GetLanguage("buy_god_ui_07"),
      {dialog.get(), [this](bool chosen) { DefaultDouble_ = chosen; }});
  PutAbove(owner, dialog);
}
