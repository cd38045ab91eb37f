#include "kits/activities/showcase.h"

#include "records/skills.h"
#include "tables/equipment.h"
#include "tables/tricks.h"
#include "ui/widgets/shortcuts.h"

static Ref<NetObject> PlayerWearing(int body) {
  Ref<NetObject> figure = NetObjectManager::CreateClientObject(0);
  for (const char* property : {"RoleKey", "Head", "Sex", "Weapon", "Faction"})
    figure->SetPropInt(property, MainPlayer()->GetPropInt(property));
  figure->SetPropInt("Body", body);
  return figure;
}

// In a fighting style, with its best weapon, showing its skills.
static Ref<NetObject> PlayerFighting(int style) {
  Ref<NetObject> figure = PlayerWearing(MainPlayer()->GetPropInt("Body"));
  figure->SetPropInt("Faction", style);
  if (auto fights = ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(style))
    if (auto weapon = ConfigManager::Get<EquipMainCfgLoader>()->GetMaxWeaponByWeaponType(fights->WeaponType))
      figure->SetPropInt("Weapon", weapon->ID);
  SkillBar bar;
  for (int place = 0; place < 4; ++place)
    bar.skill[size_t(place)] = ConfigManager::Get<TricksPropCfgLoader>()->GetSkillIdByPos(style, place);
  SkillBar::Of(figure).Add(bar);
  return figure;
}

void Showcase::Show(const Ref<RenderRotation>& view, const ShownModel& model, const std::string& panel) {
  using enum UIMODEL_SHOWTYPE;
  const bool isShown = model.showType == MODEL || model.showType == EFFECT || model.showType == PLAYER ||
      model.showType == NPC || model.showType == FACTION;
  SetActive(view, isShown);
  if (!view || !isShown) return;
  const std::string what = ForPlayer(model);
  const bool isSame = std::exchange(shown_[view.get()], {model.showType, what}) == std::pair(model.showType, what);
  if (isSame && view->renderObj && !view->renderObj->IsDisposed) return;
  if (model.showType != PLAYER && model.showType != FACTION)
    return ShowModel(view, int(model.showType), what, panel, Seen::Whole);
  const bool isStyle = model.showType == FACTION;
  Ref<NetObject>& figure = wearing_[{isStyle, ParseInt(what)}];
  if (!figure) figure = isStyle ? PlayerFighting(ParseInt(what)) : PlayerWearing(ParseInt(what));
  ShowFigure(view, figure, panel);
}
