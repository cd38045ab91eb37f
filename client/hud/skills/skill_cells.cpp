/*
 * Runs the skill buttons of the fight controls: icons, cool-downs and touches. InitCell ties a
 * button to the main player and a skill; changes in the player's records then set time spans,
 * which are drawn every frame against the server's time. Touches pass through
 * DualTouchSkillEventCell, which may hold them back to ask for another fighting style, and reach
 * the button's skill operation through Hand. The normal attack has a button of its own, which
 * sends its requests directly and repeats them while held.
 */
#include "hud/skills/skill_cells.h"

#include "combat/requests/behavior_buffer_manager.h"
#include "core/texts/language.h"
#include "entity/registry/entity_manager.h"
#include "hud/skills/dual_touch_utils.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "records/buffs.h"
#include "records/fights.h"
#include "records/skills.h"
#include "tables/named.h"
#include "tables/rules.h"
#include "tables/skills.h"
#include "tables/tricks.h"
#include "ui/effects/ui_effect.h"

REGISTER(DualTouchSkillCell);
REGISTER(DualTouchSkillEventCell);
REGISTER(DualTouchSkillCancelCell);
REGISTER(DualTouchNormalSkillCell);

static constexpr int defenseSkill = 5422;

// ---- setting a button up for a skill

void DualTouchSkillCell::InitCell(int skill, bool isOpen, int style) {
  // Takes the previous skill off first, so that a reused button isn't registered twice and keeps
  // no old operation or times.
  UnInitCell();
  faction_ = style;
  owner_ = EntityManager::MainPlayer();
  player_ = MainPlayer();
  cfg_ = FindSkill(skill);
  SetPhoto(ui.skillIcon, SkillIcon(skill));
  SetActive(ui.locakButton, isOpen);
  player_->RegisterRecordChange(CoolDowns::Record, {this, &DualTouchSkillCell::OnEventChange});
  if (!cfg_) return;
  if (IsDefenseSkill()) TakeGuard();
  skillOperation_ = DualTouchUtils::CreateSkillOperation(SkillOperationType(cfg_->SkillUseType));
  if (skillOperation_) skillOperation_->OnInit(this, cfg_);
  RefreshCD();
}
void DualTouchSkillCell::UnInitCell() {
  // The member is emptied before OnLevel runs, so nothing called from there can reach the
  // operation through the button again.
  if (Ref<SkillOperationBase> operation = std::exchange(skillOperation_, nullptr)) operation->OnLevel();
  if (player_) {
    // Has to happen while player_ is still set: it is the object that the handlers were registered
    // with, even if the main player has changed since.
    player_->UnregisterRecordChange(CoolDowns::Record, {this, &DualTouchSkillCell::OnEventChange});
    player_->UnregisterRecordChange(Buffs::Record, {this, &DualTouchSkillCell::BufferRecChange});
  }
  owner_ = nullptr;
  player_ = nullptr;
  cfg_ = nullptr;
  if (std::exchange(defenseImage_, nullptr)) ShowGuard(false);
  cooldown_ = guard_ = {};
  isSkillCd_ = false;
}
void DualTouchSkillCell::Reset() {
  UnInitCell();
  LoopViewPoolCell::Reset();
}

bool DualTouchSkillCell::IsDefenseSkill() const { return cfg_ && cfg_->ID == defenseSkill; }
void DualTouchSkillCell::ShowGuard(bool shows) {  // the guard skill's golden ring
  SetActive({node, "directon_press_bg_ico"}, shows);
  SetActive({node, "cd_1"}, shows);
}
void DualTouchSkillCell::TakeGuard() {
  ShowGuard(true);
  if (Ref<Node> ring = node->Find("cd_1")) defenseImage_ = ring->Get<Image>();
  player_->RegisterRecordChange(Buffs::Record, {this, &DualTouchSkillCell::BufferRecChange});
  defenseTime_ = GetDefenseTime();
}
int64_t DualTouchSkillCell::GetDefenseTime() const {
  // Goes from the rule to its first "raise" child, then to that one's first "flow_time" child. If
  // a step is missing the result is 0, which makes guard_ an empty span that Holds rejects.
  Ref<RuleCfg> found = FindRule(Named::OnGuard);
  for (const char* name : {"raise", "flow_time"}) {
    const RuleList inner = found ? found->FindChildByExecute(name) : RuleList();
    found = inner.empty() ? nullptr : inner.front();
  }
  return found ? ParseLong(found->GetProp("time")) : 0;
}

// ---- cool-downs

void DualTouchSkillCell::RefreshCD() {
  // Picks up a cool-down that was already running before the change handler was registered.
  for (const CoolDowns& its : CoolDowns::Of(player_))
    if (its.category == cfg_->CoolDownCategory) cooldown_ = {its.start, its.end};
  isSkillCd_ = cooldown_.Holds(ServerTimeManager::GetServerTime());
}
void DualTouchSkillCell::OnEventChange(
    Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int row, int, const Variant&) {
  using enum NetObjectRecordChangeTypes;
  if (!cfg_) return;
  if (change == Clear) {
    cooldown_ = {};
    isSkillCd_ = false;
  }
  if (change == AddRow || change == SetValue) CdDeal(row);
}
// Shows the cool-down that all skills share only if the skill has none of its own.
void DualTouchSkillCell::CdDeal(int row) {
  const CoolDowns its = CoolDowns::Of(player_)[row];
  if (its.category == cfg_->CoolDownCategory) {
    isSkillCd_ = true;
    if (its.category == CoolDowns::OfAll) return;
  } else if (its.category != CoolDowns::OfAll || isSkillCd_ || cfg_->NoPubCoolDown >= 1) {
    // Dropped here: rows of other skills' categories, a shared cool-down while the skill's own is
    // shown, and a shared one for a skill whose NoPubCoolDown is 1 or more.
    return;
  }
  cooldown_ = {its.start, its.end};
}
void DualTouchSkillCell::BufferRecChange(
    Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int row, int, const Variant&) {
  if (change != NetObjectRecordChangeTypes::AddRow || Buffs::Of(player_)[row].buff != Named::OnGuard) return;
  guard_.start = ServerTimeManager::GetServerTime();
  guard_.end = guard_.start + defenseTime_;
}

// ---- every frame

void DualTouchSkillCell::OnUpdate() {
  Draw(ServerTimeManager::GetServerTime());
  if (Ref operation = skillOperation_; operation && operation->IsEntry) operation->OnUpdate();
}
void DualTouchSkillCell::Draw(int64_t now) {
  // Drawn before the cool-down, so while both run, the cool-down's fill is what stays on the ring.
  if (defenseImage_ && guard_.Holds(now)) defenseImage_->fillAmount = guard_.Left(now);
  const bool isCooling = cfg_ && cooldown_.Holds(now);
  SetActive(ui.cdImage, isCooling);
  SetActive(ui.cdText, isCooling);
  if (!isCooling) return;
  const float left = cooldown_.Left(now);
  // Rounds up: 1 ms and 1000 ms left both show 1, and 1001 ms shows 2.
  const int seconds = int((cooldown_.end - now + 999) / 1000);
  if (ui.cdImage) ui.cdImage->fillAmount = left;
  // The ring fills while the cool-down image empties: at 2000 in a span from 1000 to 5000, the
  // image is at 0.75 and the ring at 0.25.
  if (defenseImage_) defenseImage_->fillAmount = 1 - left;
  SetText(ui.cdText, seconds);
  // In its last second the skill's own cool-down gives up its priority, so a shared one that
  // arrives then can replace it in CdDeal.
  if (seconds == 1) isSkillCd_ = false;
}

// ---- touches

void DualTouchSkillCell::SkillIocnClick() {
  constexpr int clicked = 8000003;
  if (cfg_ && owner_ && !(owner_->HasSmart() && owner_->SkillIsCoolDown(cfg_->ID)))
    PlayUIEffect(clicked, ui.clickEffect, SortTypeEnum::FRONT, true);
}
void DualTouchSkillCell::SkillLockClick() { GameItemUtil::ShowSystemMessageByLanguage("system_91000024"); }
void DualTouchSkillCell::SkillLockLongPress(int, Ref<Node> overlay) {
  DualTouchUtils::SkillLockLongPress(KeyOf(overlay, "skill_"));
}

bool DualTouchSkillEventCell::Passes() {
  if (DualTouchUtils::IsNoClickState()) return false;
  // With initUse set, a touch made under another faction is spent on asking for the button's own
  // style and doesn't reach the skill.
  if (!initUse || MainPlayer()->Get(prop::Faction) == cell->Faction()) return true;
  Send(TryStyle{.style = cell->Faction()});
  isClick = true;
  return false;
}
void DualTouchSkillEventCell::OnPointer(PointerKind kind, PointerEvent& event) {
  if (!cell || !Passes()) return;
  switch (kind) {
    case PointerKind::Down: return cell->Hand(&SkillOperationBase::SkillIconDown, event);
    case PointerKind::Up: return cell->Hand(&SkillOperationBase::SkillIconUp, event);
    case PointerKind::Drag: return cell->Hand(&SkillOperationBase::SkillIconDrag, event);
    case PointerKind::Drop: return cell->Hand(&SkillOperationBase::SkillIconDrop, event);
    default: return cell->Hand(&SkillOperationBase::SkillIocnClick, event);
  }
}

void DualTouchSkillCancelCell::OnPointer(PointerKind kind, PointerEvent& event) {
  constexpr size_t aimsNowhere = 4;
  const auto touch =
      kind == PointerKind::Enter ? &SkillOperationBase::SkillCancelEnter : &SkillOperationBase::SkillCancelExit;
  // The area doesn't know which button the finger came from, so it tells each listed one except
  // index 4. Empty entries are skipped.
  for (size_t i = 0; i < cell.size(); ++i)
    if (i != aimsNowhere && cell[i]) cell[i]->Hand(touch, event);
}

// ---- the normal attack

void DualTouchNormalSkillCell::InitCell(const std::vector<int>& skills, int style) {
  skillList_ = skills;
  skillFaction_ = style;
  owner_ = EntityManager::MainPlayer();
  SetPhoto(ui.skillIcon, skills.empty() ? "" : SkillIcon(skills.front()));
}
void DualTouchNormalSkillCell::Reset() {
  isTouched_ = false;
  LoopViewPoolCell::Reset();
}

static constexpr int held = 8000018;
void DualTouchNormalSkillCell::SkillIconDown() {
  if (skillList_.empty()) return;
  isTouched_ = true;
  PlayUIEffect(held, ui.skillEffect);
}
void DualTouchNormalSkillCell::SkillIconUp() {
  isTouched_ = false;
  StopUIEffect(held, ui.skillEffect);
}

void DualTouchNormalSkillCell::OnUpdate() {
  if (isTouched_) TryAttack();
}
void DualTouchNormalSkillCell::TryAttack() {
  // Clicks and holding share this half-second gap. If the press strikes at 10.02, the click at
  // 10.1 does nothing, and holding strikes again from 10.52.
  if (!owner_ || !ConditionReturn() || FrameClock::Now() - enterTime_ < 0.5) return;
  enterTime_ = FrameClock::Now();
  if (owner_->Target()) BehaviorBufferManager::FightBack();
  else BehaviorBufferManager::UseBehaviorBuffer(BehaviorBufferType::BehaviorBufferTypeNormalSkill);
}
bool DualTouchNormalSkillCell::ConditionReturn() {
  if (DualTouchUtils::IsNoClickState()) return false;
  if (!initUse) return true;
  const Row<TricksMainCfg> style =
      ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(MainPlayer()->Get(prop::Faction));
  // A style that has no row, or has attacks of its own, can strike as it is. With an empty
  // AttackList this try only asks for skillFaction_, and the strike is left to a later one.
  if (!style || !style->AttackList.empty()) return true;
  Send(TryStyle{.style = skillFaction_});
  isClick = true;
  return false;
}
