#pragma once
#include "core/config/loader_of.h"

size_t FullTeam();  // so many players are one

// What a team can set out for. Rows of the same Name are a group.
struct GameTargetData {
  FIELD(int, ID);
  NAMES(int, NeedLevel, "level");       // of the player
  NAMES(std::string, Name, "text");     // a language key
  NAMES(std::string, SubName, "text");  // the row's own within its group; may be empty
  NAMES(int, EventID, "event");         // 0: nothing in particular
};
class GameTargetLoader : public LoaderOf<GameTargetData, "game_target_cfg", &GameTargetData::EventID> {
 public:
  using Group = std::vector<Row<GameTargetData>>;
  // both in the order of the table
  const std::vector<std::pair<std::string, Group>>& GetTragerListDic() const { return groups_; }
  const Group* GetTargetList(std::string_view name) const;  // lasting: none: no such group
  Row<GameTargetData> GetTagetData(int event) const { return GetConfig(event); }
  std::string GetTargetName(int event) const;  // a language key; "" for an event without a row

 private:
  void ReadRow(GameTargetData& row) override;
  std::vector<std::pair<std::string, Group>> groups_;
};
