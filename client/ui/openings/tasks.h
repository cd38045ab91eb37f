/*
 * Ties the panels for quests and talks to a quest, an NPC or both. Optional members can stay
 * unset, which is not the same as a task 0 or an empty text.
 */
#pragma once
#include "core/opening.h"

struct SeeTasks {
  std::string page, part;
  OPENS("TaskSelectPanel", page, part);
};

struct HearTask {
  int npc = 0;
  std::optional<int> task;
  bool countsDown = false;
  OPENS("TaskChatPanel", npc, task, countsDown);
};

struct ShowStoryTalk {
  int npc = 0;
  OPENS("TaskCameraPanel", npc);
};

struct HearNpc {
  int npc = 0;
  std::optional<std::string> words;
  OPENS("NPCTalkPanel", npc, words);
};

struct ChooseStory {
  int task = 0;
  std::vector<int> ways;  // the quests that the player can choose from
  OPENS("TaskChoosePanel", task, ways);
};

struct BeginChapter {
  int task = 0;
  OPENS("TaskSectionPanel", task);
};
