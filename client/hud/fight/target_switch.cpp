/*
 * Lists the entities that the player can attack, nearest first, and asks for the one at a running
 * index. The list is built anew at each call, so the index means a place in the present order and
 * not a certain enemy.
 */
#include "hud/fight/target_switch.h"

#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "entity/relations/rule_utils.h"

static std::vector<Ref<BaseEntity>> Enemies(const Ref<BaseEntity>& player) {
  std::vector<Ref<BaseEntity>> enemies;
  for (auto& [id, entity] : EntityManager::Entities())
    if (RuleUtils::CanAttack(player, entity)) enemies.push_back(entity);
  std::ranges::stable_sort(enemies, {}, [&](auto& enemy) { return RuleUtils::GetEntityDistance(player, enemy); });
  return enemies;
}

void TargetSwitch::Next() {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!player) return;
  const auto enemies = Enemies(player);
  index_ = FrameClock::Now() - clickTime_ > 2 ? 0 : index_ + 1;
  clickTime_ = FrameClock::Now();
  if (index_ >= int(enemies.size())) index_ = 0;
  // Skips the present target: if that is the nearest, a start at index 0 selects the second
  // nearest.
  auto next =
      std::find_if(enemies.begin() + index_, enemies.end(), [&](auto& enemy) { return enemy != player->Target(); });
  if (next != enemies.end()) player->RequestSelectTarget((*next)->ID(), true);
}
