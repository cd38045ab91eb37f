/*
 * Keeps the flights and the effects of bullets in two maps that share the server's ID as their
 * key. FlyToPosition and FlyToTarget start a flight and, through Begin, play an effect on its
 * transform, while Stand shows an effect without a flight. Remove ends both parts of one bullet,
 * and Clear ends them all.
 */
#include "combat/rules/rule_bullets.h"

#include "combat/rules/rule_protocol_processor.h"

static Vec3 PlaceIn(const MivoPoint& point) { return {point.x.value_or(0), point.y.value_or(0), point.z.value_or(0)}; }

void RuleBullets::FlyToPosition(int64_t bullet, int64_t shooter, QuickVarList& values) {
  const int flight = values.ReadNextInt32(), effect = values.ReadNextInt32();
  const Vec3 from = PlaceIn(values.ReadNextPoint()), to = PlaceIn(values.ReadNextPoint());
  // A flight stays in the map after it has arrived, so its ID is refused here until Remove or
  // Clear takes it out.
  if (flights_.contains(bullet)) return LogError(Format("target bullet error, repeat bullet:{0}", {bullet}));
  if (flight > 0) Begin(bullet, shooter, TrajectoryManager::Play(flight, from, to), effect);
}

void RuleBullets::FlyToTarget(int64_t bullet, int64_t shooter, QuickVarList& values) {
  const int flight = values.ReadNextInt32(), effect = values.ReadNextInt32();
  const int64_t target = values.ReadNextInt64();
  const Vec3 from = PlaceIn(values.ReadNextPoint());
  if (flights_.contains(bullet)) return LogWarning(Format("target bullet error, repeat bullet:{0}", {bullet}));
  Ref<BaseEntity> entity = RuleProtocolProcessor::GetEntity(target);
  if (!entity) return LogWarning(Format("target bullet error, not find target:{0}", {target}));
  Ref<Node> body = entity->FindBindPointTransform("body_01");
  if (!body) return LogWarning("target bullet error, not find target bind point");
  // The callback takes away only the effect, and the entry in `flights_` stays.
  if (flight > 0)
    Begin(bullet, shooter, TrajectoryManager::Play(flight, from, body, {this, [=, this] { RemoveEffect(bullet); }}),
        effect);
}

void RuleBullets::Begin(int64_t bullet, int64_t shooter, Ref<TrajectoryObject> flight, int effect) {
  if (!flight) return;
  flights_[bullet] = flight;
  if (effect > 0)
    Show(bullet, EffectManager::Play(effect, RuleProtocolProcessor::GetEntity(shooter), flight->Transform()));
}

void RuleBullets::Stand(int64_t bullet, int64_t shooter, QuickVarList& values) {
  const int effect = values.ReadNextInt32();
  const MivoPoint at = values.ReadNextPoint();
  const float angle = at.o.value_or(0);
  if (effect > 0)
    Show(bullet,
        EffectManager::Play(effect, EntityManager::GetEntity(shooter), PlaceIn(at),
            LookRotation({std::cos(angle), 0, std::sin(angle)})));
}

void RuleBullets::Show(int64_t bullet, Ref<EffectObject> effect) {
  // The old effect leaves the map before it is stopped. A null effect only clears the ID, which is
  // how RemoveEffect works.
  if (auto before = effects_.extract(bullet)) before.mapped()->StopImmediate();
  if (effect) effects_[bullet] = std::move(effect);
}

void RuleBullets::Remove(int64_t bullet) {
  if (auto gone = flights_.extract(bullet)) gone.mapped()->Stop();
  RemoveEffect(bullet);
}

void RuleBullets::Clear() {
  // Each map is swapped for an empty one first, so a callback during the loop can't change the map
  // that is being walked.
  for (auto& [bullet, flight] : std::exchange(flights_, {})) flight->Stop();
  for (auto& [bullet, effect] : std::exchange(effects_, {})) effect->StopImmediate();
}
