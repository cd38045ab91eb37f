#pragma once  // To know where a link leads: FindLink
#include "core/config/loader_of.h"

// Something that the client does for the player on request: it walks to a place or opens a panel, for example, and
// continues with NextID.
struct HyperlinkEventCfg {
  FIELD(int, ID);
  NAMES(int, OpenCondition, "function");  // the function that must be open
  NAMES(int, NeedLevel, "level");
  NAMES(int, FrontTask, "task");
  FIELD(int, Type);                       // what the link does
  // separated by ","; a place is x, y, z
  NAMES(std::string, Args, "Type=2,14: npc,any | Type=3: screen,any | Type=6: scene | Type=7: event | Type=19: sound");
  NAMES(int, NextID, "link");
  NAMES(std::string, Photo, "picture");
  NAMES(std::string, PhotoIcon, "picture");
  NAMES(int, ButtonControlID, "function");
  NAMES(std::string, PhotoDescribe, "text");  // a key
  NAMES(std::string, AvenueDescribe, "text");
};
class HyperlinkEventCfgLoader : public LoaderOf<HyperlinkEventCfg, "hyperlinkevent_cfg"> {
 public:
  Row<HyperlinkEventCfg> GetValue(int id) const { return GetConfig(id); }
};
inline Row<HyperlinkEventCfg> FindLink(int id) { return ConfigManager::Get<HyperlinkEventCfgLoader>()->GetValue(id); }
