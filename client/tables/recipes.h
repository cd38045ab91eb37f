#pragma once  // To know what can be made of what: the recipes; all that a thing goes into: UsesInRecipes
#include "tables/items.h"

struct EquipMainCfg;

// What can be made of what: tickets, gems and shards, equipment, souls. Some recipes fail; the rate says how often not.

enum E_COMPOUND_FAILD_ENUM {  // why something has not been made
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
  FIELD(int, Rate);  // percent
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
  Row<CompositeTicketCfg> GetValue(int index) const { return rows_.Find(index); }  // in the order of the table

 private:
  void ReadRow(CompositeTicketCfg& row) { rows_.Set(read_++, std::move(row)); }
  TableOf<int, CompositeTicketCfg> rows_;
  int read_ = 0;
};

// Recipes in groups, by the group's FunctionID and the recipe's number in it; a later one replaces it in its place.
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
  FIELD(int, FunctionID);  // to 1000 gems, then shards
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
  Row<CompsiteItemCfg> GetCfgByGetItem(int item) const;  // the last one that makes it
  Row<CompsiteItemCfg> GetCfgByFunctionIDAndList(int function, int list) const { return Find(function, list); }

 private:
  void ReadRow(CompsiteItemCfg& row) override;
  TableOf<int, std::pair<int, int>> byItem_;  // group and recipe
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
  NAMES(int, FunctionID, "any");  // the family
  NAMES(std::string, Name, "text");  // of the family, in its first row
  FIELD(int, List);  // the rank within it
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
  NAMES(int, NeedCapital, "currency");  // a currency
  FIELD(int, NeedNum);  // and how much of it
  NAMES(int, GetItem, "thing");
  NAMES(int, NeedLevel, "level");
  FIELD(int, Rate);
  NAMES(std::vector<CompoundItem>, NeedSoulList, "thing,count;");
};
using CompositeSoulCfgLoader = RecipesOf<CompsiteSoulCfg, "composite_soul_cfg">;

// A thing as a part of something else.
struct UseInRecipe {
  int makes = 0;
  int takes = 0;  // so many of the thing
  double chance = 1;
  int level = 0;
  int UsesUp() const;  // until it has succeeded, as often as it fails
};
// In whichever table the recipe stands, and wings as well: what a player of that level can make now or soon.
std::vector<UseInRecipe> UsesInRecipes(int thing, int playerLevel, int profession);
bool IsWingOf(const EquipMainCfg& piece, int rank);  // recipes take any of that rank, but for lent ones
