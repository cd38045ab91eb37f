#pragma once
#include "play/state/item_prompt.h"

// What the confirm button of a prompt does. Whatever a table lacks, nothing happens.
namespace PromptActions {
bool IsInEvent();                  // nobody leaves one for another activity
void StartActivity(int activity);  // of active_time_cfg: leads there
void WalkToBoss(int rule);
void UseItem(int item);            // the first one in the bag, as its "Popup" says
bool AsksFirst(int item);          // before it is used: which title, which gift, whether he means it
void BuyDrug(int item);
void Wear(const IetmPrompt& prompt);  // or tells about it, when the player cannot wear it yet
}  // namespace PromptActions
