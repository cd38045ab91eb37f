/*
 * Offers two lookups: settings are texts found by their key, tasks are rows found by their number.
 */
#pragma once
#include "core/config/loader_of.h"

// The ladder of duels: settings and tasks.
struct LadderPublicCfg {
  FIELD(std::string, Key);
  NAMES(std::string, Value, "any");
};
class LadderPublicCfgLoader : public LoaderOf<LadderPublicCfg, "ladder_public_cfg", &LadderPublicCfg::Key> {
 public:
  // Returns a copy of the text. A missing key gives an empty text, so callers can't tell it from a
  // setting with an empty Value.
  std::string GetCfgValue(std::string_view key) const {
    auto row = rows_.Find(key);
    return row ? row->Value : "";
  }
};

struct LadderTaskCfg {
  FIELD(int, ID);
  FIELD(int, Type);
  FIELD(int, Difficulty);
  FIELD(int, Arg);
  FIELD(int, HonorPoints);
  FIELD(int, LadderCoin);
};
class LadderTaskCfgLoader : public LoaderOf<LadderTaskCfg, "ladder_task_cfg"> {
 public:
  Row<LadderTaskCfg> GetValue(int id) const { return GetConfig(id); }
};
