/*
 * Leads the player to a boss through a chain of callbacks. GoToBoss first settles the price of the
 * floor, then the question about leaving an instance, and at last walks or joins the event. Each
 * step runs only when the one before calls it.
 */
#include "play/state/way_to_boss.h"

#include "core/texts/language.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/network_manager.h"
#include "play/state/scene_data_manager.h"
#include "properties/bosses.h"
#include "records/events.h"
#include "tables/event_rules.h"
#include "tables/scene_kind.h"
#include "ui/items/consume_helper.h"

bool WalkToBoss(const BossInfo& boss, int here) {
  if (!boss.Rule()) return false;
  const bool isHere = here == boss.Scene();
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer(); player && isHere) player->StopSmart();
  // `isHere` is passed as `immediate`: in another scene the target is only stored, together with
  // the boss's scene.
  SceneDataManager::SetNextStageAutoMoveTarget(
      RuleUtils::GetBossPosition(boss.BossConfigID(), *boss.Rule()), boss.BossConfigID(), isHere, boss.Scene());
  return isHere;
}

int PriceOfFloor(const BossInfo& boss) {
  const Row<BossCloneCfg> row = boss.Config();
  const Ref<NetObject> player = MainPlayer();
  // Without a row the floor is open, and the short circuit keeps the row from being read. If the
  // row asks for level 4 and 50 gold, a player of level 3 pays 50, unless this floor is paid or is
  // the current scene.
  const bool isOpen = !row || player->Get(prop::VIPLevel) >= row->VIPLevel ||
      player->Get(prop::PaidFloor) == boss.Scene() || GameItemUtil::GetMainSceneId() == boss.Scene();
  return isOpen ? 0 : row->NoVIPValue;
}
void AskForFloor(const BossInfo& boss, Callback<void()> go) {
  const int price = PriceOfFloor(boss);
  GameItemUtil::CommonMessage({MainPlayer().get(),
                                  [price, go] {
    // Checks the gold only after the player has agreed, against the price that the question named.
    if (!GameItemUtil::ifNeedPopupRecharge(price, true)) go();
  }},
      GameItemUtil::GetLanguageThenFormat("system_91000233", {price}));
}

void GameItemUtil::BossStartClick(Callback<void()> action) {
  if (IsFBScene()) CommonMessage(std::move(action), {}, GetLanguage("system_91000249"));
  else action();
}

void GoToBoss(int rule) {
  const Row<BossCloneCfg> row = ConfigManager::Get<BossCloneLoader>()->GetConfigByID(rule);
  const Ref<BossInfo> boss = row ? BossInfo::CreateBossInfo(row) : BossInfo::CreateBossInfo(FindRule(rule));
  if (!boss || !boss->Rule()) return;
  const Callback<void()> join{MainPlayer().get(), [boss, rule] {
    // WalkToBoss must come before the message, because it stores the target that the walk uses on
    // arrival.
    if (!WalkToBoss(*boss)) Send(JoinEvent{.event = rule});
  }};
  const Callback<void()> go{MainPlayer().get(), [boss, join] {
    if (GameItemUtil::GetMainSceneId() == boss->Scene() || !WouldLoseEntry()) join();
    else GameItemUtil::BossStartClick(join);
  }};
  if (PriceOfFloor(*boss) > 0) AskForFloor(*boss, go);
  else go();
}
