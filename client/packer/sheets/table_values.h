#pragma once  // To let a sheet or a text say what stands in a table, such as a price: {buy_cfg 3 Price}
#include "packer/maker.h"

// The text of a file with {TABLE KEY COLUMN} replaced by that cell, so that a price and what players read of it change
// together. The row's key is its first column. {TABLE KEY COLUMN 2} is the second value of "3,5000".
// The rows of activities count as well: {11101 11101001 e}.
std::string WithTableValues(NewBundle& bundle, const std::string& file, std::string text);
