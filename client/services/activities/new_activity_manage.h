#pragma once  // To know whether an activity is open, until when, how far the player is with it, and whether there is something to claim: NewActivityManage
#include <map>

#include "net/server_talk.h"
#include "net/server_time_manager.h"
#include "net/subscriptions.h"
#include "tables/activity_templates.h"

struct ActivityClaimed;
struct ActivityParts;
struct NewActivityFiles;

enum class NewActivityStatus { Init = -1, Suc, Completed };  // not reached yet, to be claimed, claimed
enum class ActivityUpdateType { Add, Delete, Update, Gift_Suc };

// How far the player is with one part of an activity: a row of his ActivityParts.
struct INewActvity : Object {
  int ActivityID = 0;
  int MainType = 0;  // the template
  int SubType = 0;
  int ActivityKey = 0;  // the row of the activity's document
  std::string ActivityData;
  int Cur_step = 0, Total_step = 0;
  NewActivityStatus Status = NewActivityStatus::Init;

  struct ActivityOpenInfo {
    DateTime startTime, endTime;
    DateTime GetAwardTime;  // rewards may be claimed until then
    int OpenType = 0, status = 0;
  };
  static std::optional<ActivityOpenInfo> GetOpenInfo(int activity);
};

// The activities that are open for the player, and what there is to claim. The server tells it in his records.
//
//   for (auto& part : *NewActivityManage::GetSubActivityInfoS(1002)) Show(part->ActivityKey, part->Status);
//   if (NewActivityManage::IsNeedShowRedPoint(ActivityPos::Welfare, 1002)) ...
//   NewActivityManage::RegActivityUpdateCallBack(1002, {this, &SevenTaskUIPanel::OnActivity});
//
// An activity keeps its list, and each part of it its object, until the player leaves the scene, also when it closes and
// opens again. ActivityStatusChange is raised when there may be something else to claim, or something new; that one
// opens or closes, the callbacks tell.
class NewActivityManage : public ManagerTemplate<NewActivityManage> {
 public:
  using Activities = std::vector<Ref<INewActvity>>;
  // Add and Delete come without an object.
  using ActivityUpdateCallBack = Callback<void(ActivityUpdateType change, Ref<INewActvity> part, int activity)>;

  static bool IsActivityOpen(int activity);
  // none, and all is read again, when it isn't open
  static Row<Activities> GetSubActivityInfoS(int activity);
  static Ref<INewActvity> GetSubActivityInfo(int activity, int key);  // the same
  static void GetNewActivityGift(int activity, int key, const std::vector<ItemInfo>& picked = {});  // claims it

  // Those that are open at a place, in the order of the menu; the first one, 0 for none.
  static std::vector<Ref<INewActivityXmlLoader>> OpenAt(ActivityPos place);
  static int FirstAt(ActivityPos place);

  static void ReadAgain();  // the menu has changed

  // Until the player leaves the scene.
  static void RegActivityUpdateCallBack(int activity, ActivityUpdateCallBack callback);
  static void UnRegActivityUpdateCallBack(int activity, const ActivityUpdateCallBack& callback);

  // ---- buttons and red points, by the place where activities are shown

  static bool ShowActPosBtn(ActivityPos place);  // whether any is open there
  static bool IsActivityRecharge(ActivityPos place);  // the same for the buttons of daily recharges
  static int GetShowButtonItem();  // what the next daily recharge asks for; 0: nothing
  static bool IsNeedShowRedPoint(ActivityPos place, int activity = 0, int key = 0);  // something to claim there; 0: any
  static bool IsNewActivity(int activity);  // the player has not looked at it yet
  static bool HaveNewActivity(ActivityPos place);
  static bool CanOpenCurDay(int activity, int key);  // the server is old enough for that row of a template 7
  static bool CheckActivityBtnCtl(int activity);  // its function is open

  DateTime openServerTime;  // when the server opened,
  int serverOpenDay = 0;  // and the day that it has now, from 1 on
  int RegistrationRewardType = 0;  // how often the player has signed in to the end of the calendar

 private:
  using Changes = NetObjectRecordChangeTypes;
  void InitManager() override;
  void OnEnterScene(GameEventTypes, QuickVarList& args);
  void OnExitScene(GameEventTypes, QuickVarList&);
  void OnServerOpenTime(const OpeningDay& opened);
  void OnGift(const ActivityClaimed& claimed);
  void OnVersion(const NewActivityFiles& files);
  void OnRecord(Ref<NetObject>, const std::string&, Changes change, int row, int column, const Variant&);
  void OnOpened(Ref<NetObject>, const std::string&, Changes change, int row, int, const Variant& before);

  void LoadAllActivityData();
  void Empty(int activity);
  void AddNewActivity(const ActivityParts& row);
  void OnAddNewActivity(int activity);
  void OnDeleteNewActivity(int activity);
  void Notify(ActivityUpdateType change, int activity, const Ref<INewActvity>& part = nullptr);
  static void Tell() { GameEventManager::RaiseEvent(GameEventTypes::ActivityStatusChange); }
  const Activities& Of(int activity) const;  // empty when it isn't open

  Ref<NetObject> player_;
  std::map<int, Activities> activities_;  // by their ids; a list that has been made stays
  std::map<int, Activities> before_;  // what was in them until they were last emptied: panels may still show it
  std::map<int, CallbackList<ActivityUpdateType, Ref<INewActvity>, int>> callbacks_;
  Subscriptions changes_;  // of the scene
};
