#pragma once
#include "play/state/item_prompt.h"
#include "tables/items.h"

// What holds for a prompt at this moment: whether it is still worth telling, how long it may wait, and whether it is
// confirmed without the player.
namespace PromptRules {
bool IsStillMeant(const IetmPrompt& prompt);  // it lies in the bag, is still better, hasn't gone
bool IsOfNoUseYet(const IetmPrompt& prompt);  // here, or at his level; it lets the others pass
bool AsksToBeUsed(const ItemMainCfg& item);   // as soon as he has it
bool LeavesNoWork(const IetmPrompt& prompt);  // in the piece that he wears now, such as gems
bool ConfirmsItself(const IetmPrompt& prompt);

// Who can't wait goes first, then what has an end, and at last what stands until he answers. What confirms itself takes
// but seconds, so it needn't wait behind the others.
enum class Urgency { Health, Energy, Soon, Seconds, Minutes, Hour, Waits, WaitsLong, OfNoUseYet };
Urgency UrgencyOf(const IetmPrompt& prompt);
}  // namespace PromptRules
