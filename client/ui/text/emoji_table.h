#pragma once
#include "platform/assets/kinds.h"

// Loads the emoji of all texts, see UGUIRichText. Only the first table counts. Widgets with a table call this before
// they look for emoji.
void LoadEmoji(const TextAsset& asset);
