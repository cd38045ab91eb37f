#include "ui/panels/main_panels.h"

#include "core/panels.h"
#include "net/net_object_manager.h"

namespace GameItemUtil {
void FlyPanelState(bool show) {
  constexpr const char *icons = "CityFunctionIconUIPanel", *fight = "DualTouchPanel";
  if (!GetPanel(icons) || !GetPanel(fight)) return;
  CallPanel(icons, "SetRightHideTrans", {!show});
  if (!show) {
    CallPanel(fight, "SetFly", {false});
    CallPanel(fight, "ShowSkillUI");
    return;
  }
  CallPanel(icons, "CloseDownInfo");
  CallPanel(fight, "HideSkillUI");
  CallPanel(fight, "SetFaction", {false});
  if (MainPlayer() && MainPlayer()->Get(prop::Level) > 29) CallPanel(fight, "SetFly", {true});
}
}  // namespace GameItemUtil
