#pragma once  // To explain a button to a newcomer: a part of the tutorial, a row each in the tables of content/tables/guides, and a tree in smart.xml, where others stand
#include "core/config/loader_of.h"

// The tutorials by their ids. What each shows, and when, stands in the behaviour tree of the same id.
struct GuideMainCfg {
  FIELD(int, ID);
  NAMES(int, NextID, "guide_main_cfg");  // the server begins it when this one is done
  NAMES(int, CompleteTaskSkip, "task");  // a task that makes it needless
  NAMES(int, SkipID, "guide_main_cfg");
  // 1: the player no longer fights by himself, until he presses the widget for three seconds
  FIELD(int, PauseKill);
};
class GuideMainCfgLoader : public LoaderOf<GuideMainCfg, "guide_main_cfg"> {
 public:
  Row<GuideMainCfg> GetCfg(int id) const { return GetConfig(id); }
};

struct ConditionCfg {
  NAMES(int, ID, "guide_main_cfg");
  NAMES(std::string, ClickWidgetName, "screen/any");  // a click on it ends the guide: its path, from the panel on
};
class GuideFinishCoditionLoader : public LoaderOf<ConditionCfg, "guide_finish_condition"> {
 public:
  Row<ConditionCfg> GetConditionCfgByKey(int id) const { return GetConfig(id); }
};
