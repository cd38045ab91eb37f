#pragma once  // To show what an activity is about on stages, the player in new clothes too: Showcase
#include <map>

#include "figures/show_models.h"
#include "tables/activity_templates.h"

// A member of the page. However often a row is shown, its clothes are put on once.
class Showcase {
 public:
  void Show(const Ref<RenderRotation>& view, const ShownModel& model, const std::string& panel,
      Vec3 turnOfOthers = Vec3(1, 0, 0));  // see ShowNpc

 private:
  // What each view shows: a list that is filled anew often shows the same again, and keeps its figure.
  std::map<const RenderRotation*, std::pair<UIMODEL_SHOWTYPE, std::string>> shown_;
  std::map<std::pair<bool, int>, Ref<NetObject>> wearing_;  // by what is worn; with true by the fighting style
};
