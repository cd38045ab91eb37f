#pragma once  // To show a value of a table in a sheet or text, such as a price: {buy_cfg 3 Price}
#include "packer/maker.h"

// Replaces {TABLE KEY COLUMN} in the text of a file by that cell, so that players always read the current price. KEY is
// the first column of the row. {TABLE KEY COLUMN 2} is the second value of a cell such as "3,5000". Rows of activities
// work, too: {11101 11101001 e}.
std::string WithTableValues(NewBundle& bundle, const std::string& file, std::string text);
