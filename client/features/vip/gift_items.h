#pragma once
#include "tables/vip.h"
#include "ui/widgets/shortcuts.h"

// The things of a gift, in places that are called "0", "1" and so on.
void ShowGiftItems(const Ref<Rect>& row, const std::vector<VipGiftCfg::AwardItem>& items);
