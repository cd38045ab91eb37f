#pragma once
#include "base/text.h"
#include "devtools/check/complaints.h"
#include "tests/sheets/screens.h"

// Returns what a player would find wrong in a panel full of samples. The samples are long, so that texts may end with
// "…".
inline std::string SampleComplaints(const Ref<Node>& panel) {
  std::string all;
  for (const std::string& each : Complaints(panel))
    if (!each.ends_with("is cut off, because it has too little room")) all += each + "\n";
  return all;
}
