#pragma once  // To know where a link leads: FindLink
#include "core/config/loader_of.h"

// Something that the game does for the player when he asks for it: leads him somewhere, opens a panel, and
// goes on with the next one.
struct HyperlinkEventCfg {
  FIELD(int, ID);
  FIELD(int, OpenCondition);  // a function that has to be open
  FIELD(int, NeedLevel);
  FIELD(int, FrontTask);
  FIELD(int, Type);          // what it does
  FIELD(std::string, Args);  // between ","; for a place x, y, z
  FIELD(int, NextID);
  FIELD(std::string, Photo);
  FIELD(std::string, PhotoIcon);
  FIELD(int, ButtonControlID);
  FIELD(std::string, PhotoDescribe);   // language keys
  FIELD(std::string, AvenueDescribe);
};
class HyperlinkEventCfgLoader : public LoaderOf<HyperlinkEventCfg, "hyperlinkevent_cfg"> {
 public:
  Row<HyperlinkEventCfg> GetValue(int id) const { return GetConfig(id); }
};
inline Row<HyperlinkEventCfg> FindLink(int id) { return ConfigManager::Get<HyperlinkEventCfgLoader>()->GetValue(id); }
