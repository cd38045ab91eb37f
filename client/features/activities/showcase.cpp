/*
 * Shows a model in a render view; for the PLAYER type it is a copy of the main player with another
 * body. Such figures are kept by body in wearing_, so a later call reuses one with the properties
 * it copied when it was made.
 */
#include "features/activities/showcase.h"

#include "ui/widgets/shortcuts.h"

static Ref<NetObject> PlayerWearing(int body) {
  Ref<NetObject> figure = NetObjectManager::CreateClientObject(0);
  for (const char* property : {"RoleKey", "Head", "Sex", "Weapon", "Faction"}) figure->SetPropInt(property, MainPlayer()->GetPropInt(property));
  // Body is not among the copied properties, because the figure wears the one on offer.
  figure->SetPropInt("Body", body);
  return figure;
}

void Showcase::Show(const Ref<RenderRotation>& view, const ShownModel& model, const std::string& panel) {
  using enum UIMODEL_SHOWTYPE;
  const bool isShown = model.showType == MODEL || model.showType == EFFECT || model.showType == PLAYER || model.showType == NPC;
  // Other types hide the view, so that no earlier model stays visible.
  SetActive(view, isShown);
  if (!view || !isShown) return;
  const std::string what = ForPlayer(model);
  if (model.showType != PLAYER) return ShowModel(view, int(model.showType), what, panel, Seen::Whole);
  Ref<NetObject>& figure = wearing_[ParseInt(what)];
  if (!figure) figure = PlayerWearing(ParseInt(what));
  ShowFigure(view, figure, panel);
}
