#pragma once  // To know which activities are open, the player's progress, and what can be claimed: NewActivityManage
#include <map>

#include "net/server_talk.h"
#include "net/server_time_manager.h"
#include "net/subscriptions.h"
#include "tables/activity_templates.h"

struct ActivityClaimed;
struct ActivityParts;
struct NewActivityFiles;

enum class NewActivityStatus { Init = -1, Suc, Completed };  // not reached yet, can be claimed, claimed
enum class ActivityUpdateType { Add, Delete, Update, Gift_Suc };

// The player's progress in one part of an activity: a row of ActivityParts.
struct INewActvity : Object {
  int ActivityID = 0;
  int MainType = 0;  // the template
  int SubType = 0;
  int ActivityKey = 0;  // the row in the activity's document
  std::string ActivityData;
  int Cur_step = 0, Total_step = 0;
  NewActivityStatus Status = NewActivityStatus::Init;

  struct ActivityOpenInfo {
    DateTime startTime, endTime;
    DateTime GetAwardTime;  // the last time to claim rewards
    int OpenType = 0, status = 0;
  };
  static std::optional<ActivityOpenInfo> GetOpenInfo(int activity);
};

// The open activities and the rewards that the player can claim, from the player's records.
//
//   for (auto& part : *NewActivityManage::GetSubActivityInfoS(1002)) Show(part->ActivityKey, part->Status);
//   if (NewActivityManage::IsNeedShowRedPoint(ActivityPos::Welfare, 1002)) ...
//   NewActivityManage::RegActivityUpdateCallBack(1002, {this, &SevenTaskUIPanel::OnActivity});
//
// Lists and their parts stay the same objects until the player leaves the scene, even if an activity closes and opens
// again. The event ActivityStatusChange tells that there may be something new or something to claim. The callbacks tell
// when an activity opens or closes.
class NewActivityManage : public ManagerTemplate<NewActivityManage> {
 public:
  using Activities = std::vector<Ref<INewActvity>>;
  // `part` is none for Add and Delete.
  using ActivityUpdateCallBack = Callback<void(ActivityUpdateType change, Ref<INewActvity> part, int activity)>;

  static bool IsActivityOpen(int activity);
  // If the activity isn't open, returns none and reads all records again.
  static Row<Activities> GetSubActivityInfoS(int activity);
  // Also reads the records again if the activity isn't open.
  static Ref<INewActvity> GetSubActivityInfo(int activity, int key);
  static void GetNewActivityGift(int activity, int key, const std::vector<ItemInfo>& picked = {});  // claims the reward

  // Returns the open activities of a place in the order of the menu, or only the first one; 0: none.
  static std::vector<Ref<INewActivityXmlLoader>> OpenAt(ActivityPos place);
  static int FirstAt(ActivityPos place);

  static void ReadAgain();  // to be called when the menu has changed

  // Callbacks are removed when the player leaves the scene.
  static void RegActivityUpdateCallBack(int activity, ActivityUpdateCallBack callback);
  static void UnRegActivityUpdateCallBack(int activity, const ActivityUpdateCallBack& callback);

  // ---- buttons and red points, by the place where activities are shown

  static bool ShowActPosBtn(ActivityPos place);  // true if any activity is open there
  static bool IsActivityRecharge(ActivityPos place);  // the same for buttons of daily recharges
  static int GetShowButtonItem();  // the amount of the next daily recharge; 0: none
  // True if something can be claimed there; 0: any activity or part.
  static bool IsNeedShowRedPoint(ActivityPos place, int activity = 0, int key = 0);
  static bool IsNewActivity(int activity);  // true until the player has looked at it
  static bool HaveNewActivity(ActivityPos place);
  // For template 7: the server has been open long enough for this row.
  static bool CanOpenCurDay(int activity, int key);
  static bool CheckActivityBtnCtl(int activity);  // true if the activity's function is open

  DateTime openServerTime;  // when the server opened
  int serverOpenDay = 0;  // the server's current day, starting at 1
  int RegistrationRewardType = 0;  // how often the player has completed the sign-in calendar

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
  const Activities& Of(int activity) const;  // empty if the activity isn't open

  Ref<NetObject> player_;
  std::map<int, Activities> activities_;  // by activity ID; lists are never removed
  // The contents of each list before it was last cleared, because panels may still show them.
  std::map<int, Activities> before_;
  std::map<int, CallbackList<ActivityUpdateType, Ref<INewActvity>, int>> callbacks_;
  Subscriptions changes_;  // ends with the scene
};
