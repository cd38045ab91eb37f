#pragma once
#include "play/state/item_prompt.h"

// What happens when the player says yes to a suggestion beside the fight buttons.
namespace PromptAnswers {
void Confirm(const IetmPrompt& prompt);
void Wear(const IetmPrompt& piece);  // or he reads about it, when he can't yet
}  // namespace PromptAnswers
