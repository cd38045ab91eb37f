#pragma once  // To know the rules of the battle of teams: merit, its messages, signs on the map, prizes and tasks
#include <map>

#include "core/config/loader_of.h"
#include "tables/drops.h"

struct MoBaKillTipCfg {  // several at a time
  FIELD(int, KillCount);
  NAMES(std::string, Tip, "text");
  NAMES(int, Sound, "sound");       // for the killer's side,
  NAMES(int, EnemySound, "sound");  // and for the other
};
class MoBaKillTipCfgLoader : public LoaderOf<MoBaKillTipCfg, "moba_evenkill_tip_cfg", &MoBaKillTipCfg::KillCount> {
 public:
  Row<MoBaKillTipCfg> GetValue(int kills) const { return GetConfig(kills); }
};
struct MoBaTipCfg {  // one after the other, without falling
  FIELD(int, KillCount);
  NAMES(std::string, Tip, "text");
  NAMES(int, Sound, "sound");
  NAMES(int, EnemySound, "sound");
};
class MoBaTipCfgLoader : public LoaderOf<MoBaTipCfg, "moba_tip_cfg", &MoBaTipCfg::KillCount> {
 public:
  Row<MoBaTipCfg> GetValue(int kills) const;  // beyond the table the row of the longest
};

struct MoBaMapCfg {  // a sign on the map
  FIELD(int, Type);
  NAMES(std::string, Pic, "any");
  FIELD(int, PicSize);  // which child of the cell shows it, from 1; the first one adds a face
};
class MoBaMapCfgLoader : public LoaderOf<MoBaMapCfg, "moba_map_cfg", &MoBaMapCfg::Type> {
 public:
  Row<MoBaMapCfg> GetMaPhoto(int kind) const { return GetConfig(kind); }
};

struct MoBaMerit {
  FIELD(int, Level);
  FIELD(int, NeedMerit);  // for the next one
};
class MoBaMeritLoader : public LoaderOf<MoBaMerit, "moba_merit_cfg", &MoBaMerit::Level> {
 public:
  int GetMeritValue(int level) const;  // below 0: there is no further one
};

struct MoBaPublic {
  FIELD(std::string, Key);
  NAMES(std::string, Value, "any");
};
class MoBaPublicLoader : public LoaderOf<MoBaPublic, "moba_public_cfg", &MoBaPublic::Key> {
 public:
  std::string GetCfgValue(const std::string& key) const;  // "" without it
  // "PVPFomula1": what that level of merit adds; 0.1 is a tenth
  double Bonus(const std::string& formula, int merit) const;
};

struct MobaMonthPrizeCfg {
  FIELD(int, ID);  // of the month
  FIELD(int, Dan);
  FIELD(int, Line);
  NAMES(int, MailID, "letter");
};
class MobaMonthPrizeCfgLoader : public GroupsOf<MobaMonthPrizeCfg, "moba_monthprize_cfg"> {
 public:
  std::vector<MobaMonthPrizeCfg> GetCurMonthPrizeCfgList(int month) const;  // the best rank first
  std::optional<MobaMonthPrizeCfg> GetMonthPrize(int month, int rank, int step) const;

 private:
  void ReadRow(MobaMonthPrizeCfg& row) override;
};

struct MobaPrizeCfg {  // of a battle that was won
  FIELD(int, ID);
  FIELD(int, Condition1);  // the rank,
  FIELD(int, Condition2);  // and its step
  FIELD(int, Condition3);
  FIELD(int, Condition4);
  NAMES(std::vector<DropItem>, DropList, "prize,count;");
};
class MobaPrizeCfgLoader : public LoaderOf<MobaPrizeCfg, "moba_prize_cfg"> {
 public:
  std::vector<DropItem> GetDropList(int rank, int step) const;  // the first row for both; nothing without one

 private:
  void ReadRow(MobaPrizeCfg& row) override;
  std::map<std::pair<int, int>, std::vector<DropItem>> prizes_;
};

struct MobaTaskCfg {
  FIELD(int, ID);
  FIELD(int, Type);  // what is asked
  FIELD(int, Difficulty);
  FIELD(int, Arg);   // how often
  FIELD(int, HonorPoints);  // what it is worth
};
class MobaTaskCfgLoader : public LoaderOf<MobaTaskCfg, "moba_task_cfg"> {
 public:
  Row<MobaTaskCfg> GetValue(int id) const { return GetConfig(id); }
};
