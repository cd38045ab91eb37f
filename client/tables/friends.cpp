/*
 * Registers the friendship table and finds the level that an amount of intimacy has reached.
 */
#include "tables/friends.h"

REGISTER(FriendlinessPropertyCfgLoader);

Row<FriendlinessPropertyCfg> FriendlinessPropertyCfgLoader::GetCfgByFriendliness(int intimacy) const {
  Row<FriendlinessPropertyCfg> reached;
  for (auto& [level, row] : GetData()) {
    // Stopping here relies on the rows coming with rising thresholds.
    if (row.NeedFriendliness > intimacy) break;
    reached = &row;
  }
  return reached;
}
