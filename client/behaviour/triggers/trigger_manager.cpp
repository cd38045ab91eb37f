/*
 * Creates and removes the triggers of the current scene so that they match the server's records.
 * Entering a scene subscribes to the records, and each change leads to Synchronise, which compares
 * the rows with the map of existing triggers. A new trigger gets its own scene node and sets up
 * its position, collider and effect from the rule. Later the collider's enter and exit calls reach
 * the virtual player methods, but only for the main player.
 */
#include "behaviour/triggers/trigger_manager.h"

#include "entity/movement/movement_controller.h"
#include "entity/registry/entity_manager.h"
#include "records/events.h"
#include "records/scenes.h"

REGISTER(TriggerManager);

// ---- a single trigger

void TriggerBase::InitTrigger(Ref<RuleCfg> event, Ref<RuleCfg> execute, const RecordRow& row) {
  // The rules must be stored before the collider and the effect are set up, because GetRadius and
  // GetEffect read them. Without a rule they return their defaults, 1 and -1.
  eventRuleCfg_ = event;
  exeRuleCfg_ = execute;
  args_ = row;
  auto number = [&](std::string_view attribute) { return float(ParseDouble(execute->GetProp(attribute))); };
  const Vec3 at{number("x"), number("y"), number("z")};
  node->SetPosition(ParseBool(execute->GetProp("use_sever_y")) ? EntityMovementController::SnapTerrain(at, 1) : at);
  exeCollider_ = InitCollider();
  InitEffect();
}
Ref<SphereCollider> TriggerBase::InitCollider() {
  const float radius = GetRadius();
  // A range of 0 or less gives a trigger without a sphere of its own; it can still show its
  // effect.
  if (radius <= 0) return nullptr;
  Ref<SphereCollider> sphere = node->GetOrAdd<SphereCollider>();
  sphere->SetTrigger(true);
  sphere->SetRadius(radius);
  return sphere;
}
void TriggerBase::InitEffect() {
  if (const int effect = GetEffect(); effect > 0) effectObject_ = EffectManager::Play(effect, nullptr, Ref<Node>(node));
}
void TriggerBase::OnTriggerDestroy() {
  // A subclass that overrides this method must call it as well, or the effect isn't stopped here.
  if (effectObject_) EffectManager::Stop(effectObject_);
  eventRuleCfg_ = exeRuleCfg_ = nullptr;
  exeCollider_ = nullptr;
}
void TriggerBase::OnTriggerEnter(Ref<Collider> who) {
  // Other characters and objects also touch the sphere; they are ignored.
  if (who && EntityManager::IsMainPlayer(Ref<Node>(who->node))) OnPlayerEnter();
}
void TriggerBase::OnTriggerExit(Ref<Collider> who) {
  if (who && EntityManager::IsMainPlayer(Ref<Node>(who->node))) OnPlayerExit();
}

// ---- all triggers

static const ClassInfo* GetClientTriggerType(std::string_view element) {
  // Compares with the name given at registration, such as "op_spring", and returns null for an
  // element without a class.
  for (const ClassInfo* kind : ClassesOf(typeid(TriggerBase)))
    if (kind->name == element) return kind;
  return nullptr;
}

void TriggerManager::CreateTrigger(Ref<RuleCfg> event, Ref<RuleCfg> execute, const RecordRow& row) {
  const ClassInfo* kind = GetClientTriggerType(execute->NodeName);
  if (!kind) return;
  const int64_t key = row[0].GetInt64();
  Ref<TriggerBase> trigger = kind->Make().As<TriggerBase>();
  // Attach must come before InitTrigger, which already places the node and adds the collider to
  // it.
  Scene::Add(Format("Trigger_{0}", {key}))->Attach(trigger);
  trigger->InitTrigger(event, execute, row);
  // Replaces an entry with the same key without destroying its node, so check HasTrigger first, as
  // Synchronise does.
  Instance()->entityMap_[key] = trigger;
}
Ref<TriggerBase> TriggerManager::GetTrigger(int64_t key) {
  auto& all = Instance()->entityMap_;
  auto found = all.find(key);
  return found == all.end() ? nullptr : found->second;
}
void TriggerManager::RemoveTrigger(int64_t key) {
  // The entry leaves the map before its node is destroyed, so GetTrigger no longer finds it from
  // then on. An unknown key ends here without a log entry.
  auto gone = Instance()->entityMap_.extract(key);
  if (!gone) return;
  if (gone.mapped()) Scene::Destroy(Ref<Node>(gone.mapped()->node));
  LogInfo(Format("{0}: {1} RemoveTrigger", {FrameClock::Frame(), key}));
}
std::vector<int64_t> TriggerManager::GetAllEntityKeyList() {
  // The keys are copied, so the caller may remove triggers while it goes through them.
  std::vector<int64_t> keys;
  for (auto& [key, trigger] : Instance()->entityMap_) keys.push_back(key);
  return keys;
}

// ---- records of the server

void TriggerManager::InitManager() {
  GameEventManager::RegisterEvent(GameEventTypes::EnterScene, {this, &TriggerManager::OnEnterScene});
  GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, &TriggerManager::OnExitScene});
}
void TriggerManager::OnEnterScene(GameEventTypes, QuickVarList&) {
  Ref<NetObject> scene = NetObjectManager::Scene(), player = MainPlayer();
  if (!scene || !player) return;
  records_ = std::make_unique<Subscriptions>();
  for (auto record : {OwnSteps::Record, EventCounts::Record})
    records_->Listen(player, record, {this, &TriggerManager::OnRecord});
  records_->Listen<SpringPlaces>(scene, {this, &TriggerManager::OnRecord});
  // The subscriptions report later changes; this call handles the rows that are there already.
  Synchronise();
}
void TriggerManager::OnExitScene(GameEventTypes, QuickVarList&) {
  records_ = nullptr;
  entityMap_.clear();
}

void TriggerManager::Synchronise() {
  Ref<NetObject> scene = NetObjectManager::Scene(), player = MainPlayer();
  if (!scene || !player) return;
  // Starts with all existing keys and strikes out those that are still wanted; the rest is removed
  // at the end. With triggers 5 and 7 and valid rows 7 and 9, 7 stays, 9 is created and 5 is
  // removed. A row that is skipped below doesn't strike out its key, so its trigger goes too.
  std::vector<int64_t> gone = GetAllEntityKeyList();
  for (const SpringPlaces& its : SpringPlaces::Of(scene)) {
    if (its.group != player->Get(prop::GroupID)) continue;
    Ref<RuleCfg> rule = FindRule(its.rule);
    if (!rule) {
      LogError(Format("create trigger is error: event id[{0}] not find.", {its.rule}));
      continue;
    }
    if (rule->Int("scene") != scene->ConfigID()) continue;
    Ref<RuleCfg> node = rule->RecursiveFindChildByExecute(its.execute);
    if (!node) {
      LogError(Format("crate trigger is error: execute id[{0}] not find.", {its.execute}));
      continue;
    }
    std::erase(gone, its.key);
    if (!HasTrigger(its.key)) CreateTrigger(rule, node, its.Cells());
  }
  for (int64_t key : gone) RemoveTrigger(key);
}
