/*
 * Mirrors the player's activity records as one list of shared parts for each activity, and tells
 * panels about changes. Entering a scene loads the records and subscribes to them. A changed value
 * is copied into its part before the event and the callbacks go out, so listeners read the new
 * state. An activity counts as open while its list has parts. Leaving the scene ends the
 * subscriptions and clears the lists, the kept parts and the callbacks.
 */
#include "services/activities/new_activity_manage.h"

#include "core/panels.h"
#include "properties/activities.h"
#include "records/activities.h"
#include "services/activities/new_activity_version_manage.h"

REGISTER(NewActivityManage);

static Ref<INewActvity> Find(const NewActivityManage::Activities& parts, int key) {
  auto found = std::ranges::find(parts, key, [](auto& part) { return part->ActivityKey; });
  return found == parts.end() ? nullptr : *found;
}

std::optional<INewActvity::ActivityOpenInfo> INewActvity::GetOpenInfo(int activity) {
  const auto times = ActivityTimes::Find(MainPlayer(), activity);
  if (!times) return {};
  const auto date = ServerTimeManager::ConvertDoubleToDateTime;
  return ActivityOpenInfo{
      date(times->start), date(times->end), date(times->pickUpUntil), times->openType, times->status};
}

// ---- entering and leaving a scene

void NewActivityManage::InitManager() {
  GameEventManager::RegisterEvent(GameEventTypes::EnterScene, {this, &NewActivityManage::OnEnterScene});
  GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, &NewActivityManage::OnExitScene});
}

void NewActivityManage::OnEnterScene(GameEventTypes, QuickVarList& args) {
  if (const auto [scene] = ArgumentsAs<int>(args); scene == 0) return;  // the login
  // Entering twice without leaving would otherwise handle each change twice.
  changes_.EndAll();
  changes_.Listen<ActivityClaimed>({this, &NewActivityManage::OnGift});
  changes_.Listen<OpeningDay>({this, &NewActivityManage::OnServerOpenTime});
  // Must come before the subscriptions to records below, because it sets player_.
  LoadAllActivityData();
  changes_.Listen<ActivityParts>(player_, {this, &NewActivityManage::OnRecord});
  changes_.Listen<NewActivities>(player_, {this, [] { Tell(); }});
  changes_.Listen<OpenActivities>(player_, {this, &NewActivityManage::OnOpened});
  // OpeningDay already has its listener here, so an answer can't arrive too early.
  ServerTimeManager::RequestServerOpenTime();
  changes_.Listen<NewActivityFiles>({this, &NewActivityManage::OnVersion});
  NewActivityVersionManage::Announce(NetObjectManager::Scene()->Get(prop::ActivityUpdateVersion));
  Tell();
}

void NewActivityManage::OnExitScene(GameEventTypes, QuickVarList&) {
  changes_.EndAll();
  // Clears the lists but keeps them in the map, so that a panel's pointer to one still leads to a
  // list, now empty.
  for (auto& [id, parts] : activities_) parts.clear();
  before_.clear();
  callbacks_.clear();
}

void NewActivityManage::OnServerOpenTime(const OpeningDay& opened) {
  openServerTime = ServerTimeManager::ConvertDoubleToDateTime(opened.date);
  serverOpenDay = opened.days;
}

void NewActivityManage::OnVersion(const NewActivityFiles& files) { NewActivityVersionManage::Announce(files.version); }

// ---- reading the records

void NewActivityManage::LoadAllActivityData() {
  player_ = MainPlayer();
  if (!player_) return;
  RegistrationRewardType = player_->Get(prop::SignInLoopCount);
  // Without rows, the lists stay as they are instead of being emptied.
  if (ActivityParts::Of(player_).Count() == 0) return;
  // Moves the parts to before_, where AddNewActivity finds them again by key. A panel that holds a
  // part therefore sees it updated after the reload. Parts without a row stay out of the lists.
  for (auto& [id, parts] : activities_) Empty(id);
  for (const ActivityParts& row : ActivityParts::Of(player_)) AddNewActivity(row);
}

void NewActivityManage::Empty(int activity) {
  Activities& parts = activities_[activity];
  // An empty list is skipped, because it would replace the parts kept earlier. If an activity
  // closes and a reload follows, they are still there when it opens again.
  if (!parts.empty()) before_[activity] = std::exchange(parts, {});
}

// Adds or updates. The part is taken from the current list, else from the kept parts, and is
// created only if neither has the key. Reading the same row twice therefore adds no duplicate.
void NewActivityManage::AddNewActivity(const ActivityParts& row) {
  Activities& parts = activities_[row.activity];
  Ref<INewActvity> part = Find(parts, row.key);
  if (!part) {
    part = Find(before_[row.activity], row.key);
    if (!part) part = New<INewActvity>();
    parts.push_back(part);
  }
  part->ActivityID = row.activity;
  part->MainType = row.type;
  part->SubType = row.subType;
  part->ActivityKey = row.key;
  part->ActivityData = row.data;
  part->Cur_step = row.progress;
  part->Total_step = row.target;
  part->Status = NewActivityStatus(row.status);
}

void NewActivityManage::OnOpened(
    Ref<NetObject> player, const std::string&, Changes change, int row, int, const Variant& before) {
  if (change == Changes::AddRow) OnAddNewActivity(OpenActivities::Of(player)[row].activity);
  // The activity of a removed row comes from the value sent with the change, not from the record.
  if (change == Changes::RemoveRow) OnDeleteNewActivity(OpenActivities::Removed(before).activity);
}
void NewActivityManage::OnAddNewActivity(int activity) {
  // Brings in the rows that OnRecord left waiting. Those already in the list are just updated.
  for (const ActivityParts& row : ActivityParts::Of(player_))
    if (row.activity == activity) AddNewActivity(row);
  Notify(ActivityUpdateType::Add, activity);
}
void NewActivityManage::OnDeleteNewActivity(int activity) {
  if (!IsActivityOpen(activity)) return;
  // Emptied before the callbacks run, so that they find the activity closed.
  Empty(activity);
  Notify(ActivityUpdateType::Delete, activity);
}

// New rows aren't added yet. They wait for their activity's row of OpenActivities.
void NewActivityManage::OnRecord(
    Ref<NetObject> player, const std::string&, Changes change, int row, int column, const Variant&) {
  // The event is enough for red points, because IsNeedShowRedPoint reads the records and not these
  // lists.
  if (change == Changes::AddRow) return Tell();
  if (change != Changes::SetValue) return;
  const ActivityParts its = ActivityParts::Of(player)[row];
  const int activity = its.activity;
  // Updates the part first, because callbacks read it.
  const bool isStatus = column == ActivityParts::Column(&ActivityParts::status);
  Ref<INewActvity> part = Find(Of(activity), its.key);
  // Only for a part already in the list, because AddNewActivity would otherwise add a waiting row
  // and so open its activity too early.
  if (part) AddNewActivity(its);
  // The event is raised for a new status only, while the callbacks below hear of a change in any
  // column.
  if (isStatus) Tell();
  if (part) Notify(ActivityUpdateType::Update, activity, part);
  else if (!IsActivityOpen(activity)) LogError(Format("this activity is not have activityID is:{0}", {activity}));
}

void NewActivityManage::OnGift(const ActivityClaimed& claimed) {
  if (Ref<INewActvity> part = Find(Of(claimed.activity), claimed.part))
    Notify(ActivityUpdateType::Gift_Suc, claimed.activity, part);
}

void NewActivityManage::Notify(ActivityUpdateType change, int activity, const Ref<INewActvity>& part) {
  // Uses find, because [] would add an entry for an activity that nobody follows.
  if (auto callbacks = callbacks_.find(activity); callbacks != callbacks_.end())
    callbacks->second.CallPresent(change, part, activity);
}

void NewActivityManage::ReadAgain() { Instance()->LoadAllActivityData(); }

// ---- for panels

const NewActivityManage::Activities& NewActivityManage::Of(int activity) const {
  // Gives unknown activities a list to refer to without adding them to the map.
  static const Activities none;
  auto parts = activities_.find(activity);
  return parts == activities_.end() ? none : parts->second;
}

bool NewActivityManage::IsActivityOpen(int activity) { return !Instance()->Of(activity).empty(); }
Row<NewActivityManage::Activities> NewActivityManage::GetSubActivityInfoS(int activity) {
  // The pointer stays valid while other activities are added, because a std::map doesn't move its
  // entries. The contents can still change under a loop that causes a reload.
  if (IsActivityOpen(activity)) return &Instance()->Of(activity);
  // Helps the next call: this one returns none even if the reload fills the list.
  Instance()->LoadAllActivityData();
  return nullptr;
}
Ref<INewActvity> NewActivityManage::GetSubActivityInfo(int activity, int key) {
  auto parts = GetSubActivityInfoS(activity);
  return parts ? Find(*parts, key) : nullptr;
}

// Changes nothing here. The part gets its new status when the record changes, through OnRecord.
void NewActivityManage::GetNewActivityGift(int activity, int key, const std::vector<ItemInfo>& picked) {
  ClaimActivity wish{.activity = activity, .part = key};
  // Sends the IDs of the picked items, without their amounts.
  for (const ItemInfo& item : picked) wish.picked.push_back(item.configid);
  Send(wish);
}

void NewActivityManage::RegActivityUpdateCallBack(int activity, ActivityUpdateCallBack callback) {
  Instance()->callbacks_[activity].AddOnce(std::move(callback));
}
void NewActivityManage::UnRegActivityUpdateCallBack(int activity, const ActivityUpdateCallBack& callback) {
  Ref<NewActivityManage> self = Existing();  // none at the end of the run, when panels also close
  // If the scene was left first, OnExitScene has already cleared the callbacks, and this finds an
  // empty list.
  if (self) self->callbacks_[activity].RemoveFirst(callback);
}
