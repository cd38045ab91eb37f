/*
 * Leaves only the panels for dialogue and movement on the screen, or swaps the skills for the
 * flight controls, by acting on panels by name.
 */
#include "ui/panels/main_panels.h"

#include "core/panels.h"
#include "net/net_object_manager.h"
#include "ui/panels/out_of_sight.h"
#include "ui/panels/panel_manager.h"

namespace GameItemUtil {
void CloseAllUnusePanel(OutOfSight& others, const std::string& butAlso) {
  const OutOfSight::Panels used{
      "ModelTopPanel", "ModelGetPanel", "DualTouchPanel", "CityChatUIPanel", "CityRoleUIPanel"};
  OutOfSight::Panels spared = used;
  spared.insert(butAlso);
  others.HideAllBut(spared);
  // Sparing a panel doesn't bring it back if it was switched off before, so these are shown as
  // well.
  for (const std::string& panel : used) PanelManager::ShowPanel(panel);
}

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
  // SetFly(true) is called from level 30 on; at 29 the skills are hidden all the same.
  if (MainPlayer() && MainPlayer()->Get(prop::Level) > 29) CallPanel(fight, "SetFly", {true});
}
}  // namespace GameItemUtil
