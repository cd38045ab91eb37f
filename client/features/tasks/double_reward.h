#pragma once
#include "core/texts/language.h"

// Asks whether to take a reward twice for a price, until the player switches the question off. The callback belongs to
// the panel that asks. Each panel has a switch of its own.
void AskForDouble(GameItemUtil::Action take);
