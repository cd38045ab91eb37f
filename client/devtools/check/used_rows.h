#pragma once
#include <string>
#include <vector>

class UIBase;

// List cells are reused for other rows. Returns what a row has left behind for the next, such as a picture, one line
// each: "PigeonPanel/pigeons/Content/PigeonCell/find is seen, and not in a new cell".
std::vector<std::string> LeftByOtherRows(const UIBase& panel);
