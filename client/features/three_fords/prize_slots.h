#pragma once
#include "platform/scene/node.h"
#include "tables/items.h"

// Shows the things of a prize in the children of a row: each its "icon", "frame", ground and count, under the thing's
// number. Those that are left over are hidden, and so is the whole cell when a thing is no item, such as equipment or
// a currency.
void ShowDropItems(const Ref<Node>& cell, const Ref<Node>& row, const std::vector<DropItem>& items, const char* ground,
    const char* count);
void ShowTipsOfSlot(int, Ref<Node> slot);
