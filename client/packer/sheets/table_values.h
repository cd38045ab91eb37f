#pragma once  // To let a sheet say what stands in a table, such as a price: {buy_cfg 3 Price}
#include "packer/maker.h"

// The text of a sheet with {TABLE KEY COLUMN} replaced by that cell, so that a price and what screens say of it change
// together. The row's key is its first column.
std::string WithTableValues(NewBundle& bundle, const std::string& file, std::string text);
