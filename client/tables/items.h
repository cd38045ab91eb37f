#pragma once  // To know an item: ItemMainCfgLoader
// To know a currency: CapitalCfgLoader
// To read a list of items such as "1001,2;1002,5": SerializeItemString
#include "core/config/loader_of.h"
#include "core/config/parse_util.h"

class RuleCfg;

struct ExpJadeInfo {  // a way to use a jade of experience
  FIELD(int, several);  // multiplies the experience that the jade holds
  FIELD(int, cost);     // in gold; 0: free
  FIELD(int, VIPLevel); // the VIP level from which it is free
};
struct CompoundItem {
  FIELD(int, id);
  FIELD(int, count);
};

// An item of the bags, except equipment.
struct ItemMainCfg {
  NAMES(int, ID, "name_*");
  FIELD(std::string, Name);
  FIELD(std::string, SubType);
  FIELD(std::string, Script);
  FIELD(int, MaxAmount);
  NAMES(std::string, Picture, "picture");
  FIELD(std::string, Photo);  // the icon
  FIELD(std::string, EquipType);
  NAMES(std::string, SmallPhoto, "picture");
  NAMES(std::string, HrefEvent, "link,");
  NAMES(std::string, UseHrefEvent, "link,");
  NAMES(std::string, CustomArgs, "CustomType=12: thing,count;");  // what it means depends on the kind of item
  FIELD(int, CustomType);
  FIELD(int, Color);                                              // the quality
  FIELD(int, Type);
  FIELD(int, EquipPos);
  FIELD(int, GemType);
  NAMES(int64_t, AddProp0, "bonus");
  NAMES(int64_t, AddProp1, "bonus");
  NAMES(int64_t, AddProp2, "bonus");
  NAMES(int, DropEffectID, "effect");                             // shown while it lies on the ground
  NAMES(int, DropEffectID2, "effect");
  FIELD(float, PickupRange);
  FIELD(int, LifeTime);
  FIELD(int, Level);
  NAMES(int, NeedLevel, "level");                                 // the player level needed to use it
  FIELD(std::string, DropTextID);
  NAMES(int, CapitalType, "currency");
  FIELD(int, CapitalValue);
  FIELD(int, OfferExp);
  FIELD(int, ActiveOfferExp);
  FIELD(int, Popup);
  FIELD(std::string, PropName);
  NAMES(int, SellValue, "CanSell=1: price!");
  FIELD(int, IsUse);
  FIELD(int, CanSell);
  FIELD(int, CanTrade);
  NAMES(std::string, ItemBaseTips, "text,");
  NAMES(std::string, ItemFunctionTips, "text,");
  NAMES(int, BufferID, "buff");                                   // the rule of the buff that it gives
  FIELD(int, PropValue);
  NAMES(int, DecomposeCapitalType, "currency");
  FIELD(int, DecomposeCapitalNum);
  FIELD(int, UseNeedGold);
  NAMES(int, DropIndex, "box");
  FIELD(int, JewelLevel);
  FIELD(int, Valuation);
  FIELD(int, Sex);
  FIELD(int, DurabilityValue);
  FIELD(std::vector<ExpJadeInfo>, ExpJadeInfoList);
  NAMES(std::vector<CompoundItem>, DecomposeItems, "thing,count;");
};

class ItemMainCfgLoader : public LoaderOf<ItemMainCfg, "item_main_cfg", &ItemMainCfg::ID, TableFormat::Plain> {
 public:
  Row<ItemMainCfg> GetValue(int item) const { return GetConfig(item); }
  // Returns the best item of a type that a player of that level can use, or the first of several equally good ones.
  Row<ItemMainCfg> FindItemByTypeMaxLevel(int type, int level) const;
  int GetCapitalIdByType(int currency) const;  // the item that stands for a currency, or 0
  void AddConfigByConfig(const RuleCfg& rule);  // adds an item that a rule defines, unless the table has its ID
};

struct DropItem {  // an entry of a list of rewards
  FIELD(int, ItemID);  // below 0: a currency
  FIELD(int, Count);
  FIELD(int, Prof);    // the only profession that gets it; 0: all
};

struct CapitalCfg {  // a currency
  FIELD(int, ID);
  NAMES(std::string, CapitalProp, "property");  // the player's property that holds the amount
  FIELD(std::string, CanExchange);
  FIELD(int, MaxValue);
  NAMES(std::string, Photo, "picture");
  NAMES(std::string, language, "text");
};
class CapitalCfgLoader : public LoaderOf<CapitalCfg, "capital_cfg"> {
 public:
  Row<CapitalCfg> GetValue(int currency) const { return GetConfig(currency); }
};

// The price of something.
struct CapitalInfo {
  FIELD(int, capital_type);
  FIELD(int, capital_value);
};
struct ConsumeInfo {
  FIELD(int, ID);
  NAMES(std::string, Capital, "currency,count;");  // currencies and amounts: "3,200;1,5"
  NAMES(std::string, Item, "thing,count;");        // items and counts: "1001,2"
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

// Reads items and counts as tables write them: "1001,2;1002,5". AnalyseItemString in things.h also adds up equal items.
bool SerializeItemString(std::string_view item, int& id, int& count);  // reads a single item
bool SerializeItemString(std::string_view items, std::vector<DropItem>& list);
}  // namespace GameItemUtil
