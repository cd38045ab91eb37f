#pragma once
#include <string>
#include <string_view>
#include <vector>

class Look;

// Names of widgets and panels as players may read them: "m_upgradeBtn" is "Upgrade", "GiftListPanel" is
// "Gift list", "hp_value" is "Health". What the names alone don't give stands in the look:
//
//   word hp "Health"
//   word enter_game "Enter the game"
std::string WordsOf(std::string_view name, const Look& look);

// "m_loginbtn2" -> m, login, btn
std::vector<std::string> PartsOf(std::string_view name);
bool IsAny(std::string_view word, std::string_view list);  // "gold,coin"
