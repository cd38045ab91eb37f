/*
 * Finds the chest that belongs to a given boss among the entities around, and tells whether the
 * player may open it, when it ends and how to open it. Callers keep only the boss's number, which
 * BossOf gives them; the other functions search anew with Find at each call, so a chest that has
 * gone is simply not found.
 */
#include "hud/prompts/kept_chest.h"

#include <algorithm>

#include "core/config/system_cfg.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "play/input/npc_talk.h"
#include "tables/npcs.h"

static Row<NpcCfg> RowOf(const BaseEntity& chest) { return FindNpc(chest.ConfigID()); }
static int64_t EndOfChest(const Ref<BaseEntity>& chest) { return chest->netObject->GetPropLong("LifeTimeNPC"); }
// Of two chests with the same MasterID that end at 100 and 160, the one of 160 is taken. Null when
// there is none.
static Ref<BaseEntity> Find(int boss) {  // the latest: a beast may be back while its first one still stands there
  const auto chests = EntityManager::FindEntities<BaseEntity>([&](const BaseEntity& each) {
    if (each.netObject->GetPropInt("MasterID") != boss) return false;
    const Row<NpcCfg> row = RowOf(each);
    return row && row->TouchID == NpcTalk::KeptByABeast;
  });
  return chests.empty() ? nullptr : *std::ranges::max_element(chests, {}, EndOfChest);
}

// With a limit of 3, a count of 2 for the day still allows one more and a count of 3 does not.
static bool MayOpen() {
  return MainPlayer()->GetPropInt("BossDefeatBuyDay") < ParseInt(SystemValue("WorldBoss", "BossDefeatBuy"));
}

int KeptChest::BossOf(const Ref<BaseEntity>& chest) {
  constexpr float beside = 30;  // metres: others fight elsewhere in the land
  const Ref<PlayerEntity> player = EntityManager::MainPlayer();
  // A null chest, a missing player or a chest that is a player leaves row null, which makes isOne
  // false and keeps the distance below from being worked out on nothing.
  const Row<NpcCfg> row = chest && player && !chest->IsPlayer() ? RowOf(*chest) : nullptr;
  const bool isOne = row && row->TouchID == NpcTalk::KeptByABeast && MayOpen();
  return isOne && glm::distance(chest->Position(), player->Position()) < beside
      ? chest->netObject->GetPropInt("MasterID")
      : 0;
}
// Distance no longer matters here, unlike in BossOf.
bool KeptChest::IsThere(int boss) { return MayOpen() && Find(boss); }

int64_t KeptChest::EndOf(int boss) {
  const Ref<BaseEntity> chest = Find(boss);
  return chest ? EndOfChest(chest) : 0;
}
// The row can be dereferenced because Find returns only chests that have one. MayOpen is not asked
// here, so a caller who needs that answer gets it from IsThere.
void KeptChest::Open(int boss) {
  const Ref<BaseEntity> chest = Find(boss);
  if (chest) NpcTalk::Serve(*RowOf(*chest), chest);
}
