#include "features/tasks/double_reward.h"

#include "ui/dialogs/common_message_panel.h"

void DoubleReward::Ask(GameItemUtil::Action take) {
  if (DefaultDouble_) return take();
  Ref<Object> owner = take.Target();
  auto dialog = PanelManager::OpenPanel<CommonMessagePanel>("CommonMessagePanel");
  if (!dialog) return;
  dialog->Init(take, GameItemUtil::GetLanguage("task_reward_01"), false, GameItemUtil::GetLanguage("buy_god_ui_07"),
               {dialog.get(), [this](bool chosen) { DefaultDouble_ = chosen; }});
  constexpr int above = 10;
  const Ref<UIBase> talk = owner.As<UIBase>();  // it may keep a place above newer panels
  if (talk && talk->sortingOrder >= dialog->sortingOrder) PanelManager::ForceSetPanelOrder(dialog, talk->sortingOrder + above);
}
