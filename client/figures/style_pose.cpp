/*
 * Builds client figures of the player in a given fighting style and sets which animations a widget
 * plays. FigureInStyle takes the looks from the main player, who must exist, and the weapon and
 * skills from the tables. ShowInPose puts such a figure on a panel's stage, while PlaySkill works
 * on the figure that a widget already has.
 */
#include "figures/style_pose.h"

#include "entity/base/base_entity.h"
#include "figures/render_rotation.h"
#include "figures/render_texture_manager.h"
#include "net/net_object_manager.h"
#include "records/skills.h"
#include "tables/equipment.h"
#include "tables/transfers.h"
#include "tables/tricks.h"

int StrongestWeapon(int weaponType) {  // the table lists stronger weapons later
  const auto strongest = ConfigManager::Get<EquipMainCfgLoader>()->GetMaxWeaponByWeaponType(weaponType);
  return strongest ? strongest->ID : 0;
}

Ref<NetObject> FigureInStyle(int style) {
  Ref<NetObject> player = MainPlayer(), figure = NetObjectManager::CreateClientObject(0);
  for (const char* look : {"RoleKey", "Head", "Sex", "Body"}) figure->SetPropInt(look, player->GetPropInt(look));
  figure->Set(prop::Faction, style);
  auto row = ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(style);
  // A style without a row gets weapon 0, the same value as when no weapon is found.
  figure->Set(prop::Weapon, row ? StrongestWeapon(row->WeaponType) : 0);
  SkillBar bar;
  for (int place = 0; place < 4; ++place)
    bar.skill[size_t(place)] = ConfigManager::Get<TricksPropCfgLoader>()->GetSkillIdByPos(style, place);
  SkillBar::Of(figure).Add(bar);
  return figure;
}

void ShowInPose(const Ref<RenderRotation>& widget, const std::string& panel) {
  if (!widget) return;
  const int style = MainPlayer()->Get(prop::Faction);
  auto show = ConfigManager::Get<TransferShowCfgLoader>()->Getcfg(style);
  UIModelAnimListMember stand, pose;
  stand.stateName = "Stand";
  stand.timeofDuration = 1;
  UIModelAnimInfo movements;
  // The figure below is made with this same faction, so the movements and the figure agree even
  // where the row names another style than the player's.
  movements.faction = show ? show->TricksID : style;
  movements.member = {stand};
  if (show) {
    pose.stateName = Format("Skill_{0}.Action_0", {show->Action});
    pose.effectID = show->Effect;
    // The order is stand, pose, stand. Without a row the figure just stands.
    movements.member.insert(movements.member.end(), {pose, stand});
  }
  widget->m_animInfo = {movements};
  widget->SetRenderObject(RenderTextureManager::RenderMultiEntity(
      FigureInStyle(movements.faction), {0, -1.34f, 4.26f}, {}, panel, false, true));
}

void PlaySkill(RenderRotation& widget, int skill) {
  auto shown = widget.renderObj.As<NetObjectRenderObject>();
  Ref<BaseEntity> entity = shown ? shown->Entity() : nullptr;
  int action = 0;
  // The search also fills in `action`. Row 2 with action 1 plays "Skill_2.Action_1". Nothing
  // happens if the figure has not loaded or lacks the skill.
  const int row = entity ? entity->SearchSkillIndex(skill, action) : -1;
  if (row < 0) return;
  UIModelAnimListMember member;
  member.stateName = Format("Skill_{0}.Action_{1}", {row, action});
  UIModelAnimInfo movements;
  movements.faction = UIModelAnimInfo::anyFaction;
  movements.member = {member};
  // This replaces the widget's movements for good, and looping stays off afterwards. The old
  // animation is stopped so that the new list starts from its beginning.
  widget.m_animInfo = {movements};
  widget.isLoop = false;
  widget.StopPlayAnim();
  widget.StartPlayAnim();
}
