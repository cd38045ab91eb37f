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
  UnInitCell();
  faction = style;
  owner = EntityManager::MainPlayer();
  player = MainPlayer();
  cfg = FindSkill(skill);
  SetPhoto(ui.skillIcon, SkillIcon(skill));
  SetActive(ui.locakButton, isOpen);
  player->RegisterRecordChange(CoolDowns::Record, {this, &DualTouchSkillCell::OnEventChange});
  if (!cfg) return;
  if (IsDefenseSkill()) TakeGuard();
  skillOperation = DualTouchUtils::CreateSkillOperation(SkillOperationType(cfg->SkillUseType));
  if (skillOperation) skillOperation->OnInit(this, cfg);
  RefreshCD();
}
void DualTouchSkillCell::UnInitCell() {
  if (Ref<SkillOperationBase> operation = std::exchange(skillOperation, nullptr)) operation->OnLevel();
  if (player) {
    player->UnregisterRecordChange(CoolDowns::Record, {this, &DualTouchSkillCell::OnEventChange});
    player->UnregisterRecordChange(Buffs::Record, {this, &DualTouchSkillCell::BufferRecChange});
  }
  owner = nullptr;
  player = nullptr;
  cfg = nullptr;
  if (std::exchange(defenseImage, nullptr)) ShowGuard(false);
  cooldown = guard = {};
  m_isSkillCd = false;
}
void DualTouchSkillCell::Reset() {
  UnInitCell();
  LoopViewPoolCell::Reset();
}

bool DualTouchSkillCell::IsDefenseSkill() const { return cfg && cfg->ID == defenseSkill; }
void DualTouchSkillCell::ShowGuard(bool shows) {  // the guard skill's golden ring
  SetActive({node, "directon_press_bg_ico"}, shows);
  SetActive({node, "cd_1"}, shows);
}
void DualTouchSkillCell::TakeGuard() {
  ShowGuard(true);
  if (Ref<Node> ring = node->Find("cd_1")) defenseImage = ring->Get<Image>();
  player->RegisterRecordChange(Buffs::Record, {this, &DualTouchSkillCell::BufferRecChange});
  defenseTime = GetDefenseTime();
}
int64_t DualTouchSkillCell::GetDefenseTime() const {
  Ref<RuleCfg> found = FindRule(Named::OnGuard);
  for (const char* name : {"raise", "flow_time"}) {
    const RuleList inner = found ? found->FindChildByExecute(name) : RuleList();
    found = inner.empty() ? nullptr : inner.front();
  }
  return found ? ParseLong(found->GetProp("time")) : 0;
}

// ---- cool-downs

void DualTouchSkillCell::RefreshCD() {
  for (const CoolDowns& its : CoolDowns::Of(player))
    if (its.category == cfg->CoolDownCategory) cooldown = {its.start, its.end};
  m_isSkillCd = cooldown.Holds(ServerTimeManager::GetServerTime());
}
void DualTouchSkillCell::OnEventChange(
    Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int row, int, const Variant&) {
  using enum NetObjectRecordChangeTypes;
  if (!cfg) return;
  if (change == Clear) {
    cooldown = {};
    m_isSkillCd = false;
  }
  if (change == AddRow || change == SetValue) CdDeal(row);
}
// Shows the cool-down that all skills share only if the skill has none of its own.
void DualTouchSkillCell::CdDeal(int row) {
  const CoolDowns its = CoolDowns::Of(player)[row];
  if (its.category == cfg->CoolDownCategory) {
    m_isSkillCd = true;
    if (its.category == CoolDowns::OfAll) return;
  } else if (its.category != CoolDowns::OfAll || m_isSkillCd || cfg->NoPubCoolDown >= 1) {
    return;
  }
  cooldown = {its.start, its.end};
}
void DualTouchSkillCell::BufferRecChange(
    Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int row, int, const Variant&) {
  if (change != NetObjectRecordChangeTypes::AddRow || Buffs::Of(player)[row].buff != Named::OnGuard) return;
  guard.start = ServerTimeManager::GetServerTime();
  guard.end = guard.start + defenseTime;
}

// ---- every frame

void DualTouchSkillCell::OnUpdate() {
  Draw(ServerTimeManager::GetServerTime());
  if (Ref operation = skillOperation; operation && operation->IsEntry) operation->OnUpdate();
}
void DualTouchSkillCell::Draw(int64_t now) {
  if (defenseImage && guard.Holds(now)) defenseImage->fillAmount = guard.Left(now);
  const bool isCooling = cfg && cooldown.Holds(now);
  SetActive(ui.cdImage, isCooling);
  SetActive(ui.cdText, isCooling);
  if (!isCooling) return;
  const float left = cooldown.Left(now);
  const int seconds = int((cooldown.end - now + 999) / 1000);
  if (ui.cdImage) ui.cdImage->fillAmount = left;
  if (defenseImage) defenseImage->fillAmount = 1 - left;
  SetText(ui.cdText, seconds);
  if (seconds == 1) m_isSkillCd = false;
}

// ---- touches

void DualTouchSkillCell::SkillIocnClick() {
  constexpr int clicked = 8000003;
  if (cfg && owner && !(owner->HasSmart() && owner->SkillIsCoolDown(cfg->ID)))
    PlayUIEffect(clicked, ui.clickEffect, SortTypeEnum::FRONT, true);
}
void DualTouchSkillCell::SkillLockClick() { GameItemUtil::ShowSystemMessageByLanguage("system_91000024"); }
void DualTouchSkillCell::SkillLockLongPress(int, Ref<Node> overlay) {
  DualTouchUtils::SkillLockLongPress(KeyOf(overlay, "skill_"));
}

bool DualTouchSkillEventCell::Passes() {
  if (DualTouchUtils::IsNoClickState()) return false;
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
  for (size_t i = 0; i < cell.size(); ++i)
    if (i != aimsNowhere && cell[i]) cell[i]->Hand(touch, event);
}

// ---- the normal attack

void DualTouchNormalSkillCell::InitCell(const std::vector<int>& skills, int style) {
  skillList = skills;
  m_skillFaction = style;
  owner = EntityManager::MainPlayer();
  SetPhoto(ui.skillIcon, skills.empty() ? "" : SkillIcon(skills.front()));
}
void DualTouchNormalSkillCell::Reset() {
  isTouched_ = false;
  LoopViewPoolCell::Reset();
}

static constexpr int held = 8000018;
void DualTouchNormalSkillCell::SkillIconDown() {
  if (skillList.empty()) return;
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
  if (!owner || !ConditionReturn() || FrameClock::Now() - enterTime < 0.5) return;
  enterTime = FrameClock::Now();
  if (owner->Target()) BehaviorBufferManager::FightBack();
  else BehaviorBufferManager::UseBehaviorBuffer(BehaviorBufferType::BehaviorBufferTypeNormalSkill);
}
bool DualTouchNormalSkillCell::ConditionReturn() {
  if (DualTouchUtils::IsNoClickState()) return false;
  if (!initUse) return true;
  const Row<TricksMainCfg> style =
      ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(MainPlayer()->Get(prop::Faction));
  if (!style || !style->AttackList.empty()) return true;
  Send(TryStyle{.style = m_skillFaction});
  isClick = true;
  return false;
}
