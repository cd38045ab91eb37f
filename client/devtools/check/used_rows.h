#pragma once
#include <string>
#include <vector>

class UIBase;

// Cells of lists are used for one row after another. What one row has left there, such as a picture that the next one
// hasn't got, is told, a line each: "PigeonPanel/pigeons/Content/PigeonCell/find is seen, and not in a new cell".
std::vector<std::string> LeftByOtherRows(const UIBase& panel);
