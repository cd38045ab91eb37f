#pragma once
#include "platform/scene/node.h"
#include "tables/items.h"

// Shows the items of a reward in the children of `row`. Each child has an "icon", a "frame", a background and a count,
// and is named after its item. Unused children are hidden. If something isn't an item, such as equipment or a currency,
// the whole cell is hidden.
void ShowDropItems(const Ref<Node>& cell, const Ref<Node>& row, const std::vector<DropItem>& items,
    const char* background, const char* count);
void ShowTipsOfSlot(int, Ref<Node> slot);
