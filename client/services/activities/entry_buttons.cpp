// Decides which activities have a button or a red point. Reads the player's records each time.
#include "base/text.h"
#include "core/config/config_manager.h"
#include "properties/opening_days.h"
#include "records/activities.h"
#include "services/activities/activity_icon.h"
#include "services/activities/new_activity_manage.h"
#include "services/open_functions.h"

REGISTER(ActivityPosRefreshIcon);

using Manage = NewActivityManage;

static Ref<PloyMenuLoader> Menu() { return ConfigManager::Get<PloyMenuLoader>(); }
// Gives 0 while there is no main player.
static int Player(std::string_view property) { return MainPlayer() ? MainPlayer()->GetPropInt(property) : 0; }

std::vector<Ref<INewActivityXmlLoader>> Manage::OpenAt(ActivityPos place) {
  auto open = place == ActivityPos::BelongCarnival ? Menu()->GetOpenServerActInfo() : Menu()->GetData();
  // Works on a copy of the menu's list and keeps its order, so that the first entry left is the
  // one that FirstOpen returns.
  std::erase_if(open, [&](const Ref<INewActivityXmlLoader>& activity) {
    return activity->ShowInActivityList != place || !IsActivityOpen(activity->ActivityId);
  });
  return open;
}
static Ref<INewActivityXmlLoader> FirstOpen(ActivityPos place) {
  const auto open = Manage::OpenAt(place);
  return open.empty() ? nullptr : open.front();
}
int Manage::FirstAt(ActivityPos place) {
  Ref<INewActivityXmlLoader> first = FirstOpen(place);
  return first ? first->ActivityId : 0;
}

bool Manage::ShowActPosBtn(ActivityPos place) { return bool(FirstOpen(place)); }

bool Manage::IsActivityRecharge(ActivityPos place) {
  // For other places, an open daily recharge is enough. The place DailyRecharge also needs an
  // amount to show.
  return FirstOpen(ActivityPos::DailyRecharge) && (place != ActivityPos::DailyRecharge || GetShowButtonItem() != 0);
}
int Manage::GetShowButtonItem() {
  Ref<INewActivityXmlLoader> activity = FirstOpen(ActivityPos::DailyRecharge);
  auto conditions = activity.As<activity_template_7Loader>();
  if (!conditions) return 0;
  for (auto& part : Instance()->Of(activity->ActivityId)) {
    auto row = part->ActivityKey < 0 ? nullptr : conditions->GetActivityRow(part->ActivityKey);
    // Skips parts without a row in the table and parts whose data is a number other than 0.
    if (!row || ParseInt(part->ActivityData) != 0) continue;
    const auto data = Split(row->actvityData, ',');
    // The second value is the amount, so "1,30" gives 30. The search ends at this part even if the
    // value is missing, and the result is then 0.
    return data.size() > 1 ? ParseInt(data[1]) : 0;
  }
  return 0;
}

bool Manage::CheckActivityBtnCtl(int activity) {
  return ButtonControllerManager::IsButtonUnlock(std::to_string(activity));
}
// These two activities belong to functions that open later.
static bool IsLocked(int activity) {
  return (activity == 1003 || activity == 1004) && !Manage::CheckActivityBtnCtl(activity);
}

bool Manage::IsNewActivity(int activity) {
  return IsActivityOpen(activity) && !IsLocked(activity) && NewActivities::Has(MainPlayer(), activity);
}
bool Manage::HaveNewActivity(ActivityPos place) {
  // Goes through the whole menu instead of OpenAt, because IsNewActivity itself checks that the
  // activity is open.
  return std::ranges::any_of(Menu()->GetData(),
      [&](auto& activity) { return activity->ShowInActivityList == place && IsNewActivity(activity->ActivityId); });
}

bool Manage::CanOpenCurDay(int activity, int key) {
  auto conditions = Menu()->GetActivityXMLLoader(activity).As<activity_template_7Loader>();
  auto row = conditions ? conditions->GetActivityRow(key) : nullptr;
  // A row with dayTime 3 opens when serverOpenDay reaches 3. An unknown key or an activity with
  // another template gives false.
  return row && Instance()->serverOpenDay >= ParseInt(row->dayTime);
}

// ---- conditions for red points

// A prayer is free every 8 hours.
static bool IsPrayerFree() {
  // In milliseconds, so both times below must be in milliseconds too.
  constexpr int64_t pause = 8 * 60 * 60 * 1000;
  return ServerTimeManager::GetServerTime() - MainPlayer()->Get(prop::PrayWelfareLastFreeTime) >= pause;
}
// True if the player can pay for the next turn of the wheel or claim something. False if the player's VIP level has no
// turns.
static bool HasWheel(const Ref<INewActivityXmlLoader>& activity, bool canBeClaimed) {
  auto wheel = activity.As<activity_template_19Loader>();
  const auto turns = wheel ? wheel->GetCfgByVIPLevel(Player("VIPLevel")) : std::vector<Row<WheelTurn>>();
  if (turns.empty()) return false;
  // The number of turns taken is also the index of the next one: after 2 turns, turns[2] has the
  // price. After the last turn, the bounds check below leaves only canBeClaimed to decide.
  const size_t next = size_t(Player("LuckyCatCurCount"));
  return canBeClaimed || (next < turns.size() && Player("GoldCoin") >= turns[next]->needValue);
}
// True if all rewards of the whole server have been claimed. In "1:5,5;0", 5 of 5 have been claimed.
static bool AreAllTaken(const std::string& data) {
  const auto halves = Split(data, ':');
  // Without exactly one colon, there is no second half to split. The value chosen then doesn't
  // matter, because the next line returns false.
  const auto entries = halves.size() == 2 ? Split(halves[1], ';') : halves;
  if (halves.size() != 2 || entries.size() != 2) return false;
  const auto counts = Split(entries[0], ',');
  // "1:3,5;0" leads to 3 and 5 here, so the result is false and the red point can stay.
  return counts.size() > 1 && ParseInt(counts[0]) >= ParseInt(counts[1]);
}

static bool HasRedPoint(const Ref<INewActivityXmlLoader>& activity, const ActivityParts& part) {
  const bool canBeClaimed = part.status == int(NewActivityStatus::Suc);
  // Depends on the time alone, so it is decided before the status is used.
  if (part.type == 56) return IsPrayerFree();
  constexpr int promises = 1005;  // only some kinds of its parts are rewards
  // The division drops the last four digits: 20001 gives kind 2, and 330012 gives kind 33.
  const int kind = part.subType / 10000;
  if (part.activity == promises && kind != 2 && kind != 33 && kind != 34) return false;
  switch (part.type) {
    // A reached part still waits for its day, so that no red point appears for a row that isn't
    // open yet.
    case 7: return canBeClaimed && Manage::CanOpenCurDay(part.activity, part.key);
    case 17: return canBeClaimed && part.subType > 10000;
    case 57: return canBeClaimed && !AreAllTaken(part.data);
    case 102: return HasWheel(activity, canBeClaimed);
    default: return canBeClaimed;
  }
}

// Reads the records, so that parts count at once, even those added to an open activity.
bool Manage::IsNeedShowRedPoint(ActivityPos place, int id, int key) {
  if (place == ActivityPos::BelongCarnival) return false;
  auto open = OpenAt(place);
  // OpenAt has already checked the place. With id 0, all its activities stay except the locked
  // ones.
  std::erase_if(open, [&](const Ref<INewActivityXmlLoader>& activity) {
    return (id > 0 && activity->ActivityId != id) || IsLocked(activity->ActivityId);
  });
  if (open.empty()) return false;
  for (const ActivityParts& part : ActivityParts::Of(MainPlayer())) {
    // The menu entry is needed as well as the match, because HasRedPoint reads the table of the
    // wheel from it. Parts of activities that aren't in the list are passed over.
    const auto activity = std::ranges::find(open, part.activity, &INewActivityXmlLoader::ActivityId);
    if (activity != open.end() && (key <= 0 || part.key == key) && HasRedPoint(*activity, part)) return true;
  }
  return false;
}

// ---- ActivityPosRefreshIcon

void ActivityPosRefreshIcon::OnCreate() {
  // At BelongCarnival the icon is hidden, whatever is open there.
  Ref<INewActivityXmlLoader> activity = m_pos == ActivityPos::BelongCarnival ? nullptr : FirstOpen(m_pos);
  node->SetActive(bool(activity));
  if (!activity) return;
  activityID = activity->ActivityId;
  // Without an icon name, the node keeps the sprite it has.
  if (!activity->iconName.empty()) SImage::On(node)->SetSpriteName(activity->iconName);
}
