#pragma once  // To know a piece of equipment by its id: FindPiece
#include "tables/items.h"

// A weapon, a piece of clothing, wings, or a material for these.
struct EquipMainCfg {
  NAMES(int, ID, "name_*");
  FIELD(std::string, Name);
  FIELD(int, MaxPartValue);  // the level of its place from which the piece shows its best effects
  FIELD(int, EquipScore);
  NAMES(int64_t, AddProp0, "bonus");
  NAMES(int64_t, AddProp1, "bonus");
  NAMES(int64_t, AddProp2, "bonus");
  NAMES(int64_t, AddProp3, "bonus");
  NAMES(int64_t, AddProp4, "bonus");
  NAMES(int64_t, AddProp5, "bonus");
  NAMES(int, NeedProp0, "bonus");
  NAMES(int, NeedProp1, "bonus");
  NAMES(int, NeedLevel, "level");
  FIELD(std::string, Script, "Equipment");
  // where it is worn, or what it is material for
  NAMES(std::string, EquipType,
      "one of Weapon Cloth Armguards Hat Belt Trousers Shoe Necklace Earrings Ring Spirit Wing WingMaterial "
      "Anihorn Anieye Anitooth Anipaw Anishell BeastMaterial BeautyCloth BeautyHat BeautyTrousers BeautyShoe "
      "MountNecklace MountCloth MountSaddle MountFoot "
      "FashionCloth FashionWeapon FashionWing FashionFoot FashionMaterial");
  NAMES(std::string, Photo, "picture");
  NAMES(std::string, Picture, "picture");
  FIELD(int, Color);
  FIELD(int, CanSell);
  FIELD(int, BindType);
  NAMES(int, SellCapitalType, "currency");
  NAMES(int, SellValue, "CanSell=1: price!");
  NAMES(int, FormulaID, "formula_cfg");
  FIELD(int, UpGradeExp);
  FIELD(int, GemGroove);
  FIELD(int, Fragment);
  NAMES(std::string, ClothSkinID, "any,skin;");  // a body for each sex: "1,body_a;0,body_b"
  NAMES(std::string, HeadSkinID, "any");         // the head that belongs to these clothes
  NAMES(std::string, ClothEffects, "effect,");   // "3100021,3100022"
  NAMES(int, LeftWeapon, "effect");              // the effect that is the weapon's model
  NAMES(int, RightWeapon, "effect");
  NAMES(int, LeftEffectID, "effect");            // shown on that model
  NAMES(int, RightEffectID, "effect");
  NAMES(int, LeftMaxEffectID, "effect");         // shown when the place has reached MaxPartValue
  NAMES(int, RightMaxEffectID, "effect");
  NAMES(int, EffectID, "effect");
  FIELD(int, GemType);
  FIELD(int, Prof);
  FIELD(int, ProfRank);
  FIELD(int, Rank);
  FIELD(int, VIPGemLevel);
  FIELD(std::string, ChangeWeaponModel);
  FIELD(int, AttackSpeedAdd);
  FIELD(int, AttackDistance);
  NAMES(int, ForgingID, "forging_cfg");
  NAMES(int, SuitID, "equip_suit");
  FIELD(int, SuitMaxLevel);
  NAMES(int, SkillID, "skill");
  FIELD(int, NeedLog);
  NAMES(int, DropEffectID, "effect");
  NAMES(int, DropEffectID2, "effect");
  FIELD(float, PickupRange);
  FIELD(int, LifeTime);
  FIELD(int, Star);
  FIELD(int, CanAutomaticSell);
  FIELD(int, CanTrade);
  FIELD(int, BlueProp);
  FIELD(int, VioletProp);
  FIELD(int, OrangeProp);
  FIELD(int, RedProp);
  NAMES(int, RandomID, "random_cfg");
  NAMES(int, WearSound, "sound");
  NAMES(int, UnloadSound, "sound");
  FIELD(int, Gral);
  FIELD(int, BeautyExp);
  FIELD(float, AddWingCompoundRate);
  FIELD(int, RandomProp);
  FIELD(int, Refine);
  NAMES(std::string, ItemBaseTips, "text");
  NAMES(std::string, ItemFunctionTips, "text");
  FIELD(int, Activate);
  NAMES(int, WingEffects, "effect,");            // the effect that is the model of the wings
  FIELD(int, IsAddTime);
  FIELD(int, ItemType);
  FIELD(int, BeastExp);
  FIELD(int, FashionExp);
  FIELD(int, DoubleMoney);
  FIELD(int, WeaponType);
  NAMES(int, PassiveSkillID, "skill");
  FIELD(int, IsEternal);
  NAMES(std::vector<int>, hrefEvent, "link;");
  NAMES(std::vector<CompoundItem>, DecomposeItems, "thing,count;");

  std::map<int, std::string> ClothSkins;  // ClothSkinID by sex
};

class EquipMainCfgLoader : public LoaderOf<EquipMainCfg, "equip_main_cfg", &EquipMainCfg::ID, TableFormat::Plain> {
 public:
  Row<EquipMainCfg> GetValue(int equip) const { return GetConfig(equip); }
  using Rows = std::vector<Row<EquipMainCfg>>;
  Row<Rows> GetEquipCfgListByEquipType(std::string_view type) const { return byType_.Find(type); }
  Row<EquipMainCfg> GetMaxWeaponByWeaponType(int weaponType) const;              // the last one in the table
  // wings that can be traded and don't expire; `prof` 99: for everybody
  Row<EquipMainCfg> GetWingCfgByRankAndProf(int rank, int prof) const;
  Row<EquipMainCfg> GetAccCfg(int itemType, int rank, int color, int star) const;  // lasting: finds an accessory
  // The best colour among its random properties; 0 if it has none.
  static int GetMaxLengendPropColor(const EquipMainCfg& piece);

 private:
  void ReadRow(EquipMainCfg& row) override;
  TableOf<std::string, Rows> byType_;
  // Rows replaced by later ones with the same ID; the lists by type still contain them.
  std::deque<EquipMainCfg> replaced_;
  std::map<int, Row<EquipMainCfg>> weapons_;                // by kind of weapon
  std::map<std::pair<int, int>, Row<EquipMainCfg>> wings_;  // by rank and profession
  std::map<std::array<int, 4>, Row<EquipMainCfg>> accessories_;
};
inline bool IsForProfession(int madeFor, int profession) {
  constexpr int everybody = 99;
  return madeFor == everybody || madeFor == profession;
}
inline Row<EquipMainCfg> FindPiece(int id) { return ConfigManager::Get<EquipMainCfgLoader>()->GetValue(id); }

struct EquipBox {  // where a kind of equipment is worn
  NAMES(std::string, EquipType, "text");
  FIELD(int, Pos);  // the place in the view of worn equipment
};
class EquipBoxLoader : public LoaderOf<EquipBox, "equipbox", &EquipBox::EquipType> {
 public:
  Row<EquipBox> GetConfigInfo(std::string_view type) const { return rows_.Find(type); }
  std::string GetEquipTypeString(int pos) const;  // "" if nothing is worn at `pos`
};
