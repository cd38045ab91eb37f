#pragma once
#include "base/curve.h"
#include "base/text.h"

// Reads several curves from a sheet: "0 0;0.9 1 / 0 0;1.2 1".
inline void Parse(std::string_view text, std::vector<Curve>& curves) {
  curves.clear();
  if (text.empty()) return;
  for (std::string_view each : Split(text, '/')) Parse(Trim(each), curves.emplace_back());
}
