/*
 * Picks a boss whose SpringRange reaches the player and draws its health in sections. SetUp has to
 * provide the bar before OnUpdate does anything, and Begin fills cloneBoss_, which EntityCreated
 * then extends. OnUpdate keeps the present target while it is in range; otherwise it hides the bar
 * and tries the newest boss nearby. Once Show has succeeded, HPChanged moves the bar until the
 * boss dies or regains full health.
 */
#include "hud/old_main_screen/boss_watch.h"

#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "tables/formula_parser.h"
#include "tables/npcs.h"

REGISTER(BossWatch);

void BossWatch::SetUp(const Manifest& widgets) {
  ui = widgets;
  if (!ui.bloodParent) return;
  bar_ = ui.bloodParent->node->GetOrAdd<BossBar>();
  bar_->front = ui.frontBlood;
  bar_->back = ui.backBlood;
  bar_->tail = ui.tailBlood;
  bar_->number = WidgetOf<Text>(Ref<Node>(ui.bloodParent->node), "count");
  Hide();
}
void BossWatch::Begin() {
  cloneBoss_.clear();
  for (auto& [id, entity] : EntityManager::Entities()) Add(entity);
  entities_.EndAll();
  entities_.Listen(GameEventTypes::EntityCreated, {this, &BossWatch::OnEntityCreated});
}
void BossWatch::Add(const Ref<BaseEntity>& entity) {
  if (entity && entity->netObject && entity->netObject->GetPropInt("BossType") != 0) cloneBoss_.push_back(entity);
}

// Gives 0 for a missing boss or one without a net object, which OnUpdate takes as a sign that the
// boss is gone.
static float RangeOf(const Ref<BaseEntity>& boss) {
  return boss && boss->netObject ? boss->netObject->GetPropFloat("SpringRange") : 0;
}

void BossWatch::OnUpdate() {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!player || !bar_) return;
  auto isNear = [&](const Ref<BaseEntity>& boss) {
    return glm::distance(boss->Position(), player->Position()) <= RangeOf(boss);
  };
  // Has to run before the search below, because isNear asks each boss for its position without a
  // null check.
  std::erase_if(cloneBoss_, [](auto& boss) { return RangeOf(boss) <= 0; });
  if (target_ && RangeOf(target_) > 0 && isNear(target_)) return;
  if (isShown_) Hide();  // the boss is gone or too far away
  auto near = std::find_if(cloneBoss_.rbegin(), cloneBoss_.rend(), isNear);
  if (near != cloneBoss_.rend()) Show(Ref<BaseEntity>(*near));
}

void BossWatch::Show(const Ref<BaseEntity>& boss) {
  const Ref<NetObject> object = boss->netObject;
  const int64_t health = object->Get(prop::HP);
  Row<NpcCfg> row = FindNpc(object->ConfigID());
  // Up to the last of these checks nothing has been changed, so OnUpdate can try again in the next
  // frame.
  if (health < 1 || !row) return;
  auto powers = ConfigManager::Get<NpcPowertypeCfgLoader>();
  int level = object->Get(prop::Level);
  if (Row<NpcPowertypeCfg> first = level == 0 ? powers->GetConfig(row->PowerType, 0) : nullptr)
    level = int(FormulaParserManager::CalcFormula(object, first->Level));
  Row<NpcPowertypeCfg> power = powers->GetConfig(row->PowerType, level);
  if (!power) return;
  sections_ =
      BossSections(int64_t(FormulaParserManager::CalcFormula(object, power->MaxHP)), object->GetPropInt("HPSection"));
  // The size is a divisor here and in HPChanged, so it must not be 0.
  sections_.size = std::max<int64_t>(1, sections_.size);

  target_ = boss;
  isShown_ = true;
  left_ = sections_.Left(health);
  const Ref<Node> frame(ui.bloodParent->node);
  SetActive(frame, true);
  SetText({frame, "name"}, GameItemUtil::GetLanguage(Format("name_{0}", {object->ConfigID()})));
  SetText({frame, "photo_bg/lv"}, level);
  if (!row->NpcPhoto.empty()) SetPhoto({frame, "photo_bg/photo"}, row->NpcPhoto);
  bar_->Show(left_);
  // With sections of 1000, a health of 2500 and 3 sections left, the front one is (2500 - 2000) /
  // 1000 = 0.5 full.
  bar_->Jump(float(std::min(1.0, double(health - sections_.size * (left_ - 1)) / double(sections_.size))));
  // Show also runs again for the same boss, and a second subscription would handle each change
  // twice.
  health_.EndAll();
  health_.Listen(object, {this, &BossWatch::HPChanged});
}
void BossWatch::Hide() {
  SetActive(ui.bloodParent, false);
  health_.EndAll();
  target_ = nullptr;
  isShown_ = false;
}

void BossWatch::HPChanged(Ref<NetObject> boss, const std::string& name, const Variant& before, const Variant& now) {
  const int64_t health = now.GetInt64();
  if (name != prop::HP || health == before.GetInt64()) return;
  if (health == boss->Get(prop::MaxHP)) return Show(Ref<BaseEntity>(target_));  // the fight has begun again
  if (health < 1) {
    // Otherwise OnUpdate would find the dead boss nearby again.
    std::erase(cloneBoss_, target_);
    return Hide();
  }
  // A section that has just been emptied counts until the next one loses health.
  const int left = int(std::min<int64_t>(sections_.count, health / sections_.size + 1)),
            previous = std::exchange(left_, left);
  bar_->Show(left);
  const float share = sections_.Share(health), tail = bar_->Tail();
  // The tail goes on from where it stands only within the same section and while it is ahead of
  // the new share; otherwise 1 is passed.
  bar_->Run(share, left != previous || tail <= share ? 1 : tail);
}
