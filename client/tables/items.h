#pragma once  // To read rows of items and currencies, and lists such as "1001,2;1002,5"
#include "core/config/loader_of.h"
#include "core/config/parse_util.h"

class RuleCfg;

struct ExpJadeInfo {  // a way to use a jade of experience
  FIELD(int, several);  // times what it holds
  FIELD(int, cost);     // gold; 0: free
  FIELD(int, VIPLevel); // from which it needs no gold
};
struct CompoundItem {
  FIELD(int, id);
  FIELD(int, count);
};

// Everything that lies in bags and is no equipment.
struct ItemMainCfg {
  FIELD(int, ID);
  FIELD(std::string, Name);
  FIELD(std::string, SubType);
  FIELD(std::string, Script);
  FIELD(int, MaxAmount);
  FIELD(std::string, Picture);
  FIELD(std::string, Photo);  // its icon
  FIELD(std::string, EquipType);
  FIELD(std::string, SmallPhoto);
  FIELD(std::string, HrefEvent);
  FIELD(std::string, UseHrefEvent);
  FIELD(std::string, CustomArgs);  // by its kind
  FIELD(int, CustomType);
  FIELD(int, Color);  // how good it is
  FIELD(int, Type);
  FIELD(int, EquipPos);
  FIELD(int, GemType);
  FIELD(int64_t, AddProp0);
  FIELD(int64_t, AddProp1);
  FIELD(int64_t, AddProp2);
  FIELD(int, DropEffectID);  // while it lies on the ground
  FIELD(int, DropEffectID2);
  FIELD(float, PickupRange);
  FIELD(int, LifeTime);
  FIELD(int, Level);
  FIELD(int, NeedLevel);  // to use it
  FIELD(std::string, DropTextID);
  FIELD(int, CapitalType);
  FIELD(int, CapitalValue);
  FIELD(int, OfferExp);
  FIELD(int, ActiveOfferExp);
  FIELD(int, Popup);
  FIELD(std::string, PropName);
  FIELD(int, SellValue);
  FIELD(int, IsUse);
  FIELD(int, CanSell);
  FIELD(int, CanTrade);
  FIELD(std::string, ItemBaseTips);
  FIELD(std::string, ItemFunctionTips);
  FIELD(int, BufferID);  // the rule of what it does to its user
  FIELD(int, PropValue);
  FIELD(int, DecomposeCapitalType);
  FIELD(int, DecomposeCapitalNum);
  FIELD(int, UseNeedGold);
  FIELD(int, DropIndex);
  FIELD(int, JewelLevel);
  FIELD(int, Valuation);
  FIELD(int, Sex);
  FIELD(int, DurabilityValue);
  FIELD(std::vector<ExpJadeInfo>, ExpJadeInfoList);
  FIELD(std::vector<CompoundItem>, DecomposeItems);
};

class ItemMainCfgLoader : public LoaderOf<ItemMainCfg, "item_main_cfg", &ItemMainCfg::ID, TableFormat::Plain> {
 public:
  Row<ItemMainCfg> GetValue(int item) const { return GetConfig(item); }
  // The best of a kind that one may use at that level; the first of several.
  Row<ItemMainCfg> FindItemByTypeMaxLevel(int type, int level) const;
  int GetCapitalIdByType(int currency) const;  // the item that stands for a currency; 0: none does
  void AddConfigByConfig(const RuleCfg& rule);  // a thing that is defined by a rule, unless the table has its id
};

struct DropItem {  // one entry of a list of rewards
  FIELD(int, ItemID);  // below 0: a currency
  FIELD(int, Count);
  FIELD(int, Prof);    // for that profession alone; 0: for all
};

struct CapitalCfg {  // a currency
  FIELD(int, ID);
  FIELD(std::string, CapitalProp);  // the player's property that says how much he has
  FIELD(std::string, CanExchange);
  FIELD(int, MaxValue);
  FIELD(std::string, Photo);
  FIELD(std::string, language);
};
class CapitalCfgLoader : public LoaderOf<CapitalCfg, "capital_cfg"> {
 public:
  Row<CapitalCfg> GetValue(int currency) const { return GetConfig(currency); }
};

// What something costs.
struct CapitalInfo {
  FIELD(int, capital_type);
  FIELD(int, capital_value);
};
struct ConsumeInfo {
  FIELD(int, ID);
  FIELD(std::string, Capital);  // "3,200;1,5": currencies and how much of each
  FIELD(std::string, Item);     // "1001,2": items and how many
  FIELD(std::vector<CapitalInfo>, capitals);
  FIELD(std::vector<ItemInfo>, items);
};
class CommonConsumeLoader : public LoaderOf<ConsumeInfo, "common_consume"> {
  void ReadRow(ConsumeInfo& row) override;
};

namespace GameItemUtil {
inline Row<ItemMainCfg> GetItemMainCfg(int item) { return ConfigManager::Get<ItemMainCfgLoader>()->GetValue(item); }
inline Row<CapitalCfg> GetCapitalCfg(int currency) {
  return ConfigManager::Get<CapitalCfgLoader>()->GetValue(currency);
}

// "1001,2;1002,5": items and how many, as tables write them.
std::vector<std::pair<int, int>> AnalyseItemString(std::string_view items);  // each item once, in the order of the text
bool SerializeItemString(std::string_view item, int& id, int& count);        // one alone
bool SerializeItemString(std::string_view items, std::vector<DropItem>& list);
}  // namespace GameItemUtil
