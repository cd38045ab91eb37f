#pragma once
#include "packer/maker.h"

// Screens that buttons lead to before anybody has made them: "panels/to_come.txt" names each, with its title. They
// are plain books that say so.
std::vector<std::string> PanelsToCome(std::string_view list);
std::string ArrangeToCome(std::string_view list, std::string_view panel);  // its sheet; "" for one that isn't there
