#pragma once
#include <string>
#include <utility>
#include <vector>

#include "net/net_object.h"
#include "tables/items.h"

// What every screen with items needs to know of them.
namespace GameItemUtil {
std::string GetItemName(int item);   // in its colour, when it has one
std::string GetItemPhoto(int item);  // its icon, also of equipment and souls
inline Row<ItemMainCfg> GetItemMainCfg(int item) { return ConfigManager::Get<ItemMainCfgLoader>()->GetValue(item); }
int GetItemAmountByConfigID(int item);  // that the player has, in the bag of its kind

// ---- currencies
Row<CapitalCfg> GetCapitalCfg(int currency);
int GetCapitalNum(int currency);  // that the player has
std::string GetCapitalPhoto(int currency);
// False when the player has that much gold, or bound gold where that counts first; else the shop offers it.
bool ifNeedPopupRecharge(int gold, bool boundFirst);
// Buys so many when the bag has fewer; true when the server has been asked.
bool TryAutoBuyItem(int item, int count);

// ---- "1001,2;1002,5": items and how many, as tables write them
std::vector<std::pair<int, int>> AnalyseItemString(std::string_view items);  // each item once, in the order of the text
bool SerializeItemString(std::string_view item, int& id, int& count);        // one alone
bool SerializeItemString(std::string_view items, std::vector<DropItem>& list);

// ---- what is worn
Ref<QuickVarList> PutDownEquip(const Ref<NetObject>& equipment);  // asks to have it back in the bag; none when that is full
int GetIDforEquipType(std::string_view type);                     // its place in the box of what is worn; 0: unknown
bool EquipJudge(const Ref<NetObject>& equipment);                 // has a gem
int GetBeastEquipPos(int equipment);                              // 1 to 5 on a beast; 0: not for beasts
bool IsFashion(int equipment);
bool IsPlayerEquip(int equipment);
int GetActiveNumByFashionId(int fashion);
}  // namespace GameItemUtil
