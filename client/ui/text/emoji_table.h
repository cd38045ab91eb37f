#pragma once
#include "platform/assets/kinds.h"

// The faces of all texts, see UGUIRichText: the first table that somebody brings. Whoever has one calls this before he
// looks for faces.
void LoadEmoji(const TextAsset& asset);
