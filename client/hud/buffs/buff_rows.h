#pragma once  // To know what a buff of the player does, and how long it still does: DescribeBuff, BuffTimeText
#include <string>
#include <vector>

#include "records/buffs.h"

class RuleCfg;

std::string BuffTimeText(const Buffs& buff);  // what is left of it; "" once it is over
// What a buff of the player does, a line for each thing.
std::vector<std::string> DescribeBuff(const RuleCfg& rule, const Buffs& buff);
