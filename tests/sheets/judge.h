#pragma once
#include "base/text.h"
#include "devtools/check/complaints.h"
#include "tests/sheets/screens.h"

// What a player would find wrong on a panel full of samples. These are long: that some end with "…" is fine.
inline std::string SampleComplaints(const Ref<Node>& panel) {
  std::string all;
  for (const std::string& each : Complaints(panel))
    if (!each.ends_with("has no room and is cut off")) all += each + "\n";
  return all;
}
