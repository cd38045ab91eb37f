#pragma once
#include "play/state/item_prompt.h"

// What happens when the player accepts a suggestion beside the fight buttons.
namespace PromptAnswers {
void Confirm(const IetmPrompt& prompt);
void Wear(const IetmPrompt& piece);  // puts it on, or shows its details if the player can't wear it yet
}  // namespace PromptAnswers
