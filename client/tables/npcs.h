#pragma once  // To know a monster, or somebody to talk to, by his id: FindNpc
#include "core/config/loader_of.h"

// Everybody who is no player: people, monsters, bosses, carts, flags. What the server does not say of
// one of them, its row says: each column is also the property of that name.
struct NpcCfg {
  NAMES(int, ID, "Script=flower,sightseeingnpc: any | name_*");
  FIELD(std::string, Name);
  FIELD(int, Level);
  // with "," and a head's id for one put together like a player
  NAMES(std::string, ModelName, "figure,change_head_cfg");
  NAMES(std::string, Controller, "movement");
  NAMES(int, AttackID, "skill");
  NAMES(int, REC_combo_skill_rec, "combo_skill_rec");  // the skills it begins with, by their id
  NAMES(std::string, Effect, "effect;");               // "3100021;3100022", always on it
  NAMES(std::string, SpecialPhoto, "picture");
  // its kind: "AttackNpc" fights, "funcnpc" talks, "ClonePlayer" looks like a player
  NAMES(std::string, Script, "one of AttackNpc funcnpc FlowNpc GatherNpc flower sightseeingnpc ClonePlayer");
  NAMES(int, PowerType, "npc_powertype_cfg");
  FIELD(int, BossType);                    // 0: it is none
  FIELD(float, SpringRange);
  FIELD(int, HPSection);
  NAMES(std::string, NpcPhoto, "picture");
  FIELD(float, MoveSpeed);
  FIELD(float, CollideRadius);
  FIELD(float, ChaseRange);
  FIELD(float, Scale);                     // the same, of its model
  FIELD(int, Exp);
  FIELD(float, ShadowRadius);
  FIELD(bool, ForceRealShadow);
  NAMES(int, TouchID, "any");              // what a tap on it does
  NAMES(int, ShowID, "any");               // what its name plate shows
  FIELD(int, SelectRange);                 // how near one talks to it
  FIELD(int, Protected);                   // levels above an escort's from which one may not rob it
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
  FIELD(float, SelfScale);                 // of its size
  FIELD(int, SelectAllow);                 // 1: a tap does not select it
  NAMES(std::string, DefeatBuy, "box,");
  FIELD(std::vector<int>, dropIDList);     // the numbers of DropID
  FIELD(std::vector<int>, TalkList);       // the numbers of RelaxationTalk
  FIELD(std::vector<int>, DefeatBuyList);  // the numbers of DefeatBuy

  void Init();  // fills the lists from their texts
};

// Rows of "npc_attack_cfg", then of "npc_function_cfg", which go before those of the same id.
class NpcCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override;
  Row<NpcCfg> GetConfig(int id) const { return rows_.Find(id); }
  const auto& GetData() const { return rows_.Entries(); }
  int GetNpcID(int drop) const;  // the first that drops it, or 0

 private:
  void ReadRow(NpcCfg& row) { rows_.Set(row.ID, std::move(row)); }
  TableOf<int, NpcCfg> rows_;
};
inline Row<NpcCfg> FindNpc(int id) { return ConfigManager::Get<NpcCfgLoader>()->GetConfig(id); }

// How strong the members of a type are, by sections of levels. The texts are formulas.
struct NpcPowertypeCfg {
  FIELD(int, ID);
  FIELD(int, NpcType);
  FIELD(std::string, Level);
  FIELD(int, LevelSection);  // up to this level
  FIELD(std::string, MaxHP);
  FIELD(std::string, Atk);
  FIELD(std::string, Def);
  FIELD(std::string, Hit);
  FIELD(int, Dod);
};
class NpcPowertypeCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadPlain<NpcPowertypeCfg>("npc_powertype_cfg", {this, &NpcPowertypeCfgLoader::ReadRow}); }
  Row<NpcPowertypeCfg> GetConfig(int type, int level) const;  // beyond the highest section: the last one

 private:
  void ReadRow(NpcPowertypeCfg& row);
  TableOf<int, std::vector<NpcPowertypeCfg>> types_;  // the sections in the order of the table
};
