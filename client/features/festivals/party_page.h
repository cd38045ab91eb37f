#pragma once  // To build a part of the elves' festival: PartyPage
#include "net/network_manager.h"
#include "records/festival_party.h"
#include "services/activities/new_activity_manage.h"
#include "tables/activity_shows.h"
#include "tables/festival_party.h"
#include "ui/panel.h"

// A page of ElvesFestivalPanel, which opens it with the festival's number. Each is a row of that activity, by its name.
class PartyPage : public UIBase {
 protected:
  explicit PartyPage(const char* name) : name_(name) {}
  virtual void ShowPart() = 0;  // at the opening, and whenever the server changes anything about activities

  int WorldLevel() const { return WorldLevelOf(MainPlayer()->Get(prop::WorldAverageLevel)); }
  int Sex() const { return MainPlayer()->Get(prop::Sex); }
  const Ref<INewActvity>& Own() const { return part_; }  // none: there is no festival
  void Ask() const { Send(TakeAtParty{.activity = festival_, .part = key_}); }
  void Ask(int reward) const {  // for one of several
    Send(TakeAtParty{.activity = festival_, .part = key_, .reward = reward});
  }

  void OnStart() override {
    if (Data().Count() > 0) std::tie(festival_) = Given<int>();
    Find();
    ShowPart();
  }
  void Register() override {
    Listen(GameEventTypes::ActivityStatusChange, {this, &PartyPage::ShowAgain});
    // the festival's steps change even while its status stays
    NewActivityManage::RegActivityUpdateCallBack(festival_, {this, &PartyPage::OnActivity});
  }
  void UnRegister() override {
    NewActivityManage::UnRegActivityUpdateCallBack(festival_, {this, &PartyPage::OnActivity});
  }

 private:
  void OnActivity(ActivityUpdateType, Ref<INewActvity>, int) {
    if (node->IsActive()) ShowAgain();
  }
  void ShowAgain() {
    Find();
    ShowPart();
  }
  void Find() {
    auto table = festival_ > 0
        ? ConfigManager::Get<PloyMenuLoader>()->GetActivityXMLLoader(festival_).As<activity_template_59Loader>()
        : nullptr;
    key_ = table ? table->GetIDByName(name_) : 0;
    part_ = key_ > 0 && NewActivityManage::IsActivityOpen(festival_)
        ? NewActivityManage::GetSubActivityInfo(festival_, key_)
        : nullptr;
  }
  const char* name_;
  int festival_ = 0, key_ = 0;
  Ref<INewActvity> part_;
};
