#pragma once
#include "packer/maker.h"

// In the rule of a place, `<people_of place="willow_ford" />` stands for all who stand in its layout, so that maps and
// links know them: an "exe_create_npc" for each who has a line in content/sandbox.
std::string WithPeople(const std::string& document, NewBundle& bundle);
