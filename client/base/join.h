#pragma once  // To join texts with something between them: Joined(lines, "\n")
#include <string>
#include <string_view>
#include <vector>

inline std::string Joined(const std::vector<std::string>& parts, std::string_view between) {
  std::string all;
  for (const std::string& part : parts) all.append(all.empty() ? "" : between) += part;
  return all;
}
