#pragma once
#include "tables/vip.h"
#include "ui/widgets/shortcuts.h"

// Shows the items of a gift in slots named "0", "1" and so on.
void ShowGiftItems(const Ref<Rect>& row, const std::vector<VipGiftCfg::AwardItem>& items);
