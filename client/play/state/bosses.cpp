// The times when bosses appear, as sent by the server.
#include "core/panels.h"
#include "core/texts/numbers.h"
#include "net/net_object_manager.h"
#include "net/server_time_manager.h"
#include "play/state/scene_data_manager.h"
#include "records/bosses.h"
#include "tables/boss_info.h"

static Ref<BossInfo> BossOf(int rule) { return BossInfo::CreateBossInfo(FindRule(rule)); }

void SceneDataManager::OnBossTimes(const BossTimes& times) {
  // A known rule only gets its new time. The boss's table data is looked up just once, when the
  // rule is added.
  for (auto [rule, until] : times.away)
    if (BossInfoData* known = m_nextTime(rule)) known->nextTime = until;
    else bosses_.push_back({rule, BossOf(rule), until});
}

// The pointer leads into the list itself, so use it at once: adding an entry may make it invalid.
SceneDataManager::BossInfoData* SceneDataManager::m_nextTime(int rule) {
  auto& bosses = Instance()->bosses_;
  auto known = std::ranges::find(bosses, rule, &BossInfoData::rule);
  return known == bosses.end() ? nullptr : &*known;
}

std::string SceneDataManager::GetBossNextTime(int configID) {
  auto& bosses = Instance()->bosses_;
  auto boss = std::ranges::find_if(
      bosses, [&](auto& data) { return data.bossInfo && data.bossInfo->BossConfigID() == configID; });
  // Times are in milliseconds. A boss that isn't in the list counts as having no time left.
  const int64_t left = boss == bosses.end() ? 0 : boss->nextTime - ServerTimeManager::GetServerTime();
  // Less than a full second gives an empty text. With 61500 left, 61 seconds are formatted.
  return left > 999 ? GameItemUtil::TimeFloatParseString(float(left / 1000)) : "";
}

void SceneDataManager::OnBossComes(const BossComes& comes) {
  // Only bosses that the player waits for lead to a tip.
  if (!AwaitedBosses::Has(MainPlayer(), comes.event)) return;
  if (Ref<BossInfo> boss = BossOf(comes.event)) CallPanel("CityPromptUIPanel", "ShowBossTip", {boss});
}
