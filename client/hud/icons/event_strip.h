#pragma once
#include <map>
#include <set>

#include "platform/scene/node.h"
#include "tables/daily_activities.h"

// The events of the day, on the node whose children are their buttons, each named by its event: one is there from
// the moment when it is announced until it ends, and counts down to its start, then to its end. A tap leads there.
class EventStrip : public Component {
 public:
  void GoTo(const Ref<Node>& button);

 private:
  void OnUpdate() override;
  void Check();
  std::string TimeOf(const ActiveTimeCfg& event, int id);  // "": it is neither announced nor does it run
  void ShowTime(const Ref<Node>& button, int id, const std::string& time);
  std::map<int, int> m_activeShowStatus;
  std::set<int> told_;  // that they are on
  double lastCheckTime = -1;
};
