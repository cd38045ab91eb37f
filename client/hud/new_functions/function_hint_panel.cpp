/*
 * Fills the panel with one function's icon, description and unlocking condition, which is either a
 * task's level or the player's own.
 */
#include "tables/functions.h"
#include "tables/tasks.h"
#include "ui/openings/new_functions.h"
#include "ui/panel.h"

// Describes a function that isn't open yet, and what opens it. Opened with the function's ID.
class FunctionHintPanel : public UIBase {
  void OnStart() override {
    auto function = FindFunction(Given<TellOfNextFunction>().function);
    if (!function) return;
    constexpr int byTask = 3;
    const Ref<Node> open = GetTargetNode("open");
    if (function->UnlockType == byTask) {
      // A ShowLevel below 1 counts as not set: 0 with a MinJoinLevel of 30 names 30.
      if (auto task = FindTask(function->UnlockNum))
        SetLanguageTextFormat(
            open, "function_hint_task_text_3", {task->ShowLevel >= 1 ? task->ShowLevel : task->MinJoinLevel});
    } else {
      // For a function of level 40, a player of level 35 reads 40 and 5.
      const int distance = std::abs(function->UnlockNum - MainPlayer()->Get(prop::Level));
      SetLanguageTextFormat(open, "function_hint_level_text_2", {function->UnlockNum, distance});
    }
    SetPhoto(GetTargetNode("icon"), function->IconName);
    SetText(GetTargetNode("hint"), GetLanguageText(function->Desc));
  }
  HANDLER(OnClickClose);
  void OnClickClose() { Close(); }
};
REGISTER(FunctionHintPanel);
