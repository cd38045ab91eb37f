#pragma once
#include "packer/maker.h"

// Replaces `<people_of place="willow_ford" />` in the rule of a place by an "exe_create_npc" for each NPC and monster
// of that layout. Maps and links then know them. Only those with a row in content/sandbox are included.
std::string WithPeople(const std::string& document, NewBundle& bundle);
