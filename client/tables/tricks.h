#pragma once
#include "core/config/loader_of.h"

// Fighting styles, also called tricks or factions in tables and records. Each is a set of skills for one kind of
// weapon.
struct TricksMainCfg {
  FIELD(int, TricksID);
  NAMES(int, ItemID, "thing");                    // the item that unlocks the style
  FIELD(int, Fragment);                           // how many of the item
  NAMES(std::string, ActivationLanguage, "text");
  FIELD(int, TricksProp);
  FIELD(int, TricksStar);
  NAMES(std::string, Language, "text");           // the key of the name
  FIELD(std::string, Initial);
  FIELD(int, WeaponType);
  NAMES(std::string, Controller, "movement");     // for one sex: the name contains "boy" or "girl"
  FIELD(std::string, LoginController);
  NAMES(int, GiveWeapon, "thing");                // the weapon of figures that present the style
  NAMES(std::vector<int>, AttackList, "skill;");  // the skill IDs of the normal attacks
  FIELD(std::vector<int>, starList);              // stars for attack, support and control
  struct Step {
    FIELD(float, x);  // the skill
    FIELD(float, y);
  };
  FIELD(std::vector<Step>, stepList);
};

class TricksMainCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<TricksMainCfg>("tricks_main_cfg", {this, &TricksMainCfgLoader::ReadRow}); }
  Row<TricksMainCfg> GetConfig(int style) const { return rows_.Find(style); }           // the last row with that ID
  Row<TricksMainCfg> GetFramgment(int style) const { return firstRows_.Find(style); }  // the first row with that ID
  std::vector<int> GetAllConfigID() const;
  int GetItemId(int style) const { return GetConfig(style) ? GetConfig(style)->ItemID : 0; }
  std::string GetLanguage(int style) const { return GetConfig(style) ? GetConfig(style)->Language : ""; }
  int GetCfgById(int weaponType) const;  // the first style for that kind of weapon, or 0

 private:
  void ReadRow(TricksMainCfg& row);
  TableOf<int, TricksMainCfg> rows_, firstRows_;
};

struct TricksPropCfg {  // a skill of a style
  NAMES(int, TricksID, "style");
  NAMES(int, SkillID, "skill");
  FIELD(std::string, SkillType);
  FIELD(std::vector<int>, skillLevel);  // the highest level, by the player's "TransferProfessionLevel"
  FIELD(int, Practice);
  FIELD(int, SpendCoin);
  FIELD(int, SpendPractice);
  FIELD(int, CombatValue);
  FIELD(int, SkillPosition);            // 0 to 3 in the skill bar; 4 and 5 beside it
  FIELD(int, passive);
};

class TricksPropCfgLoader : public ConfigLoaderBase {
 public:
  using Skills = std::vector<TricksPropCfg>;
  void OnLoad() override { ReadBinary<TricksPropCfg>("tricks_prop_cfg", {this, &TricksPropCfgLoader::ReadRow}); }
  Row<Skills> GetConfig(int style) const { return styles_.Find(style); }  // in the order of the table
  int GetSkillIdByPos(int style, int position) const;      // 0 if there is none
  int GetIndexBySkillid(int style, int skill) const;       // -1 if there is none
  int GetFactionIDBySkillID(int skill) const;              // 0 if there is none
  std::vector<int> GetAllConfigID() const;

 private:
  void ReadRow(TricksPropCfg& row) { styles_[row.TricksID].push_back(std::move(row)); }
  TableOf<int, Skills> styles_;
};

namespace SkillFactionUtil {
int GetNormalSkillIcon(int style);  // the skill whose icon represents the style; 0 if there is none
std::string SetDes(int skill, int level);  // the effect at that level and at the next one
}
