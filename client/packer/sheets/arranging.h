#pragma once
#include "packer/maker.h"

// The sheet of a panel or cell that nobody has written one for: everything that its class declares, arranged
// into a tidy, working screen.
std::string Arrange(const ClassInfo& info, const std::string& name, NewBundle& bundle);

// What a player may read for a name in the code: "m_upgradeBtn" is "Upgrade", "GiftListPanel" is "Gift list".
std::string WordsOf(std::string_view name);
