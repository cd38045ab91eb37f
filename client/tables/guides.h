#pragma once  // To explain a button to new players: GuideMainCfg
#include "core/config/loader_of.h"

// The parts of the tutorial. Add a row in content/tables/guides, and a behaviour tree with the same ID in smart.xml.
// The tree says what the part shows, and when.
struct GuideMainCfg {
  FIELD(int, ID);
  NAMES(int, NextID, "guide_main_cfg");  // the part that the server starts when this one is done
  NAMES(int, CompleteTaskSkip, "task");  // the part is skipped once this quest is done
  NAMES(int, SkipID, "guide_main_cfg");
  // 1: stops auto-fight until the player holds the widget for three seconds
  FIELD(int, PauseKill);
};
class GuideMainCfgLoader : public LoaderOf<GuideMainCfg, "guide_main_cfg"> {
 public:
  Row<GuideMainCfg> GetCfg(int id) const { return GetConfig(id); }
};

struct ConditionCfg {
  NAMES(int, ID, "guide_main_cfg");
  // A click on this widget ends the part; the path begins with the panel.
  NAMES(std::string, ClickWidgetName, "screen/any");
};
class GuideFinishCoditionLoader : public LoaderOf<ConditionCfg, "guide_finish_condition"> {
 public:
  Row<ConditionCfg> GetConditionCfgByKey(int id) const { return GetConfig(id); }
};
