#pragma once  // To know a piece of equipment by its id: FindPiece
#include "tables/items.h"

// A weapon, a piece of clothing, wings, or what they are made of.
struct EquipMainCfg {
  FIELD(int, ID);
  FIELD(std::string, Name);
  FIELD(int, MaxPartValue);  // the level of its part from which it shows its best effects
  FIELD(int, EquipScore);
  FIELD(int64_t, AddProp0);
  FIELD(int64_t, AddProp1);
  FIELD(int64_t, AddProp2);
  FIELD(int64_t, AddProp3);
  FIELD(int64_t, AddProp4);
  FIELD(int64_t, AddProp5);
  FIELD(int, NeedProp0);
  FIELD(int, NeedProp1);
  FIELD(int, NeedLevel);
  FIELD(std::string, Script);
  FIELD(std::string, EquipType);  // where it is worn
  FIELD(std::string, Photo);
  FIELD(std::string, Picture);
  FIELD(int, Color);
  FIELD(int, CanSell);
  FIELD(int, BindType);
  FIELD(int, SellCapitalType);
  FIELD(int, SellValue);
  FIELD(int, FormulaID);
  FIELD(int, UpGradeExp);
  FIELD(int, GemGroove);
  FIELD(int, Fragment);
  FIELD(std::string, ClothSkinID);  // "1,body_a;0,body_b": a body for each sex
  FIELD(std::string, HeadSkinID);  // a head that goes with it
  FIELD(std::string, ClothEffects);  // "3100021,3100022"
  FIELD(int, LeftWeapon);  // the effect that is its model
  FIELD(int, RightWeapon);
  FIELD(int, LeftEffectID);  // on that model
  FIELD(int, RightEffectID);
  FIELD(int, LeftMaxEffectID);  // at the highest level of its part
  FIELD(int, RightMaxEffectID);
  FIELD(int, EffectID);
  FIELD(int, GemType);
  FIELD(int, Prof);
  FIELD(int, ProfRank);
  FIELD(int, Rank);
  FIELD(int, VIPGemLevel);
  FIELD(std::string, ChangeWeaponModel);
  FIELD(int, AttackSpeedAdd);
  FIELD(int, AttackDistance);
  FIELD(int, ForgingID);
  FIELD(int, SuitID);
  FIELD(int, SuitMaxLevel);
  FIELD(int, SkillID);
  FIELD(int, NeedLog);
  FIELD(int, DropEffectID);
  FIELD(int, DropEffectID2);
  FIELD(float, PickupRange);
  FIELD(int, LifeTime);
  FIELD(int, Star);
  FIELD(int, CanAutomaticSell);
  FIELD(int, CanTrade);
  FIELD(int, BlueProp);
  FIELD(int, VioletProp);
  FIELD(int, OrangeProp);
  FIELD(int, RedProp);
  FIELD(int, RandomID);
  FIELD(int, WearSound);
  FIELD(int, UnloadSound);
  FIELD(int, Gral);
  FIELD(int, BeautyExp);
  FIELD(float, AddWingCompoundRate);
  FIELD(int, RandomProp);
  FIELD(int, Refine);
  FIELD(std::string, ItemBaseTips);
  FIELD(std::string, ItemFunctionTips);
  FIELD(int, Activate);
  FIELD(int, WingEffects);  // the effect that is its model
  FIELD(int, IsAddTime);
  FIELD(int, ItemType);
  FIELD(int, BeastExp);
  FIELD(int, FashionExp);
  FIELD(int, DoubleMoney);
  FIELD(int, WeaponType);
  FIELD(int, PassiveSkillID);
  FIELD(int, IsEternal);
  FIELD(std::vector<int>, hrefEvent);
  FIELD(std::vector<CompoundItem>, DecomposeItems);

  std::map<int, std::string> ClothSkins;  // ClothSkinID, by sex
};

class EquipMainCfgLoader : public LoaderOf<EquipMainCfg, "equip_main_cfg", &EquipMainCfg::ID, TableFormat::Plain> {
 public:
  Row<EquipMainCfg> GetValue(int equip) const { return GetConfig(equip); }
  using Rows = std::vector<Row<EquipMainCfg>>;
  Row<Rows> GetEquipCfgListByEquipType(std::string_view type) const { return byType_.Find(type); }
  Row<EquipMainCfg> GetMaxWeaponByWeaponType(int weaponType) const;              // the last one of the table
  // one that can be traded and stays; 99: for everybody
  Row<EquipMainCfg> GetWingCfgByRankAndProf(int rank, int prof) const;
  Row<EquipMainCfg> GetAccCfg(int itemType, int rank, int color, int star) const;  // lasting: an accessory
  static int GetMaxLengendPropColor(const EquipMainCfg& piece);                  // of what it has by luck; 0: nothing

 private:
  void ReadRow(EquipMainCfg& row) override;
  template <class Fits> Row<EquipMainCfg> FindIn(std::string_view type, Fits fits) const {
    if (auto rows = GetEquipCfgListByEquipType(type))
      for (const Row<EquipMainCfg>& row : *rows)
        if (fits(*row)) return row;
    return nullptr;
  }
  TableOf<std::string, Rows> byType_;
};
inline Row<EquipMainCfg> FindPiece(int id) { return ConfigManager::Get<EquipMainCfgLoader>()->GetValue(id); }

struct EquipBox {  // where a kind of equipment is worn
  FIELD(std::string, EquipType);
  FIELD(int, Pos);  // in the view of what is worn
};
class EquipBoxLoader : public LoaderOf<EquipBox, "equipbox", &EquipBox::EquipType> {
 public:
  Row<EquipBox> GetConfigInfo(std::string_view type) const { return rows_.Find(type); }
  std::string GetEquipTypeString(int pos) const;  // "" for a place without a kind
};
