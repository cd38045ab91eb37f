#pragma once  // To read the game's own tables: ConfigManager::Get<ItemMainCfgLoader>()
#include <string>

#include "core/config/own_tables.h"

namespace sandbox {

// The game's own tables, so that no number stands twice. On the server a feature asks for them as the game does,
// look-ups included:
//
//   #include "tables/items.h"
//   Row<ItemMainCfg> item = GameItemUtil::GetItemMainCfg(20210001);
//   if (item && p.Get(prop::Level) >= item->Level) ...
//
// A table is read from content/tables, and its features' folders there, when it is first asked for. Look-ups that
// ask for the client's player or its managers are of no use here.
OwnTables::Source GameTables(const std::string& content);  // the server's thread has one OwnTables with it

}  // namespace sandbox
