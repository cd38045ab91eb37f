#pragma once
#include <map>
#include <set>

#include "platform/scene/node.h"
#include "tables/daily_activities.h"

// The events of the day. Add it to the node whose children are their buttons, each named after its event. A button is
// shown from the announcement to the end of its event. It counts down to the start, then to the end. A tap leads there.
class EventStrip : public Component {
 public:
  void GoTo(const Ref<Node>& button);

 private:
  void OnUpdate() override;
  void Check();
  std::string TimeOf(const ActiveTimeCfg& event, int id);  // "" if the event is neither announced nor running
  void ShowTime(const Ref<Node>& button, int id, const std::string& time);
  std::map<int, int> activeShowStatus_;
  std::set<int> told_;  // events whose start the player has been told
  double lastCheckTime_ = -1;
};
