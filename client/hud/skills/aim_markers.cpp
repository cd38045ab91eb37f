/*
 * Handles two nodes, `release` for the ring and `hit` for the mark, and an effect on each. Make
 * creates the nodes, and Show needs them before it can play the effects. Hide stops the effects
 * but keeps the nodes; End destroys those too. Refuse repaints the effects.
 */
#include "hud/skills/aim_markers.h"

#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "entity/relations/rule_utils.h"
#include "tables/skills.h"

void AimMarkers::Make(int skill, float ring, Vec3 mark) {
  // Removes the nodes of the skill before, which would otherwise stay in the scene once the
  // members are overwritten.
  End();
  release = Scene::Add(Format("{0}_release", {skill}));
  hit = Scene::Add(Format("{0}_hit", {skill}));
  release->SetLocalScale({ring, 1, ring});
  hit->SetLocalScale(mark);
}
void AimMarkers::End() {
  Hide();
  for (Ref<Node>* marker : {&release, &hit})
    if (Ref<Node> gone = std::exchange(*marker, nullptr)) Scene::Destroy(gone);
}

static void Paint(const Ref<EffectObject>& effect, bool red) {
  Ref<Node> model = effect ? effect->Model() : nullptr;
  if (!model) return;
  // Looks for "Quad_Blue", "Quad_Red", "Blue" and "Red"; a model needn't have them all.
  for (const char* kind : {"Quad_", ""})
    for (bool isRed : {false, true})
      if (Ref<Node> part = model->Find(std::string(kind) + (isRed ? "Red" : "Blue"))) part->SetActive(isRed == red);
}
void AimMarkers::Refuse(bool refuses) {
  refuses_ = refuses;
  for (auto& effect : {releaseEffect_, hitShereEffect_}) Paint(effect, refuses);
}

void AimMarkers::Show(int ring, int mark, Callback<void(const Node& mark)> onMark) {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!*this || !player) return;
  refuses_ = false;
  PlaceRing(player->Position());
  // An effect that is still held isn't played again. The callback reads refuses_ when it runs, so
  // it paints the latest state, not the one at the time of Show.
  if (!releaseEffect_)
    releaseEffect_ = EffectManager::Play(
        ring, player, release, {&*release, [this](Ref<EffectObject> effect) { Paint(effect, refuses_); }});
  if (!hitShereEffect_)
    hitShereEffect_ = EffectManager::Play(mark, player, hit, {&*hit, [this, onMark](Ref<EffectObject> effect) {
      // Painted first, so `onMark` receives a mark that already has its colour.
      Paint(effect, refuses_);
      if (onMark) onMark(*effect->Model());
    }});
}
void AimMarkers::Hide() {
  for (auto* effect : {&releaseEffect_, &hitShereEffect_}) EffectManager::Stop(*effect);
}

// Moves the ring alone, to the terrain's height at the player's place. Needs the node from Make.
void AimMarkers::PlaceRing(Vec3 player) {
  constexpr float searchedDown = 10;
  release->SetPosition({player.x, RuleUtils::GetTerrainY(player, searchedDown), player.z});
}

// The order matters: these values, from 0 to 3, are compared with the row's ChoiceShape.
enum ChoiceShape { ball, cylinder, fan, box };
Vec3 AimMarkers::ScaleOf(const SkillMainCfg& row) {
  const float x = row.ChoiceSphereX, z = row.ChoiceSphereZ;
  switch (row.ChoiceShape) {
    case ball:
    // Round marks divide the size by 5, so 10 gives a scale of 2. A fan takes the same number as
    // it is, and a box has its own depth.
    case cylinder: return {x / 5, 1, x / 5};
    case fan: return {x, 1, x};
    case box: return {x, 1, z};
    default: return Vec3(1);
  }
}
int AimMarkers::MarkOf(const SkillMainCfg& row) {
  return row.ChoiceShape == fan ? Sector : row.ChoiceShape == box ? Rectangle : Circle;
}
