#pragma once  // To know the rules of the team battle: MoBaPublicLoader and the others
#include <map>

#include "core/config/loader_of.h"
#include "tables/drops.h"

struct MoBaKillTipCfg {  // players defeated at the same time
  FIELD(int, KillCount);
  NAMES(std::string, Tip, "text");
  NAMES(int, Sound, "sound");       // for the killer's side
  NAMES(int, EnemySound, "sound");  // for the other side
};
class MoBaKillTipCfgLoader : public LoaderOf<MoBaKillTipCfg, "moba_evenkill_tip_cfg", &MoBaKillTipCfg::KillCount> {
 public:
  Row<MoBaKillTipCfg> GetValue(int kills) const { return GetConfig(kills); }
};
struct MoBaTipCfg {  // players defeated one after the other, without dying
  FIELD(int, KillCount);
  NAMES(std::string, Tip, "text");
  NAMES(int, Sound, "sound");
  NAMES(int, EnemySound, "sound");
};
class MoBaTipCfgLoader : public LoaderOf<MoBaTipCfg, "moba_tip_cfg", &MoBaTipCfg::KillCount> {
 public:
  Row<MoBaTipCfg> GetValue(int kills) const;  // beyond the table: the row of the longest streak
};

struct MoBaMapCfg {  // a sign on the map
  FIELD(int, Type);
  NAMES(std::string, Pic, "any");
  FIELD(int, PicSize);  // the child of the cell that shows it, from 1; the first one also shows a face
};
class MoBaMapCfgLoader : public LoaderOf<MoBaMapCfg, "moba_map_cfg", &MoBaMapCfg::Type> {
 public:
  Row<MoBaMapCfg> GetMaPhoto(int kind) const { return GetConfig(kind); }
};

struct MoBaMerit {
  FIELD(int, Level);
  FIELD(int, NeedMerit);  // for the next level
};
class MoBaMeritLoader : public LoaderOf<MoBaMerit, "moba_merit_cfg", &MoBaMerit::Level> {
 public:
  int GetMeritValue(int level) const;  // below 0 if there is no further level
};

struct MoBaPublic {
  FIELD(std::string, Key);
  NAMES(std::string, Value, "any");
};
class MoBaPublicLoader : public LoaderOf<MoBaPublic, "moba_public_cfg", &MoBaPublic::Key> {
 public:
  std::string GetCfgValue(const std::string& key) const;  // "" if there is none
  // The bonus for a level of merit; `formula` is a key such as "PVPFomula1". 0.1 is 10 %.
  double Bonus(const std::string& formula, int merit) const;
};

struct MobaMonthPrizeCfg {
  FIELD(int, ID);  // the month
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

struct MobaPrizeCfg {  // the rewards of a battle won
  FIELD(int, ID);
  FIELD(int, Condition1);  // the rank
  FIELD(int, Condition2);  // the step of the rank
  FIELD(int, Condition3);
  FIELD(int, Condition4);
  NAMES(std::vector<DropItem>, DropList, "prize,count;");
};
class MobaPrizeCfgLoader : public LoaderOf<MobaPrizeCfg, "moba_prize_cfg"> {
 public:
  std::vector<DropItem> GetDropList(int rank, int step) const;  // the first row for both; empty if there is none

 private:
  void ReadRow(MobaPrizeCfg& row) override;
  std::map<std::pair<int, int>, std::vector<DropItem>> prizes_;
};

struct MobaTaskCfg {
  FIELD(int, ID);
  FIELD(int, Type);  // the goal
  FIELD(int, Difficulty);
  FIELD(int, Arg);   // the target value
  FIELD(int, HonorPoints);  // the reward
};
class MobaTaskCfgLoader : public LoaderOf<MobaTaskCfg, "moba_task_cfg"> {
 public:
  Row<MobaTaskCfg> GetValue(int id) const { return GetConfig(id); }
};
