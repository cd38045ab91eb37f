#pragma once
#include <string_view>

// Whether a complaint about a panel is about something that is meant to be so.
bool IsMeant(std::string_view panel, std::string_view complaint);
