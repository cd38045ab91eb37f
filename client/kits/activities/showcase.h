#pragma once  // To show the rewards of an activity on stages, also new clothes on the player: Showcase
#include <map>

#include "figures/show_models.h"
#include "tables/activity_templates.h"

// A member of the page. Puts on clothes only once, however often a row is shown.
class Showcase {
 public:
  void Show(const Ref<RenderRotation>& view, const ShownModel& model, const std::string& panel,
      Vec3 turnOfOthers = Vec3(1, 0, 0));  // see ShowNpc

 private:
  // What each view shows. Refilling a list often shows the same again, which then keeps its model.
  std::map<const RenderRotation*, std::pair<UIMODEL_SHOWTYPE, std::string>> shown_;
  std::map<std::pair<bool, int>, Ref<NetObject>> wearing_;  // by what is worn; with true, by the fighting style
};
