/*
 * Assigns an entity's skills to rows of animation clips, loads these and plays them. Row 0 holds
 * the normal attacks one after another, and the skill in slot n has row n + 1. UpdateSkillActions
 * refills the rows after a change and starts LoadSkillActions, which applies the clips once they
 * have arrived. SearchSkillIndex turns a skill into its row, and PlaySkillAction takes a row and
 * an action. Three members steer this: the changed flag, the editing flag and the controller.
 */
#include "entity/base/base_entity.h"
#include "entity/registry/entity_default_prop_manager.h"
#include "tables/creation.h"
#include "tables/skills.h"

// The skills of an entity, and their animation clips.

// ---- the skills

bool EntitySkills::HasSkill(int skill) const {
  return std::ranges::count(normalSkillIndex_, skill) > 0 || std::ranges::count(skillIndex_, skill) > 0;
}
void EntitySkills::SetSkillIndex(int slot, int skill) {
  if (slot < 0 || slot >= int(skillIndex_.size())) return LogError(Format("SetSkillIndex error: {0}", {node->name}));
  // A skill already held in either list is ignored, so it has one place only.
  if (!HasSkill(skill)) skillIndex_[size_t(slot)] = skill;
}
void EntitySkills::SetNormalSkillIndex(int slot, int skill) {
  if (slot < 0 || slot >= MAX_NORMAL_SKILL_NUM) return LogError(Format("SetNormalSkillIndex error: {0}", {node->name}));
  if (!HasSkill(skill)) normalSkillIndex_[size_t(slot)] = skill;
}

// Returns the row of a skill for the fighting style shown when the player creates a character. Its rows are fixed.
static int CreateRoleDeal(int skill, int row) {
  switch (skill) {
    case 6308: return 2;
    case 6508: return 4;
    case 6608: return 1;
    case 6808: return 3;
    default: return row;
  }
}

int EntitySkills::SearchSkillIndex(int skill, int& action) {
  auto row = FindSkill(skill);
  if (!row) {
    LogWarning(Format("do not find {0} in SkillMainCfg", {skill}));
    return -1;
  }
  int found = 0;
  if (row->SkillStyle != 0) {
    auto slot = std::ranges::find(skillIndex_, skill);
    found = slot == skillIndex_.end() ? -1 : 1 + int(slot - skillIndex_.begin());
    if (found < 0)
      LogWarning(
          Format("skillID:{0},Is NpcEntity:{1},NPCID:{2}", {skill, bool(node->GetByName("NpcEntity")), ConfigID()}));
  } else if (auto start = skillStartIndex_.find(skill); start != skillStartIndex_.end()) {
    // If the first attack has 3 clips, the second starts at 3, and its action 1 becomes 4.
    action += start->second;
  }
  // This also replaces a -1 from above, so the four fixed skills get a row even without a slot.
  return netObject->Get(prop::Faction) == 2000 ? CreateRoleDeal(skill, found) : found;
}

void EntitySkills::PlaySkillAction(int skill, int action) {
  // The states lie in one flat list, so `skill` is a row here, not a skill ID. A row of -1 gives a
  // negative place and is refused below.
  const int place = skill * SkillClips::actions + action;
  if (!CanPlayAnimation()) return;
  if (place < 0 || place >= SkillClips::places)
    return LogWarning(Format("skillID:{0},s_skillActionStateNames Length:{1},skillActionIndex{2}",
        {CurrentSkillID(), SkillClips::places, place}));
  StopMoveInternal();
  // The state names are built once, on first use, and shared by all entities.
  static const std::vector<StateName> states = [] {
    std::vector<StateName> names;
    for (int i = 0; i < SkillClips::places; ++i) names.push_back(SkillClips::StateOf(i));
    return names;
  }();
  AskIfPlaying([this, state = states[size_t(place)]](Animator& a) {
    a.CrossFade(state, 0.02f, ANIMATION_LAYER_SKILL, 0.0f);
    IsUsingSkillAction = true;
  });
}

// ---- their clips

std::string EntitySkills::ForItsSex(std::string name) {
  const bool isPet = Script() == "Pet";
  if (!isPet && !Self()->IsPlayer()) return name;
  // A pet's sex comes from the defaults of its config ID, a player's from its net object. Sex 1
  // turns "girl_run" into "boy_run"; other values do the reverse.
  const int sex =
      isPet ? EntityDefaultPropManager::GetDefaultIntProperty(ConfigID(), "Sex") : netObject->Get(prop::Sex);
  return sex == 1 ? ReplaceAll(std::move(name), "girl", "boy") : ReplaceAll(std::move(name), "boy", "girl");
}

void EntitySkills::FillClips() {
  auto actions = ConfigManager::Get<SkillActionCfgLoader>();
  // The old skills must go before InitSkillIndex: the setters skip skills that are already held,
  // and ones no longer used would linger.
  skillIndex_.fill(0);
  normalSkillIndex_.fill(0);
  skillStartIndex_.clear();
  InitSkillIndex();
  int place = 0;
  // `place` runs on across the attacks and isn't reset, so their clips share row 0 without gaps.
  // Empty slots take no room.
  for (int skill : normalSkillIndex_) {
    if (skill <= 0) continue;
    skillStartIndex_[skill] = place;
    for (const std::string& clip : actions->GetActionList(skill)) clips_.SetSkillAction(0, place++, ForItsSex(clip));
  }
  for (int slot = 0; slot < int(skillIndex_.size()); ++slot) {
    if (skillIndex_[size_t(slot)] <= 0) continue;
    if (auto row = actions->GetValue(skillIndex_[size_t(slot)]))
      for (int action = 0; const std::string& clip : row->Actions())
        clips_.SetSkillAction(slot + 1, action++, ForItsSex(clip));
  }
  const Creation creation = Creation::Of(*netObject);  // events may change how their NPCs stand
  clips_.SetStandOver(creation.object ? creation.object->GetProp("standchange") : "");
  clips_.SetSpecialShow(netObject->Get(prop::SpecialShowAnim));
}

void EntitySkills::UpdateSkillActions() {
  // If a load is running or the controller is missing, the flag stays set and a later call tries
  // again.
  if (!skillActionRecordChanged_ || editingSkillActions_ || !overrideController_) return;
  skillActionRecordChanged_ = false;
  FillClips();
  // Unchanged clips need no loading, so they count as loaded at once.
  if (clips_.HasChanged()) StartRoutine(LoadSkillActions());
  else skillActionLoaded_ = true;
}

void EntitySkills::OnDisable() {  // this ends LoadSkillActions
  // An interrupted load never reaches its end, so the change is marked again for the next
  // UpdateSkillActions.
  if (std::exchange(editingSkillActions_, false)) skillActionRecordChanged_ = true;
}

// Loads the clips. The animator is locked meanwhile, so that no skill starts without its clips.
Routine EntitySkills::LoadSkillActions() {
  // Keeps UpdateSkillActions from refilling the clips while this routine waits for them.
  editingSkillActions_ = true;
  // After 10 seconds, the wait is given up, and the routine goes on with the clips that have
  // arrived.
  for (const double begin = FrameClock::Now(); !clips_.HasArrived(); co_await NextFrame()) {
    if (FrameClock::Now() - begin < 10) continue;
    LogError(Format("{0}: Load animation timeout{1}", {node->name, clips_.Pending()}));
    break;
  }
  while (!animator_->IsInitialised()) co_await NextFrame();
  Routine turn = WaitForTurn();
  co_await std::move(turn);
  HeavyJob job;
  editingSkillActions_ = false;
  if (!overrideController_) {  // the player is changing weapons; load again for the new controller
    skillActionRecordChanged_ = true;
    co_return;
  }
  // The controller could have gone during the waits, hence the check just before this use.
  clips_.Apply(*overrideController_, animator_->Current(ANIMATION_LAYER_BASE).clip);
  skillActionLoaded_ = true;
}
