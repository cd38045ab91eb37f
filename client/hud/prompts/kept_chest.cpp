#include "hud/prompts/kept_chest.h"

#include "core/config/system_cfg.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "play/input/npc_talk.h"
#include "tables/npcs.h"

static Row<NpcCfg> RowOf(const BaseEntity& chest) { return FindNpc(chest.ConfigID()); }
static Ref<BaseEntity> Find(int boss) {
  return EntityManager::FindEntity<BaseEntity>([&](const BaseEntity& each) {
    if (each.netObject->GetPropInt("MasterID") != boss) return false;
    const Row<NpcCfg> row = RowOf(each);
    return row && row->TouchID == NpcTalk::KeptByABeast;
  });
}

static bool MayOpen() {
  return MainPlayer()->GetPropInt("BossDefeatBuyDay") < ParseInt(SystemValue("WorldBoss", "BossDefeatBuy"));
}

int KeptChest::BossOf(const Ref<BaseEntity>& chest) {
  constexpr float beside = 30;  // metres: others fight elsewhere in the land
  const Ref<PlayerEntity> player = EntityManager::MainPlayer();
  const Row<NpcCfg> row = chest && player && !chest->IsPlayer() ? RowOf(*chest) : nullptr;
  const bool isOne = row && row->TouchID == NpcTalk::KeptByABeast && MayOpen();
  return isOne && glm::distance(chest->Position(), player->Position()) < beside
      ? chest->netObject->GetPropInt("MasterID")
      : 0;
}
bool KeptChest::IsThere(int boss) { return MayOpen() && Find(boss); }

int64_t KeptChest::EndOf(int boss) {
  const Ref<BaseEntity> chest = Find(boss);
  return chest ? chest->netObject->GetPropLong("LifeTimeNPC") : 0;
}
void KeptChest::Open(int boss) {
  const Ref<BaseEntity> chest = Find(boss);
  if (chest) NpcTalk::Serve(*RowOf(*chest), chest);
}
