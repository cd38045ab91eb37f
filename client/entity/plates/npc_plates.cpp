/*
 * Fills and updates the plates of NPCs, the health bars of monsters, the flags of camps, and the
 * bar or panel for the player's target. A plate is fetched by its owner's ID, filled and made to
 * follow the entity; later changes find it by the same ID. ChangeHP sorts changes of health into
 * carts, guards of the entrance, and the rest. A monster with a plate in `healths_` needs no
 * target bar, so ChangeSlider and TargetChanged both look there. TargetChanged sets
 * `shownTarget_`, and ChangeSlider moves the bar only for that monster.
 */
#include "core/managers.h"
#include "core/texts/numbers.h"
#include "entity/npcs/npc_entity.h"
#include "entity/npcs/npc_kind.h"
#include "entity/plates/model_top_panel.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "entity/relations/rule_utils.h"
#include "net/server_time_manager.h"
#include "platform/text/outline.h"
#include "platform/widgets/canvas.h"
#include "tables/login.h"
#include "tables/npcs.h"
#include "tables/scene_kind.h"
#include "ui/openings/world.h"

// The plates of NPCs and monsters.

using GameItemUtil::GetCloneCommon;
using GameItemUtil::GetLanguage;

// Both nonzero values put the NPC's plate into `timed_` instead of `people_`.
enum ShowID { None = 0, ShowPanel = 97, Tomb = 99 };  // the values of the npc table that matter for plates

static std::string NameOf(int npc) { return GetLanguage("name_" + std::to_string(npc)); }
static Row<NpcCfg> RowOf(const Ref<BaseEntity>& npc) { return FindNpc(npc->ConfigID()); }
// The property is in percent and sliders take a share: 45 becomes 0.45.
static float HealthOf(const Ref<BaseEntity>& npc) { return npc->netObject->GetPropFloat(prop::HPRatio) / 100; }
static bool HasFlag() {
  return GetCloneCommon() == EventDefine::GangsLeague || GetCloneCommon() == EventDefine::FairyMagicBattlefield;
}

std::string ModelTopPanel::NameAndLevel(const Entity& npc) {
  return NameOf(npc->ConfigID()) + " " +
      GameItemUtil::GetLanguageThenFormat("Level_show", {npc->netObject->Get(prop::Level)});
}

// ---- NPCs

void ModelTopPanel::AddFunctionNpcName(const Entity& npc) {
  auto row = RowOf(npc);
  // An NPC without a table row counts as not timed, so it still gets a plate with its name.
  const bool isTimed = row && (row->ShowID == ShowPanel || row->ShowID == Tomb);
  // Fetch also empties a plate that exists already, so the name and the marks must be set again.
  // The text of timed plates is left to DrawTimed.
  Ref<ModelTopNameCell> cell = (isTimed ? timed_ : people_).Fetch(npc->ID());
  if (!cell) return;
  if (!isTimed) {
    SetText(cell->ui.nameText, NameOf(npc->ConfigID()));
    ShowNpcTask(cell, npc->ConfigID());
  }
  Follow(cell->target, npc);
}

// Shows what an NPC has for the player. The mini-map knows the state, and appends it to the ID.
void ModelTopPanel::ShowNpcTask(const Ref<ModelTopNameCell>& cell, int npc) {
  constexpr int done = 1, waiting = -2;
  // The list carries the question and the answer. For NPC 1001 with status 1 it comes back as
  // {1001, 1}, which shows `success` and hides `accept`; a status of 0 hides both.
  PooledList task{npc};
  CallPanel("MapNavigationUIPanel", "GetNpcStatusDic", task);
  const auto [who, status] = ArgumentsAs<int, int>(task);
  // SetActive would not be enough here: the follower switches its listed children on at each
  // update while the NPC is seen, so a hidden mark must also leave its list.
  cell->target->SetUiFollow(cell->ui.success, status == done);
  cell->target->SetUiFollow(cell->ui.accept, status == waiting);
}
void ModelTopPanel::RefreshTask() {
  people_.ForEach([&](int64_t id, const Ref<ModelTopNameCell>& cell) {
    if (Entity npc = EntityManager::GetEntity(id)) ShowNpcTask(cell, npc->ConfigID());
  });
}

// ---- plates that show how long something lasts

static std::string TimeUntil(int64_t end) {
  // Both times are in milliseconds: 90000 left gives 90 seconds. They are subtracted before the
  // conversion, because a float is too coarse for a whole timestamp.
  return GameItemUtil::TimeFloatParseString(float(end - ServerTimeManager::GetServerTime()) / 1000);
}

static std::string BossTime(int boss) {
  PooledList time{boss};
  CallManager("SceneDataManager", "GetBossNextTime", time);
  const auto [who, left] = ArgumentsAs<int, std::string>(time);
  return left;
}

void ModelTopPanel::DrawTimed(ModelTopNameCell& cell, const Entity& npc) {
  auto row = RowOf(npc);
  // Here the upper text is a fixed label and the name's place shows the time left. Reset has
  // hidden the label, so it must be switched on.
  if (row && row->ShowID == ShowPanel) {
    SetText(cell.ui.nameEffectText, GetLanguage("text_new_add_0754"));
    SetActive(cell.ui.nameEffectText, true);
    return SetText(cell.ui.nameText, TimeUntil(npc->netObject->Get(prop::LifeTimeNPC)));
  }
  // Recording the boss is what makes IsContainByBossID return true for it.
  const int boss = int(npc->netObject->Get(prop::MasterID));
  buriedBosses_.push_back(boss);
  // The NPC's own name is a pattern: {0} becomes the boss's name and {1} its time.
  SetText(cell.ui.nameText, Format(NameOf(npc->ConfigID()), {NameOf(boss), BossTime(boss)}));
}

// ---- characters that only this client has

void ModelTopPanel::AddSightSeeingNpcName(const Entity& figure) {
  if (!figure->netObject->GetPropBool(prop::IsPlayer)) return;
  Ref<Node> root = figure->FindBindPointTransform("Root");
  // The key is "sightid", not the entity's ID, so the plate must be looked up and removed by that
  // number.
  Ref<ModelTopNameCell> cell = root ? sights_.Fetch(figure->netObject->GetPropInt("sightid")) : nullptr;
  if (!cell) return;
  SetText(cell->ui.nameText,
      Format("<color=#00FF00FF>{0}</color>", {ConfigManager::Get<RoleRandomNameCfgLoader>()->RandomRoleName()}));
  // The cell comes from a pool and may have its outline already; GetOrAdd avoids a second one.
  cell->ui.nameText->node->GetOrAdd<Outline>();
  // The anchor is made once per figure, 0.3 above the head's position at that moment. It hangs on
  // the root, so it moves with the figure but not with later movements of the head.
  Ref<Node> anchor = root->FindChild("Piovt");
  if (!anchor) {
    anchor = ::Scene::Add("Piovt", root);
    anchor->SetPosition(figure->FindBindPoint("head_01")->Position() + Vec3(0, 0.3f, 0));
  }
  // Without a range the follower would never move the plate.
  cell->target->range = ui.m_range;
  cell->target->FollowTransform(anchor);
}

// ---- flags of camps: only one of the model's three parts is visible

void ModelTopPanel::SetFlag(const Entity& npc) {
  const Ref<Node> model = npc->AvatarModel();
  std::array<Ref<Node>, 3> parts;
  for (int i = 0; i < 3; ++i) {
    parts[size_t(i)] = model ? model->FindChild("320016_0" + std::to_string(i + 1)) : nullptr;
    // A model that lacks one of the parts is left as it is, and gets no plate here.
    if (!parts[size_t(i)]) return;
  }
  // Camps 0 and 3 show the first part, 4 the second, 5 the third. In FairyMagicBattlefield, camp 4
  // thus shows "320016_02" and the text "name_3014007_red". Any other camp leaves the parts alone
  // and empties the name.
  const bool isFairy = GetCloneCommon() == EventDefine::FairyMagicBattlefield;
  const int camp = npc->netObject->Get(prop::Camp),
            shown = camp == 0 || camp == 3 ? 0
      : camp == 4                          ? 1
      : camp == 5                          ? 2
                                           : -1;
  constexpr const char* fairy[] = {"name_3014007", "name_3014007_red", "name_3014007_blue"};
  constexpr const char* league[] = {"name_3003819_1", "name_3003819_2", "name_3003819_3"};
  if (shown >= 0)
    for (int i = 0; i < 3; ++i) parts[size_t(i)]->SetActive(i == shown);

  // Fetch would empty a plate that exists, including its quest marks, so it is called only if
  // there is none.
  Ref<ModelTopNameCell> cell = people_.Find(npc->ID());
  if (!cell) {
    cell = people_.Fetch(npc->ID());
    if (!cell) return;
    Follow(cell->target, npc);
  }
  SetText(cell->ui.nameText, shown < 0 ? "" : GetLanguage((isFairy ? fairy : league)[shown]));
}

void ModelTopPanel::ChangeCamp(Entity npc) {
  if (HasFlag()) SetFlag(npc);
  if (GetCloneCommon() == EventDefine::FourCityWar) SetStrongHoldCampEffect(npc);
}

// ---- health

void ModelTopPanel::ChangeHP(Entity npc) {
  // Carts come first because their own plates show their health. Guards of camp 1 in GrardEntrance
  // report to a panel and never reach the sliders.
  if (npc->netObject->Get(prop::EscortState) >= 1) return ChangeCarState(npc);
  if (GetCloneCommon() == EventDefine::GrardEntrance && npc->netObject->Get(prop::Camp) == 1)
    return TellGuardHealth(npc);
  ChangeSlider(npc);
}

void ModelTopPanel::AddAlwaysNpcHp(const Entity& npc) {
  auto row = RowOf(npc);
  Ref<ModelNpcHpCell> cell = row && row->AlwaysShowHP >= 1 ? healths_.Fetch(npc->ID()) : nullptr;
  if (!cell) return;
  SetSlider(cell->ui.m_hpSlider, HealthOf(npc));
  const bool isEnemy = RuleUtils::IsEnemy(EntityManager::MainPlayer(), npc);
  SetText(cell->ui.name, isEnemy ? "<color=ff0000>" + NameAndLevel(npc) + "</color>" : NameAndLevel(npc));
  Follow(cell->target, npc);
}

void ModelTopPanel::ChangeSlider(const Entity& npc) {
  const float health = HealthOf(npc);
  // A monster with its own plate loses it at 0 health. For others, death hides the target bar only
  // if the player still targets that monster.
  if (auto cell = healths_.Find(npc->ID())) {
    if (health <= 0) healths_.Remove(npc->ID());
    else SetSlider(cell->ui.m_hpSlider, health);
  } else if (health <= 0) {
    if (MainPlayer() && MainPlayer()->Get(prop::Target) == npc->ID()) HideTargetBar();
  } else if (npc->ID() == shownTarget_) {
    SetSlider(ui.m_npcHpSlider, health);
  }
}

void ModelTopPanel::TellGuardHealth(const Entity& npc) {
  auto row = RowOf(npc);
  // Only guards listed in `guards_` are reported, by their model's name and with health as a
  // share.
  if (row && std::ranges::count(guards_, npc->ID()) > 0)
    CallPanel("GuildSculptureUIPanel", "ShowSculptureHp", {row->ModelName, HealthOf(npc)});
}

// ---- the player's target: monsters have a bar over them, players and bosses a panel

void ModelTopPanel::HideTargetBar() {
  // Unfollowing shows all listed children again, so the slider must be hidden after it, not
  // before.
  ui.m_sliderUITarget->UnFollowTransform();
  SetActive(ui.m_npcHpSlider, false);
}

void ModelTopPanel::AddNpcHpAndName(const Entity& npc) {
  if (HealthOf(npc) <= 0) return HideTargetBar();
  SetText(ui.m_npcSliderName, NameAndLevel(npc));
  SetSlider(ui.m_npcHpSlider, HealthOf(npc));
  Follow(ui.m_sliderUITarget, npc);
}

void ModelTopPanel::OpenTargetInfo(const Ref<BaseEntity>& target) {
  if (!FindClass("TargetInfoPanel")) return;
  // The icons are hidden even if no panel opens, as for a player targeted while
  // CrossServerCombatPanel is open. Bosses get the panel regardless of that one.
  CallPanel("CityFunctionIconUIPanel", "HideTopFunctionIcon");
  if (!target->IsPlayer() || !PanelManager::IsOpen("CrossServerCombatPanel"))
    OpenPanel(SeeTarget{.entity = target}, UILAYER::LOW);
}

void ModelTopPanel::TargetChanged(int64_t target) {
  using enum NPC_SCRIPT_TYPE;
  if (!ui.m_sliderUITarget) return;
  // IDs below 1 mean that there is no target: the bar goes, and so does the panel if it is open.
  if (target < 1) {
    HideTargetBar();
    if (!PanelManager::IsOpen("TargetInfoPanel")) return;
    if (!IsFBScene()) CallPanel("CityFunctionIconUIPanel", "SwitchHideTopButton", {true, false});
    return PanelManager::ClosePanel("TargetInfoPanel");
  }
  Entity entity = EntityManager::GetEntity(target);
  if (!entity) return;
  if (entity->IsPlayer()) {
    HideTargetBar();
    return OpenTargetInfo(entity);
  }
  if (!entity.As<NpcEntity>()) return;
  // This comes before the switch, so even a boss whose health is always shown opens no panel.
  if (healths_.Find(target)) return HideTargetBar();
  switch (BaseEntityUtil::GetNpcScriptType(entity)) {
    case ATTACK_NPC_COMMON:
      AddNpcHpAndName(entity);
      shownTarget_ = target;
      break;
    case ATTACK_NPC_BOSS:
      OpenTargetInfo(entity);
      HideTargetBar();
      break;
    case FUNCTION_NPC: HideTargetBar(); break;
    default: break;
  }
}
