#pragma once  // To know what works on somebody, and how long it still does: BuffIn, BuffTimeText
#include <string>

#include "records/buffs.h"

std::string BuffTimeText(const Buffs& buff);  // what is left of it; "" once it is over
