#pragma once  // To know the recipes: CompsiteItemCfgLoader and the others
// To know all recipes that need an item: UsesInRecipes
#include "tables/items.h"

struct EquipMainCfg;

// Recipes for tickets, gems and pages, equipment and souls. `Rate` is the chance that a recipe succeeds.

enum E_COMPOUND_FAILD_ENUM {  // why an item couldn't be made
  E_COMPOUND_FAILD_ENUM_NONE = -1,
  E_COMPOUND_FAILD_ENUM_LEVEL,
  E_COMPOUND_FAILD_ENUM_MONEY,
  E_COMPOUND_FAILD_ENUM_ITEM,
  E_COMPOUND_FAILD_ENUM_RANDOM,
  E_COMPOUND_FAILD_ENUM_UNKNOW
};

struct CompositeTicketCfg {
  FIELD(int, FunctionID);
  NAMES(std::string, FunctionName, "text");
  NAMES(int, GetItem, "thing");
  NAMES(int, NeedLevel, "level");
  FIELD(int, Rate);  // in percent
  NAMES(int, UpCapitalType, "currency");
  FIELD(int, UpgradeCapitalValue);
  NAMES(std::vector<CompoundItem>, NeedItemList, "thing,count;");
};
class CompositeTicketCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override {
    ReadBinary<CompositeTicketCfg>("composite_ticket_cfg", {this, &CompositeTicketCfgLoader::ReadRow});
  }
  int GetCount() const { return rows_.Count(); }
  // `index` is the position in the table.
  Row<CompositeTicketCfg> GetValue(int index) const { return rows_.Find(index); }

 private:
  void ReadRow(CompositeTicketCfg& row) { rows_.Set(read_++, std::move(row)); }
  TableOf<int, CompositeTicketCfg> rows_;
  int read_ = 0;
};

// Recipes in groups, by FunctionID and number. A later recipe with the same number replaces the earlier one.
template <class T, TableName name>
class RecipesOf : public GroupsOf<T, name, &T::FunctionID> {
 public:
  Row<T> Find(int function, int list) const {
    if (auto group = this->GetConfig(function))
      for (const T& row : *group)
        if (row.List == list) return &row;
    return nullptr;
  }

 protected:
  void ReadRow(T& row) override {
    auto& group = this->groups_[row.FunctionID];
    auto known = std::ranges::find(group, row.List, &T::List);
    if (known == group.end()) group.push_back(std::move(row));
    else *known = std::move(row);
  }
};

struct CompsiteItemCfg {
  FIELD(int, FunctionID);  // up to 1000 gems, above that pages
  NAMES(std::string, FunctionName, "text");
  FIELD(int, List);
  NAMES(std::string, ListName, "text");
  NAMES(int, GetItem, "thing");
  NAMES(int, NeedLevel, "level");
  FIELD(int, Rate);
  NAMES(std::vector<CompoundItem>, NeedItemList, "thing,count;");
};
class CompsiteItemCfgLoader : public RecipesOf<CompsiteItemCfg, "composite_item_cfg"> {
 public:
  Row<CompsiteItemCfg> GetCfgByGetItem(int item) const;  // the last recipe that makes it
  Row<CompsiteItemCfg> GetCfgByFunctionIDAndList(int function, int list) const { return Find(function, list); }

 private:
  void ReadRow(CompsiteItemCfg& row) override;
  TableOf<int, std::pair<int, int>> byItem_;  // by item: FunctionID and number of the recipe
};

enum CompoundEquipPart {
  CompoundEquipPartNone,
  CompoundEquipPartWeapon,
  CompoundEquipPartHand,
  CompoundEquipPartHead,
  CompoundEquipPartBody,
  CompoundEquipPartBelt,
  CompoundEquipPartPants,
  CompoundEquipPartShow
};
struct CompsiteEquipCfg {
  NAMES(int, FunctionID, "any");  // the family of equipment
  NAMES(std::string, Name, "text");  // the name of the family; its first row counts
  FIELD(int, List);  // the rank within the family
  NAMES(std::string, RankName, "text");
  FIELD(int, Type);  // a CompoundEquipPart
  NAMES(std::string, TypeName, "text");
  NAMES(int, GetItem, "thing");
  NAMES(std::string, Photo, "picture");
  NAMES(int, NeedLevel, "level");
  FIELD(int, NeedProf);  // 99: any
  FIELD(int, Rate);
  NAMES(std::vector<CompoundItem>, NeedItemList, "thing,count;");
};
class CompositeEquipCfgLoader
    : public GroupsOf<CompsiteEquipCfg, "composite_equip_cfg", &CompsiteEquipCfg::FunctionID> {
 public:
  Row<CompsiteEquipCfg> Find(int family, int rank, int part) const;

 private:
  void ReadRow(CompsiteEquipCfg& row) override;
};

struct CompsiteSoulCfg {
  FIELD(int, FunctionID);
  NAMES(std::string, FunctionName, "text");
  FIELD(int, List);
  NAMES(std::string, ListName, "text");
  NAMES(int, NeedCapital, "currency");  // the currency of the price
  FIELD(int, NeedNum);  // the amount
  NAMES(int, GetItem, "thing");
  NAMES(int, NeedLevel, "level");
  FIELD(int, Rate);
  NAMES(std::vector<CompoundItem>, NeedSoulList, "thing,count;");
};
using CompositeSoulCfgLoader = RecipesOf<CompsiteSoulCfg, "composite_soul_cfg">;

// A recipe that needs a certain item.
struct UseInRecipe {
  int makes = 0;
  int takes = 0;  // how many of the item it needs
  double chance = 1;
  int level = 0;
  int UsesUp() const;  // how many it uses up on average, because some attempts fail
};
// Searches all recipes, including those for wings. Returns what a player of that level can make now or soon.
std::vector<UseInRecipe> UsesInRecipes(int thing, int playerLevel, int profession);
bool IsWingOf(const EquipMainCfg& piece, int rank);  // recipes take any wings of that rank, except those that expire
