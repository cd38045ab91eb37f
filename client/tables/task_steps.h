#pragma once
#include "core/config/loader_of.h"
#include "core/config/parse_util.h"

// The goals and rewards of quests. The four kinds of goals have tables of their own, by the quest's ID. The quest
// itself is in tables/tasks.h.

struct TaskHuntCfg {
  NAMES(int, ID, "task");
  SOURCE_NAMES(std::string, MonsterID, "npc,count");  // "config id,count"
  FIELD(std::vector<std::string>, monsterID);         // MonsterID as a list
  NAMES(int, SubmitScene, "scene");
  NAMES(int, ProcessHrefevent, "link");               // the link that leads the player there; 0: none
  FIELD(int, IsProcessHrefevent);                     // 1: the link runs automatically when the step begins
  NAMES(int, ProcessTransmitHrefevent, "link");       // the link of the flying shoes
  FIELD(std::string, LanguagePack);
  FIELD(std::string, Parameters);

  void Init();
};
using TaskHuntCfgLoader = LoaderOf<TaskHuntCfg, "task_hunt_cfg">;

struct TaskCollectCfg {
  NAMES(int, ID, "task");
  SOURCE_NAMES(std::string, ItemID, "thing,count");  // "config id,count"
  FIELD(std::vector<std::string>, itemID);
  FIELD(int, needItem);
  FIELD(int, itemNum);
  NAMES(int, SubmitScene, "scene");
  NAMES(int, ProcessHrefevent, "link");
  FIELD(int, IsProcessHrefevent);
  NAMES(int, ProcessTransmitHrefevent, "link");

  void Init();
};
using TaskCollectCfgLoader = LoaderOf<TaskCollectCfg, "task_collect_cfg">;

struct TaskTalkCfg {  // a person to talk to, or something to do at a place
  NAMES(int, ID, "task");
  FIELD(int, TalkType);  // 1 talks to NPCID, 4 opens PanelName on arrival, 5 shows a text above the player
  NAMES(int, NPCID, "npc");
  NAMES(int, NPCScene, "scene");
  NAMES(int, ProcessHrefevent, "link");
  FIELD(int, IsProcessHrefevent);
  NAMES(int, ProcessTransmitHrefevent, "link");
  NAMES(std::string, ProcessGiveItem, "thing,count");
  NAMES(std::string, ProcessBackItem, "thing,count");
  NAMES(int, SubmitScene, "scene");
  FIELD(std::string, Position);              // "x,y,z" or "x,y,z,facing" in SubmitScene
  NAMES(std::string, PanelName, "screen");
  FIELD(std::string, PlayMovie);
  FIELD(RowPoint, pos);
  FIELD(float, orient);

  void Init();
};
using TaskTalkCfgLoader = LoaderOf<TaskTalkCfg, "task_talk_cfg">;

struct TaskDefineCfg {
  NAMES(int, ID, "task");
  FIELD(int, DefineType);  // 19: Argments is the power to reach
  FIELD(std::string, Argments);
  NAMES(int, ProcessHrefevent, "link");
  FIELD(int, IsProcessHrefevent);
  NAMES(int, ProcessTransmitHrefevent, "link");
};
using TaskDefineCfgLoader = LoaderOf<TaskDefineCfg, "task_define_cfg">;

// ---- rewards

struct TaskRewardsPackCfg {
  struct ItemInfo {
    FIELD(int, prop);  // the only kind of character that gets it; 0: all
    FIELD(int, cfg);
    FIELD(int, count);
  };

  NAMES(int, ID, "task");
  NAMES(int, Exp, "allocation_exp_cfg");                 // a formula of "allocation_exp_cfg"; 0: none
  FIELD(float, SkillPoint);
  FIELD(int, CanExpDouble);                              // 1: the experience can be doubled
  SOURCE_NAMES(std::string, Capital, "currency,count");  // "currency,amount"
  FIELD(bool, hasItem);                                  // true if there is money
  FIELD(int, itemCount);
  FIELD(int64_t, itemLongCount);
  SOURCE_NAMES(std::string, Item, "role_prize_count;");  // kind of character, item and count: "0_1001_5;1_1002_1"
  FIELD(std::vector<std::string>, itemInfo);
  FIELD(std::vector<ItemInfo>, itemCfg);

  void Init();
};
using TaskRewardsPackCfgLoader = LoaderOf<TaskRewardsPackCfg, "task_rewardspack_cfg">;

struct AllocationExpCfg {  // experience by the player's level; many features use it
  FIELD(int, ID);
  FIELD(int, LevelSection);  // the last level that the row is for
  FIELD(std::string, Formula);  // may contain properties of the player
};
class AllocationExpCfgLoader : public GroupsOf<AllocationExpCfg, "allocation_exp_cfg"> {
 public:
  std::string GetFormula(int id, int level) const;  // above the last row: the last row's; "0" for an unknown ID
};

// ---- limits and texts

struct TaskHighDefinePackCfg {
  NAMES(int, ID, "task");
  FIELD(int, DefineType);
  FIELD(int, CirculatoryType);
  FIELD(int, MaxEveryDayNum);
  FIELD(int, CirculatoryInterval);
  FIELD(int, MaxAllNum);
};
using TaskHighDefinePackCfgLoader = LoaderOf<TaskHighDefinePackCfg, "task_highdefinepack_cfg">;

struct TaskDescriptionCfg {
  NAMES(int, ID, "task");
  NAMES(std::string, AcceptDes, "text");
  FIELD(int, HideTalk);
  NAMES(std::string, ProcessDes, "text");
  NAMES(std::string, SubmitDes, "text");
};
using TaskDescriptionCfgLoader = LoaderOf<TaskDescriptionCfg, "task_description_cfg">;

struct Dialog {
  FIELD(int, ID);
  NAMES(int, NpcID, "npc");
  NAMES(std::string, TalkText, "text");
};
using DialogLoader = GroupsOf<Dialog, "event_talk_cfg">;
