#pragma once  // To know what a buff of the player does, and how long it still lasts: DescribeBuff, BuffTimeText
#include <string>
#include <vector>

#include "records/buffs.h"

class RuleCfg;

std::string BuffTimeText(const Buffs& buff);  // the time left; "" once it is over
// What a buff of the player does, one line for each effect.
std::vector<std::string> DescribeBuff(const RuleCfg& rule, const Buffs& buff);
