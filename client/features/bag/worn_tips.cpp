/*
 * The tips of a worn piece are put together here for callers that bring their own way to take it
 * off. The slot's level, the piece's limit and its kind decide which button is added, and the
 * helpers above ShowWornTips carry out strengthening and refining.
 */
#include "features/bag/worn_tips.h"

#include "records/equipment.h"
#include "records/functions.h"
#include "tables/equipment.h"
#include "ui/buttons/locked_functions.h"
#include "things/equip_check.h"
#include "things/worn_things.h"
#include "ui/openings/forge.h"

static void Intensify(int place, int weaponType) {
  if (IsLocked("CityFunctionIconUIPanel", "StrongBtn")) return;
  ClosePanel("EquipContrastPanel");
  OpenPanel(SeeForge{.page = "EquipIntensifyPanel", .slot = place, .weaponType = weaponType});
}
static void Refine(const Ref<NetObject>& wing) {
  auto row = FindPiece(wing->ConfigID());
  if (!row) return;
  if (row->IsAddTime) return GameItemUtil::ShowSystemMessageByLanguage("text_ui_wing_up");
  OpenPanel(SeeWings{.page = "WingRefiningPanel"});
}
static bool HasRefining() {  // until the server has opened what takes its place
  constexpr int successor = 43;
  return FunctionStates::Find(MainPlayer(), successor)->status == 0;
}

void ShowWornTips(const Ref<NetObject>& piece, const TipsCallBack& takeOff) {
  const std::string kind = piece->Get(prop::EquipType);
  // The level belongs to the place, not to the piece. With the place at level 12, a piece that
  // allows 15 can still be strengthened there, while one that allows 10 can't.
  const int place = GameItemUtil::GetIDforEquipType(kind), level = PartLevels::Find(MainPlayer(), place)->level;
  // The actions run after this function has returned, so they hold copies of the place and of the
  // reference to the piece.
  if (level < piece->GetPropInt("MaxPartValue"))
    TipsUtil::ShowTipsByTwoCallback(piece, BUTTON_CONTENT::Unload, takeOff, BUTTON_CONTENT::Intensify,
        {piece.get(), [place, piece] { Intensify(place, piece->Get(prop::WeaponType)); }});
  else if (kind == "Wing" && HasRefining())
    TipsUtil::ClickWing(
        piece, {BUTTON_CONTENT::Unload, BUTTON_CONTENT::Refine}, {takeOff, {piece.get(), [piece] { Refine(piece); }}});
  else TipsUtil::ShowTipsByOneCallback(piece, BUTTON_CONTENT::Unload, takeOff);
}
