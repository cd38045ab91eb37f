/*
 * Asks about the double reward in a dialog, or takes it at once if the player has switched the
 * question off.
 */
#include "features/tasks/double_reward.h"

#include "records/player_records.h"
#include "records/tasks.h"
#include "ui/buttons/kept_choice.h"
#include "ui/dialogs/common_message_panel.h"

// Puts the question above a dialogue, which may be above newer panels.
static void PutAbove(const Ref<UIBase>& talk, const Ref<UIBase>& question) {
  constexpr int above = 10;
  // Equal orders count as covered too: a dialogue at 20 lifts the question to 30.
  if (talk->sortingOrder >= question->sortingOrder)
    PanelManager::ForceSetPanelOrder(question, talk->sortingOrder + above);
}

void AskForDouble(GameItemUtil::Action take) {
  // The callback must belong to a panel, because the panel's name makes the key of the switch.
  const Ref<UIBase> talk = take.Target().As<UIBase>();
  const std::string unasked = "double reward/" + talk->uiName;
  if (KeptChoice(unasked)) return take();
  auto dialog = PanelManager::OpenPanel<CommonMessagePanel>("CommonMessagePanel");
  if (!dialog) return;
  dialog->Init(take, GameItemUtil::GetLanguage("task_reward_01"), false, GameItemUtil::GetLanguage("buy_god_ui_07"),
      {dialog.get(), [unasked](bool chosen) { KeptChoice(unasked) = chosen; }});
  PutAbove(talk, dialog);
}
