#pragma once
#include "core/config/loader_of.h"

size_t FullTeam();  // the most players in a team

// A goal that a team can choose. Rows with the same Name make up a group.
struct GameTargetData {
  FIELD(int, ID);
  NAMES(int, NeedLevel, "level");       // of the player
  NAMES(std::string, Name, "text");     // a key
  NAMES(std::string, SubName, "text");  // a key: the name within the group; may be empty
  NAMES(int, EventID, "event");         // 0: nothing in particular
};
class GameTargetLoader : public LoaderOf<GameTargetData, "game_target_cfg", &GameTargetData::EventID> {
 public:
  using Group = std::vector<Row<GameTargetData>>;
  // Both are in the order of the table.
  const std::vector<std::pair<std::string, Group>>& GetTragerListDic() const { return groups_; }
  const Group* GetTargetList(std::string_view name) const;  // lasting: returns none if there is no such group
  Row<GameTargetData> GetTagetData(int event) const { return GetConfig(event); }
  std::string GetTargetName(int event) const;  // a key; "" for an event without a row

 private:
  void ReadRow(GameTargetData& row) override;
  std::vector<std::pair<std::string, Group>> groups_;
};
