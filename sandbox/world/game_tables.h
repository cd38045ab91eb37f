#pragma once  // To read the game's own tables: ConfigManager::Get<ItemMainCfgLoader>()
#include <string>

#include "core/config/own_tables.h"

namespace sandbox {

// The game's own tables. The server reads the same ones, so that each number stands in one place. Read them as the game
// does, with its functions:
//
//   #include "tables/items.h"
//   Row<ItemMainCfg> item = GameItemUtil::GetItemMainCfg(20210001);
//   if (item && p.Get(prop::Level) >= item->Level) ...
//
// A table is loaded at its first use, from content/tables and the folders of features in it. Functions that need the
// client's player or managers don't work on the server.
OwnTables::Source GameTables(const std::string& content);  // for the OwnTables of the server's thread

}  // namespace sandbox
