#pragma once  // To build a page of the elves' festival: PartyPage
#include "net/network_manager.h"
#include "records/festival_party.h"
#include "services/activities/new_activity_manage.h"
#include "tables/activity_shows.h"
#include "tables/festival_party.h"
#include "ui/items/reward_slot.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"

// A page of ElvesFestivalPanel, which opens it with the festival's ID. Each page belongs to the row of that activity
// that has its name.
class PartyPage : public UIBase {
 protected:
  explicit PartyPage(const char* name) : xmlname_(name) {}

  static int WorldLevel() { return WorldLevelOf(MainPlayer()->Get(prop::WorldAverageLevel)); }
  static int Sex() { return MainPlayer()->Get(prop::Sex); }
  void Take(std::optional<int32_t> reward = {}) const {  // `reward` selects one of several rewards
    Send(TakeAtParty{.activity = actID_, .part = actKey_, .reward = reward});
  }

  void OnStart() override {
    if (Data().Count() > 0) {
      std::tie(actID_) = Given<int>();
      auto parts = FindActivity<activity_template_59Loader>(actID_);
      actKey_ = parts ? parts->GetIDByName(xmlname_) : 0;
    }
    if (Ref<INewActvity> own = NewActivityManage::GetSubActivityInfo(actID_, actKey_)) act_ = own;
  }

  int actID_ = 0, actKey_ = 0;
  Ref<INewActvity> act_;

 private:
  const char* const xmlname_;
};

// A page that updates when the server changes its part of the activity.
class FollowedPartyPage : public PartyPage {
 protected:
  using PartyPage::PartyPage;
  virtual void FestivalUpdateCallBack() = 0;

  void Register() override { NewActivityManage::RegActivityUpdateCallBack(followedID_ = actID_, Callback()); }
  void UnRegister() override { NewActivityManage::UnRegActivityUpdateCallBack(followedID_, Callback()); }

 private:
  NewActivityManage::ActivityUpdateCallBack Callback() { return {this, &FollowedPartyPage::OnActivity}; }
  void OnActivity(ActivityUpdateType change, Ref<INewActvity> part, int) {
    if (change != ActivityUpdateType::Update || part->ActivityKey != actKey_) return;
    act_ = part;
    FestivalUpdateCallBack();
  }
  int followedID_ = 0;
};
