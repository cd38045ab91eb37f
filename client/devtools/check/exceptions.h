#pragma once
#include <string_view>

// Returns true if a complaint about a panel is about something intended.
bool IsMeant(std::string_view panel, std::string_view complaint);
