#pragma once
#include "tables/activities.h"
#include "ui/pictures/simage.h"

// For a button that opens the first open activity of a place. Shows that activity's icon, chosen when the button is
// created. Hides the button if no activity is open.
class ActivityPosRefreshIcon : public Component {
 public:
  FIELD(ActivityPos, m_pos, ActivityPos::BelongCarnival);
  int activityID = 0;  // the activity that the button opens

 protected:
  void OnCreate() override;
};
