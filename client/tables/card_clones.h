#pragma once
#include <map>
#include <optional>

#include "base/date_time.h"
#include "core/config/loader_of.h"

// When the card dungeon is open: in some weeks of the month, on some days, at certain hours.
struct CardCloneMainCfg {
  FIELD(int, ID);
  FIELD(int, NeedLevel);
  FIELD(std::string, OpenTime);   // "1,6;3,6": a week from 1 to 5, and a day from 0, Sunday, to 6
  FIELD(std::string, BeginTime);  // "19:00:00"
  FIELD(std::string, EndTime);
};
class CardCloneMainCfgLoader : public LoaderOf<CardCloneMainCfg, "card_clone_main_cfg"> {
 public:
  struct CardClone {
    int needLevel = 0;
    std::string open_time, close_time;
    std::map<int, std::vector<int>> dic;  // weeks by the day
    bool IsOpen(DateTime moment) const;
  };
  std::optional<CardClone> GetCardClone() const;  // of the first row; none without one
};
