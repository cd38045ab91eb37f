#pragma once
#include "tables/activities.h"
#include "ui/pictures/simage.h"

// On a button of the screen that leads to whatever activity is open at a place: its icon, chosen once when the
// button is made. Without an open activity there is no button.
class ActivityPosRefreshIcon : public Component {
 public:
  FIELD(ActivityPos, m_pos, ActivityPos::BelongCarnival);
  int activityID = 0;  // that it leads to

 protected:
  void OnCreate() override;
};
