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
  NAMES(int, ID, "name_*");
  FIELD(std::string, Name);
  FIELD(std::string, SubType);
  FIELD(std::string, Script);
  FIELD(int, MaxAmount);
  NAMES(std::string, Picture, "picture");
  FIELD(std::string, Photo);  // its icon
  FIELD(std::string, EquipType);
  NAMES(std::string, SmallPhoto, "picture");
  NAMES(std::string, HrefEvent, "link,");
  NAMES(std::string, UseHrefEvent, "link,");
  NAMES(std::string, CustomArgs, "CustomType=12: thing,count;");  // by its kind
  FIELD(int, CustomType);
  FIELD(int, Color);                                              // how good it is
  FIELD(int, Type);
  FIELD(int, EquipPos);
  FIELD(int, GemType);
  NAMES(int64_t, AddProp0, "bonus");
  NAMES(int64_t, AddProp1, "bonus");
  NAMES(int64_t, AddProp2, "bonus");
  NAMES(int, DropEffectID, "effect");                             // while it lies on the ground
  NAMES(int, DropEffectID2, "effect");
  FIELD(float, PickupRange);
  FIELD(int, LifeTime);
  FIELD(int, Level);
  NAMES(int, NeedLevel, "level");                                 // to use it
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
  NAMES(int, BufferID, "buff");                                   // the rule of what it does to its user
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
  NAMES(std::string, CapitalProp, "property");  // the player's property that says how much he has
  FIELD(std::string, CanExchange);
  FIELD(int, MaxValue);
  NAMES(std::string, Photo, "picture");
  NAMES(std::string, language, "text");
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
  NAMES(std::string, Capital, "currency,count;");  // "3,200;1,5": currencies and how much of each
  NAMES(std::string, Item, "thing,count;");        // "1001,2": items and how many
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

// "1001,2;1002,5": items and how many, as tables write them; AnalyseItemString in things.h adds them up.
bool SerializeItemString(std::string_view item, int& id, int& count);  // one alone
bool SerializeItemString(std::string_view items, std::vector<DropItem>& list);
}  // namespace GameItemUtil
