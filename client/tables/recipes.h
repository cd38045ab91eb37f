#pragma once  // To know what can be made of what: the recipes
#include "tables/items.h"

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
  FIELD(std::string, FunctionName);
  FIELD(int, GetItem);
  FIELD(int, NeedLevel);
  FIELD(int, Rate);  // percent
  FIELD(int, UpCapitalType);
  FIELD(int, UpgradeCapitalValue);
  FIELD(std::vector<CompoundItem>, NeedItemList);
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
    if (auto group = this->GetConfig(function)) for (const T& row : *group) if (row.List == list) return &row;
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
  FIELD(std::string, FunctionName);
  FIELD(int, List);
  FIELD(std::string, ListName);
  FIELD(int, GetItem);
  FIELD(int, NeedLevel);
  FIELD(int, Rate);
  FIELD(std::vector<CompoundItem>, NeedItemList);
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
  FIELD(int, FunctionID);    // the family
  FIELD(std::string, Name);  // of the family, in its first row
  FIELD(int, List);          // the rank within it
  FIELD(std::string, RankName);
  FIELD(int, Type);          // a CompoundEquipPart
  FIELD(std::string, TypeName);
  FIELD(int, GetItem);
  FIELD(std::string, Photo);
  FIELD(int, NeedLevel);
  FIELD(int, NeedProf);      // 99: any
  FIELD(int, Rate);
  FIELD(std::vector<CompoundItem>, NeedItemList);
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
  FIELD(std::string, FunctionName);
  FIELD(int, List);
  FIELD(std::string, ListName);
  FIELD(int, NeedCapital);  // a currency
  FIELD(int, NeedNum);      // and how much of it
  FIELD(int, GetItem);
  FIELD(int, NeedLevel);
  FIELD(int, Rate);
  FIELD(std::vector<CompoundItem>, NeedSoulList);
};
using CompositeSoulCfgLoader = RecipesOf<CompsiteSoulCfg, "composite_soul_cfg">;
