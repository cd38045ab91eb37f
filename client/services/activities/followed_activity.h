#pragma once  // To follow changes in the activity that a panel shows: FollowedActivity
#include "services/activities/new_activity_manage.h"

// Follows one activity at a time, until Stop:
//
//   followed_.Begin(activity, {this, &TimeRawardUIPanel::OnActivity});  // when the panel gets its activity
//   void UnRegister() override { followed_.Stop(); }
class FollowedActivity {
 public:
  FollowedActivity() = default;
  FollowedActivity(const FollowedActivity&) = delete;
  void Begin(int activity, const NewActivityManage::ActivityUpdateCallBack& callback) {
    Stop();
    activity_ = activity;
    callback_ = callback;
    NewActivityManage::RegActivityUpdateCallBack(activity_, callback_);
  }
  void Stop() {
    if (activity_ != 0) NewActivityManage::UnRegActivityUpdateCallBack(std::exchange(activity_, 0), callback_);
  }

 private:
  int activity_ = 0;
  NewActivityManage::ActivityUpdateCallBack callback_;
};
