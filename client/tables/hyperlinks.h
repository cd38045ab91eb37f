#pragma once  // To know where a link leads: FindLink
#include "core/config/loader_of.h"

// Something that the game does for the player when he asks for it: leads him somewhere, opens a panel, and
// goes on with the next one.
struct HyperlinkEventCfg {
  FIELD(int, ID);
  NAMES(int, OpenCondition, "function");  // a function that has to be open
  NAMES(int, NeedLevel, "level");
  NAMES(int, FrontTask, "task");
  FIELD(int, Type);                       // what it does
  // between ","; for a place x, y, z
  NAMES(std::string, Args, "Type=2,14: npc,any | Type=3: screen,any | Type=6: scene | Type=7: event | Type=19: sound");
  NAMES(int, NextID, "link");
  NAMES(std::string, Photo, "picture");
  NAMES(std::string, PhotoIcon, "picture");
  NAMES(int, ButtonControlID, "function");
  NAMES(std::string, PhotoDescribe, "text");  // language keys
  NAMES(std::string, AvenueDescribe, "text");
};
class HyperlinkEventCfgLoader : public LoaderOf<HyperlinkEventCfg, "hyperlinkevent_cfg"> {
 public:
  Row<HyperlinkEventCfg> GetValue(int id) const { return GetConfig(id); }
};
inline Row<HyperlinkEventCfg> FindLink(int id) { return ConfigManager::Get<HyperlinkEventCfgLoader>()->GetValue(id); }
