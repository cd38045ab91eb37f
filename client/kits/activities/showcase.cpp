/*
 * Puts a reward's model on a stage, building as little as possible. Show settles whether the kind
 * of model can be staged, skips a view that already holds the same thing, and then hands over to
 * the drawing for an NPC, a plain model or a dressed figure.
 */
#include "kits/activities/showcase.h"

#include "figures/style_pose.h"
#include "ui/widgets/shortcuts.h"

// The clothes come from `body`, while the other looks are copied from the player at this moment.
// Show keeps the figure, so later changes of the player don't reach it.
static Ref<NetObject> PlayerWearing(int body) {
  Ref<NetObject> figure = NetObjectManager::CreateClientObject(0);
  for (const char* property : {"RoleKey", "Head", "Sex", "Weapon", "Faction"})
    figure->SetPropInt(property, MainPlayer()->GetPropInt(property));
  figure->Set(prop::Body, body);
  return figure;
}

void Showcase::Show(
    const Ref<RenderRotation>& view, const ShownModel& model, const std::string& panel, Vec3 turnOfOthers) {
  using enum UIMODEL_SHOWTYPE;
  const bool isShown = model.showType == MODEL || model.showType == EFFECT || model.showType == PLAYER ||
      model.showType == NPC || model.showType == FACTION;
  SetActive(view, isShown);
  if (!view || !isShown) return;
  const std::string what = ForPlayer(model);
  // Stores the new content and compares the old one in a single step. A disposed render object
  // still forces a new drawing below, even if the content is equal.
  const bool isSame = std::exchange(shown_[view.get()], {model.showType, what}) == std::pair(model.showType, what);
  if (isSame && view->renderObj && !view->renderObj->IsDisposed) return;
  if (model.showType == NPC) return ShowNpc(view, ParseInt(what), panel, turnOfOthers);
  if (model.showType != PLAYER && model.showType != FACTION)
    return ShowModel(view, int(model.showType), what, panel, Seen::Whole);
  const bool isStyle = model.showType == FACTION;
  // The flag keeps body 3 and style 3 apart, which would otherwise share one figure.
  Ref<NetObject>& figure = wearing_[{isStyle, ParseInt(what)}];
  if (!figure) figure = isStyle ? FigureInStyle(ParseInt(what)) : PlayerWearing(ParseInt(what));
  ShowFigure(view, figure, panel);
}
