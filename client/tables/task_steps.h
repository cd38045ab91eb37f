#pragma once
#include "core/config/loader_of.h"
#include "core/config/parse_util.h"

// What a task asks for in its present step, and what it pays. The tables of the four kinds of steps go by
// the task's id; the task itself is in tables/tasks.h.

struct TaskHuntCfg {
  FIELD(int, ID);
  SOURCE_FIELD(std::string, MonsterID);        // "config id,count"
  FIELD(std::vector<std::string>, monsterID);  // the two
  FIELD(int, SubmitScene);
  FIELD(int, ProcessHrefevent);                // the link that leads on; 0: none
  FIELD(int, IsProcessHrefevent);              // 1: it runs by itself when the step begins
  FIELD(int, ProcessTransmitHrefevent);        // the link of the flying shoes
  FIELD(std::string, LanguagePack);
  FIELD(std::string, Parameters);

  void Init();
};
using TaskHuntCfgLoader = LoaderOf<TaskHuntCfg, "task_hunt_cfg">;

struct TaskCollectCfg {
  FIELD(int, ID);
  SOURCE_FIELD(std::string, ItemID);  // "config id,count"
  FIELD(std::vector<std::string>, itemID);
  FIELD(int, needItem);
  FIELD(int, itemNum);
  FIELD(int, SubmitScene);
  FIELD(int, ProcessHrefevent);
  FIELD(int, IsProcessHrefevent);
  FIELD(int, ProcessTransmitHrefevent);

  void Init();
};
using TaskCollectCfgLoader = LoaderOf<TaskCollectCfg, "task_collect_cfg">;

struct TaskTalkCfg {  // somebody to talk to, or something to do at a place
  FIELD(int, ID);
  FIELD(int, TalkType);  // 1 talks to NPCID, 4 opens PanelName on arrival, 5 speaks over the player
  FIELD(int, NPCID);
  FIELD(int, NPCScene);
  FIELD(int, ProcessHrefevent);
  FIELD(int, IsProcessHrefevent);
  FIELD(int, ProcessTransmitHrefevent);
  FIELD(std::string, ProcessGiveItem);
  FIELD(std::string, ProcessBackItem);
  FIELD(int, SubmitScene);
  FIELD(std::string, Position);  // "x,y,z" or "x,y,z,facing" in that scene
  FIELD(std::string, PanelName);
  FIELD(std::string, PlayMovie);
  FIELD(RowPoint, pos);
  FIELD(float, orient);

  void Init();
};
using TaskTalkCfgLoader = LoaderOf<TaskTalkCfg, "task_talk_cfg">;

struct TaskDefineCfg {
  FIELD(int, ID);
  FIELD(int, DefineType);  // 19: a power to reach, which Argments says
  FIELD(std::string, Argments);
  FIELD(int, ProcessHrefevent);
  FIELD(int, IsProcessHrefevent);
  FIELD(int, ProcessTransmitHrefevent);
};
using TaskDefineCfgLoader = LoaderOf<TaskDefineCfg, "task_define_cfg">;

// ---- rewards

struct TaskRewardsPackCfg {
  struct ItemInfo {
    FIELD(int, prop);  // the kind of character that it is for; 0: for everybody
    FIELD(int, cfg);
    FIELD(int, count);
  };

  FIELD(int, ID);
  FIELD(int, Exp);           // a formula of "allocation_exp_cfg"; 0: none
  FIELD(float, SkillPoint);
  FIELD(int, CanExpDouble);  // 1: may be doubled
  SOURCE_FIELD(std::string, Capital);  // "currency,amount"
  FIELD(bool, hasItem);                // whether it pays money
  FIELD(int, itemCount);
  FIELD(int64_t, itemLongCount);
  SOURCE_FIELD(std::string, Item);     // "0_1001_5;1_1002_1": for whom, what, how many
  FIELD(std::vector<std::string>, itemInfo);
  FIELD(std::vector<ItemInfo>, itemCfg);

  void Init();
};
using TaskRewardsPackCfgLoader = LoaderOf<TaskRewardsPackCfg, "task_rewardspack_cfg">;

struct AllocationExpCfg {  // experience by the player's level; many features point here
  FIELD(int, ID);
  FIELD(int, LevelSection);  // up to this level
  FIELD(std::string, Formula);  // with the player's properties
};
class AllocationExpCfgLoader : public GroupsOf<AllocationExpCfg, "allocation_exp_cfg"> {
 public:
  std::string GetFormula(int id, int level) const;  // above the last section its own; "0" for an unknown id
};

// ---- how often, and what is told

struct TaskHighDefinePackCfg {
  FIELD(int, ID);
  FIELD(int, DefineType);
  FIELD(int, CirculatoryType);
  FIELD(int, MaxEveryDayNum);
  FIELD(int, CirculatoryInterval);
  FIELD(int, MaxAllNum);
};
using TaskHighDefinePackCfgLoader = LoaderOf<TaskHighDefinePackCfg, "task_highdefinepack_cfg">;

struct TaskDescriptionCfg {
  FIELD(int, ID);
  FIELD(std::string, AcceptDes);
  FIELD(int, HideTalk);
  FIELD(std::string, ProcessDes);
  FIELD(std::string, SubmitDes);
};
using TaskDescriptionCfgLoader = LoaderOf<TaskDescriptionCfg, "task_description_cfg">;

struct Dialog {
  FIELD(int, ID);
  FIELD(int, NpcID);
  FIELD(std::string, TalkText);
};
using DialogLoader = GroupsOf<Dialog, "event_talk_cfg">;
