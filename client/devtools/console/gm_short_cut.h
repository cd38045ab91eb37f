#pragma once
#include "core/config/loader_of.h"

// A key that sends server commands when it is released.
struct GmShortCut {
  FIELD(int, ID);
  FIELD(std::string, Key);     // "F5"
  FIELD(std::string, GmList);  // "set Level 30;additem 1001"
  FIELD(std::string, Desc);
};

class GmShortCutLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<GmShortCut>("gm_short_cut", {this, &GmShortCutLoader::ReadRow}); }
  const std::vector<GmShortCut>& GetData() const { return rows_; }

 private:
  void ReadRow(GmShortCut& row) { rows_.push_back(std::move(row)); }
  std::vector<GmShortCut> rows_;
};
