#include "features/tasks/double_reward.h"

#include "ui/dialogs/common_message_panel.h"

void DoubleReward::Ask(GameItemUtil::Action take) {
  if (DefaultDouble_) return take();
  Ref<Object> owner = take.Target();
  if (auto dialog = PanelManager::OpenPanel<CommonMessagePanel>("CommonMessagePanel"))
    dialog->Init(take, GameItemUtil::GetLanguage("task_reward_01"), false, GameItemUtil::GetLanguage("buy_god_ui_07"),
                 {dialog.get(), [this](bool chosen) { DefaultDouble_ = chosen; }});
}
