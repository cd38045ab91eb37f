#include "services/activities/new_activity_manage.h"

#include "core/panels.h"
#include "records/activities.h"
#include "services/activities/new_activity_version_manage.h"

REGISTER(NewActivityManage);

// The columns of "NewActRecord".
enum {
  ColumnID,
  ColumnType,
  ColumnSubType,
  ColumnKey,
  ColumnData,
  ColumnStep,
  ColumnTotal,
  ColumnStatus,
  RecordColumns
};

static constexpr const char* recordOfParts = "NewActRecord";
static constexpr const char* recordOfOpen = "NewActOpened";

static Ref<INewActvity> Find(const NewActivityManage::Activities& parts, int key) {
  auto found = std::ranges::find(parts, key, [](auto& part) { return part->ActivityKey; });
  return found == parts.end() ? nullptr : *found;
}

template <class Use> static void ForRows(const Ref<NetObject>& player, const char* record, Use use) {
  RecordRow values;
  for (int row = 0; player && row < player->GetRecordRowNum(record); ++row)
    if (player->GetRecordRow(record, row, values)) use(values);
}

std::optional<INewActvity::ActivityOpenInfo> INewActvity::GetOpenInfo(int activity) {
  std::optional<ActivityOpenInfo> info;
  ForRows(MainPlayer(), "NewActivityRec", [&](const RecordRow& row) {
    if (info || row.size() < 6 || row[0].GetInt() != activity) return;
    auto date = [&](int column) { return ServerTimeManager::ConvertDoubleToDateTime(row[column].GetDouble()); };
    info = {date(2), date(3), date(4), row[1].GetInt(), row[5].GetInt()};
  });
  return info;
}
bool INewActvity::IsOver(int activity) {
  const auto info = GetOpenInfo(activity);
  return info ? info->endTime <= ServerTimeManager::GetCurrDateTime() : !NewActivityManage::IsActivityOpen(activity);
}

// ---- the scene

void NewActivityManage::InitManager() {
  GameEventManager::RegisterEvent(GameEventTypes::EnterScene, {this, &NewActivityManage::OnEnterScene});
  GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, &NewActivityManage::OnExitScene});
}

// At midnight some open, others only have rewards left, and the server need not say so.
void NewActivityManage::OnUpdate() {
  const int day = (ServerTimeManager::GetCurrDateTime() - DateTime(2000, 1, 1)).Days();
  if (std::exchange(day_, day) == day || !player_) return;
  for (auto& [activity, parts] : activities_)
    if (!parts.empty()) Notify(ActivityUpdateType::Update, activity);
  CallPanel("CityFunctionIconUIPanel", "ChangeActivitiesBtnByUpdateStateEvent");
  Tell();
}

void NewActivityManage::OnEnterScene(GameEventTypes, QuickVarList& args) {
  if (const auto [scene] = ArgumentsAs<int>(args); scene == 0) return;  // the login
  changes_.EndAll();
  changes_.Listen<ActivityClaimed>({this, &NewActivityManage::OnGift});
  changes_.Listen<OpeningDay>({this, &NewActivityManage::OnServerOpenTime});
  LoadAllActivityData();
  changes_.Listen(player_, recordOfParts, {this, &NewActivityManage::OnRecord});
  changes_.Listen(player_, "NewActNewAdd", {this, &NewActivityManage::OnNews});
  changes_.Listen(player_, recordOfOpen, {this, &NewActivityManage::OnOpened});
  ServerTimeManager::RequestServerOpenTime();
  changes_.Listen<NewActivityFiles>({this, &NewActivityManage::OnVersion});
  NewActivityVersionManage::Announce(NetObjectManager::Scene()->GetPropString("ActivityUpdateVersion"));
  Tell();
}

void NewActivityManage::OnExitScene(GameEventTypes, QuickVarList&) {
  changes_.EndAll();
  for (auto& [id, parts] : activities_) parts.clear();
  callbacks_.clear();
}

void NewActivityManage::OnServerOpenTime(const OpeningDay& opened) {
  openServerTime = ServerTimeManager::ConvertDoubleToDateTime(opened.date);
  serverOpenDay = opened.days;
}

void NewActivityManage::OnVersion(const NewActivityFiles& files) {
  NewActivityVersionManage::Announce(files.version);
}

// ---- what the records say

void NewActivityManage::LoadAllActivityData() {
  player_ = MainPlayer();
  if (!player_) return;
  RegistrationRewardType = player_->GetPropInt("SignInLoopCount");
  if (player_->GetRecordRowNum(recordOfParts) == 0) return;
  const std::map<int, Activities> before = activities_;
  for (auto& [id, parts] : activities_) parts.clear();
  ForRows(player_, recordOfParts, [&](const RecordRow& row) { AddNewActivity(row, before); });
}

void NewActivityManage::AddNewActivity(const RecordRow& row, const std::map<int, Activities>& before) {
  if (row.size() < RecordColumns) return;
  const int activity = row[ColumnID].GetInt(), key = row[ColumnKey].GetInt();
  Activities& parts = activities_[activity];
  Ref<INewActvity> part = Find(parts, key);
  if (!part) {
    if (auto known = before.find(activity); known != before.end()) part = Find(known->second, key);
    if (!part) part = New<INewActvity>();
    parts.push_back(part);
  }
  part->ActivityID = activity;
  part->MainType = row[ColumnType].GetInt();
  part->SubType = row[ColumnSubType].GetInt();
  part->ActivityKey = key;
  part->ActivityData = row[ColumnData].GetString();
  part->Cur_step = row[ColumnStep].GetInt();
  part->Total_step = row[ColumnTotal].GetInt();
  part->Status = NewActivityStatus(row[ColumnStatus].GetInt());
}

void NewActivityManage::OnOpened(
    Ref<NetObject> player, const std::string&, Changes change, int row, int, const Variant& before) {
  if (change == Changes::AddRow) OnAddNewActivity(player->GetRecordValue(recordOfOpen, row, 0).GetInt());
  auto removed = change == Changes::RemoveRow ? before.GetObject<Box<RecordRow>>() : nullptr;
  if (removed && !removed->value.empty()) OnDeleteNewActivity(removed->value[0].GetInt());
}
void NewActivityManage::OnAddNewActivity(int activity) {
  RegistrationRewardType = player_->GetPropInt("SignInLoopCount");
  ForRows(player_, recordOfParts, [&](const RecordRow& row) {
    if (row[ColumnID].GetInt() == activity) AddNewActivity(row);
  });
  Notify(ActivityUpdateType::Add, activity);
  Tell();
}
void NewActivityManage::OnDeleteNewActivity(int activity) {
  if (!IsActivityOpen(activity)) return;
  activities_[activity].clear();
  Notify(ActivityUpdateType::Delete, activity);
  Tell();
}

// New rows of an activity that isn't open yet wait for its row of "NewActOpened".
void NewActivityManage::OnRecord(
    Ref<NetObject> player, const std::string&, Changes change, int row, int column, const Variant&) {
  RecordRow values;
  const bool isNew = change == Changes::AddRow;
  if ((!isNew && change != Changes::SetValue) || !player->GetRecordRow(recordOfParts, row, values) ||
      values.size() < RecordColumns)
    return;
  const int activity = values[ColumnID].GetInt();
  if (isNew) {
    if (IsActivityOpen(activity)) OnAddNewActivity(activity);
    return;
  }
  if (!IsActivityOpen(activity)) return LogError(Format("this activity is not have activityID is:{0}", {activity}));
  Ref<INewActvity> part = Find(Of(activity), values[ColumnKey].GetInt());
  if (!part) return;
  AddNewActivity(values);
  if (column == ColumnStatus) Tell();
  Notify(ActivityUpdateType::Update, activity, part);
}

void NewActivityManage::OnGift(const ActivityClaimed& claimed) {
  if (Ref<INewActvity> part = Find(Of(claimed.activity), claimed.part))
    Notify(ActivityUpdateType::Gift_Suc, claimed.activity, part);
}

void NewActivityManage::Notify(ActivityUpdateType change, int activity, const Ref<INewActvity>& part) {
  if (auto callbacks = callbacks_.find(activity); callbacks != callbacks_.end())
    callbacks->second.CallPresent(change, part, activity);
}

void NewActivityManage::ReadAgain() {
  Instance()->LoadAllActivityData();
  Tell();
}

// ---- what panels ask

const NewActivityManage::Activities& NewActivityManage::Of(int activity) const {
  static const Activities none;
  auto parts = activities_.find(activity);
  return parts == activities_.end() ? none : parts->second;
}

bool NewActivityManage::IsActivityOpen(int activity) { return !Instance()->Of(activity).empty(); }
Row<NewActivityManage::Activities> NewActivityManage::GetSubActivityInfoS(int activity) {
  if (IsActivityOpen(activity)) return &Instance()->Of(activity);
  Instance()->LoadAllActivityData();
  return nullptr;
}
Ref<INewActvity> NewActivityManage::GetSubActivityInfo(int activity, int key) {
  auto parts = GetSubActivityInfoS(activity);
  return parts ? Find(*parts, key) : nullptr;
}

void NewActivityManage::GetNewActivityGift(int activity, int key, const std::vector<ItemInfo>& picked) {
  ClaimActivity wish{.activity = activity, .part = key};
  for (const ItemInfo& item : picked) wish.picked.push_back(item.configid);
  Send(wish);
}

void NewActivityManage::RegActivityUpdateCallBack(int activity, ActivityUpdateCallBack callback) {
  Instance()->callbacks_[activity].AddOnce(std::move(callback));
}
void NewActivityManage::UnRegActivityUpdateCallBack(int activity, const ActivityUpdateCallBack& callback) {
  Ref<NewActivityManage> self = Existing();  // panels also close at the end of the run
  if (self) self->callbacks_[activity].RemoveFirst(callback);
}
