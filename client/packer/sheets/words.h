#pragma once
#include <string>
#include <string_view>
#include <vector>

class Look;

// Turns the names of widgets and panels into texts for players: "m_upgradeBtn" becomes "Upgrade", "GiftListPanel" "Gift
// list", and "hp_value" "Health". The look defines words that the names alone don't give:
//
//   word hp "Health"
//   word enter_game "Enter the game"
std::string WordsOf(std::string_view name, const Look& look);

// "m_loginbtn2" gives m, login, btn
std::vector<std::string> PartsOf(std::string_view name);
bool IsAny(std::string_view word, std::string_view list);  // `list` is "gold,coin"
