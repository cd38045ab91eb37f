#pragma once  // To know a monster or person by ID: FindNpc
#include "core/config/loader_of.h"

// Everything that acts and isn't a player: people, monsters, bosses, carts, flags. Each column is also a property of
// that name; its value counts unless the server sends another one.
struct NpcCfg {
  NAMES(int, ID, "Script=flower,sightseeingnpc: any | name_*");
  FIELD(std::string, Name);
  FIELD(int, Level);
  // if it is put together like a player: the model, "," and the ID of a head
  NAMES(std::string, ModelName, "figure,change_head_cfg");
  NAMES(std::string, Controller, "movement");
  NAMES(int, AttackID, "skill");
  NAMES(int, REC_combo_skill_rec, "combo_skill_rec");  // the skills that it has from the start
  NAMES(std::string, Effect, "effect;");               // always shown on it: "3100021;3100022"
  NAMES(std::string, SpecialPhoto, "picture");
  // the kind: "AttackNpc" fights, "funcnpc" talks, "ClonePlayer" looks like a player
  NAMES(std::string, Script, "one of AttackNpc funcnpc FlowNpc GatherNpc flower sightseeingnpc ClonePlayer");
  NAMES(int, PowerType, "npc_powertype_cfg");
  FIELD(int, BossType);                    // 0: not a boss
  FIELD(float, SpringRange);
  FIELD(int, HPSection);
  NAMES(std::string, NpcPhoto, "picture");
  FIELD(float, MoveSpeed);
  FIELD(float, CollideRadius);
  FIELD(float, ChaseRange);
  FIELD(float, Scale);                     // the scale of its model
  FIELD(int, Exp);
  FIELD(float, ShadowRadius);
  FIELD(bool, ForceRealShadow);
  NAMES(int, TouchID, "any");              // what a tap on it does
  NAMES(int, ShowID, "any");               // what its name plate shows
  FIELD(int, SelectRange);                 // the distance at which players can talk to it
  FIELD(int, Protected);                   // players this many levels above an escort's level can't rob it
  FIELD(int, ProtectedLevel);
  FIELD(int, BodyEffects);
  FIELD(int, FuncType);
  NAMES(int, SmartID, "behaviour");
  FIELD(int, DestroyTime);
  NAMES(std::string, DropID, "box,");
  FIELD(int, DropMaxCount);
  FIELD(int, PickupMaxCnt);
  FIELD(int, AutoPickup);
  FIELD(int, UseMasterProp);
  FIELD(int, PatrolRange);
  FIELD(int, PathID);
  FIELD(std::string, PatrolSpeed);
  FIELD(int, DropOwenMode);
  FIELD(int, SP);
  FIELD(int, SpringMode);
  FIELD(int, Fixed);
  FIELD(int, AppearAtOnce);
  NAMES(std::string, PickupID, "box,");
  NAMES(int, WingModel, "thing");
  NAMES(int, EquipModel, "thing");
  FIELD(int, AlwaysShowHP);
  FIELD(std::string, RelaxationTalk);
  FIELD(int, NoDropLevel);
  NAMES(std::string, language, "text");    // the key of what it says
  FIELD(int, PhotoBg);
  FIELD(float, SelfScale);                 // the scale of its size
  FIELD(int, SelectAllow);                 // 1: a tap doesn't select it
  NAMES(std::string, DefeatBuy, "box,");
  FIELD(std::vector<int>, dropIDList);     // DropID as a list
  FIELD(std::vector<int>, TalkList);       // RelaxationTalk as a list
  FIELD(std::vector<int>, DefeatBuyList);  // DefeatBuy as a list

  void Init();  // reads the lists from their texts
};

// The rows of "npc_attack_cfg" and "npc_function_cfg". If both have an ID, the second table counts.
class NpcCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override;
  Row<NpcCfg> GetConfig(int id) const { return rows_.Find(id); }
  const auto& GetData() const { return rows_.Entries(); }
  int GetNpcID(int drop) const;  // the first one that drops `drop`, or 0

 private:
  void ReadRow(NpcCfg& row) { rows_.Set(row.ID, std::move(row)); }
  TableOf<int, NpcCfg> rows_;
};
inline Row<NpcCfg> FindNpc(int id) { return ConfigManager::Get<NpcCfgLoader>()->GetConfig(id); }

// The strength of monsters of a type, by level. The texts are formulas.
struct NpcPowertypeCfg {
  FIELD(int, ID);
  FIELD(int, NpcType);
  FIELD(std::string, Level);
  FIELD(int, LevelSection);  // the last level that the row is for
  FIELD(std::string, MaxHP);
  FIELD(std::string, Atk);
  FIELD(std::string, Def);
  FIELD(std::string, Hit);
  FIELD(int, Dod);
};
class NpcPowertypeCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadPlain<NpcPowertypeCfg>("npc_powertype_cfg", {this, &NpcPowertypeCfgLoader::ReadRow}); }
  Row<NpcPowertypeCfg> GetConfig(int type, int level) const;  // above the highest level: the last row

 private:
  void ReadRow(NpcPowertypeCfg& row);
  TableOf<int, std::vector<NpcPowertypeCfg>> types_;  // the rows of a type in the order of the table
};
