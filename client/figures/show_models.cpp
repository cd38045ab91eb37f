/*
 * Puts models, effects and figures on a panel's own stages and hands the result to the view that
 * displays it. ShowModel chooses by kind and reads an ID from its text argument where one is
 * needed. Figures placed by the table of bosses go through the first ShowSomebody, which makes a
 * new client object for the ID. The requests ask for the doubled picture size and name the panel,
 * by which their stages are cleared later.
 */
#include "figures/show_models.h"

#include "base/text.h"
#include "core/assets/asset_load_manager.h"
#include "effects/effect_manager.h"
#include "figures/render_texture_manager.h"
#include "net/net_object_manager.h"
#include "tables/bosses.h"
#include "tables/companions.h"
#include "tables/effects.h"
#include "ui/widgets/shortcuts.h"

using Stages = RenderTextureManager;

// `view` has to exist here and in ShowEffect, since both use it unchecked. ShowModel tests it
// first.
void ShowFigure(const Ref<RenderRotation>& view, const Ref<NetObject>& figure, const std::string& panel) {
  constexpr Vec3 aboveTheEdge{0, 0.12f, 0};
  view->SetRenderObject(Stages::RenderMultiEntity(figure, aboveTheEdge, Vec3(0), panel, true, true));
}

void ShowEffect(const Ref<RenderRotation>& view, int id, const std::string& panel) {
  // Without a row for the ID the view keeps what it showed before.
  if (auto effect = ConfigManager::Get<EffectCfgLoader>()->GetConfig(id))
    view->SetRenderObject(
        Stages::RenderMultiTemplate(Format(EffectManager::effectBundlePath, {LowerCase(effect->AssetName)}),
            effect->AssetName, effect->ShowPositionVec3, effect->ShowRotationVec3, panel, false, true, true));
}
static void ShowPlainModel(const Ref<RenderRotation>& view, const std::string& model, const std::string& panel) {
  view->SetRenderObject(Stages::RenderMultiTemplate(
      Format("models/mdl_{0}.bundle", {model}), model, Vec3(0), Vec3(0), panel, true, false, true));
}
void ShowGift(const Ref<RenderRotation>& view, const std::string& model, const std::string& panel, Vec3 place) {
  if (view)
    view->SetRenderObject(Stages::RenderMultiTemplate(
        Format(EffectManager::effectBundlePath, {model}), model, place, Vec3(0), panel, true, false, true));
}

// `name` is a figure and an animation, as "4500001@dance"
static bool HasAnimation(std::string name) {
  // "4500001@dance" is looked up as "animations/anim_4500001_dance.bundle". ShowSomebody drops a
  // name that has no such bundle.
  std::ranges::replace(name, '@', '_');
  return !name.empty() && AssetLoadManager::IsPartOfGame("animations/anim_" + LowerCase(name) + ".bundle");
}

static void ShowSomebody(const Ref<RenderRotation>& view, int id, const std::string& panel, Vec3 place, Vec3 turn,
    const std::string& column, const std::string& animation = {}) {
  // A zero position counts as a missing entry. That is only logged, and the figure is shown at
  // zero all the same.
  if (place == Vec3(0)) LogInfo("No BossCloneCfg " + column + ":" + std::to_string(id));
  // An ID with a row in this table overrides the caller's turn.
  if (ConfigManager::Get<CommonModelCfgLoader>()->GetConfig(id)) turn = Vec3(0);
  Ref<NetObject> figure = NetObjectManager::CreateClientObject(id);
  if (HasAnimation(animation)) figure->Set(prop::SpecialShowAnim, animation);
  view->SetRenderObject(Stages::RenderMultiEntity(figure, place, turn, panel, false, true));
}
void ShowNpc(const Ref<RenderRotation>& view, int id, const std::string& panel, Vec3 turn) {
  SetActive(view, true);
  if (view) ShowSomebody(view, id, panel, ConfigManager::Get<BossCloneLoader>()->GetRenderPos(id), turn, "");
}
static void ShowSomebody(
    const Ref<RenderRotation>& view, int id, const std::string& panel, Seen seen, const std::string& animation) {
  const auto table = ConfigManager::Get<BossCloneLoader>();
  if (seen == Seen::Whole)
    ShowSomebody(view, id, panel, table->GetRenderPos(id), Vec3(1, 0, -1), "RenderPos", animation);
  else ShowSomebody(view, id, panel, table->GetRenderHalfPos(id), Vec3(1, 0, 0), "HalfRenderPos", animation);
}

void ShowModel(const Ref<RenderRotation>& view, int kind, const std::string& argument, const std::string& panel,
    Seen seen, const std::string& animation) {
  if (!view) return;
  // The range test relies on Model and Figure being the ends of the kinds handled below. Any other
  // kind hides the view and reaches the default branch.
  SetActive(view, kind >= int(ShowKind::Model) && kind <= int(ShowKind::Figure));
  switch (ShowKind(kind)) {
    case ShowKind::Model: ShowPlainModel(view, argument, panel); break;
    case ShowKind::Effect: ShowEffect(view, ParseInt(argument), panel); break;
    case ShowKind::Player: ShowFigure(view, MainPlayer(), panel); break;
    case ShowKind::Figure: ShowSomebody(view, ParseInt(argument), panel, seen, animation); break;
    default: break;
  }
}
