/*
 * Cells show a piece of equipment and answer taps with tips whose buttons act on it. setNetObj has
 * to come first, since the actions read the stored piece. From the tips, control goes to taking
 * the piece off, to the panel for strengthening, or to the refining of wings.
 */
#include "features/bag/worn_cells.h"

#include "records/equipment.h"
#include "records/functions.h"
#include "tables/equipment.h"
#include "things/bag_requests.h"
#include "things/worn_things.h"
#include "ui/buttons/locked_functions.h"
#include "ui/effects/play_effect_by_color.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"

REGISTER(RoleBackpackCell);
REGISTER(WeaponCartridgeCell);

void WornCell::setNetObj(const Ref<NetObject>& object) {
  piece = object;
  FillSlot({ui.equip_icon, ui.equip_bg, ui.equip_frame, {}, ui.rankLevel, ui.star}, piece);
}
void WornCell::ShowWearEffect() {
  constexpr int putOn = 8000033;
  PlayUIEffect(putOn, ui.wearEffect, SortTypeEnum::FRONT, true);
}
void RoleBackpackCell::setNetObj(const Ref<NetObject>& object) {
  WornCell::setNetObj(object);
  // A layout without showEffect skips the colour effect. With it the piece must not be null,
  // because its colour is read.
  if (ui.showEffect) TransformUtil::PlayEffectByColor(ui.showEffect->node, piece->Get(prop::Color));
}

static void Intensify() {
  if (IsLocked("CityFunctionIconUIPanel", "StrongBtn")) return;
  ClosePanel("EquipContrastPanel");
  OpenPanel("EquipSelectPanel");
}
static bool HasRefining() {  // until the function that replaces it is open
  constexpr int successor = 43;
  return FunctionStates::Find(MainPlayer(), successor)->status == 0;
}

// Strengthening comes before refining. If a wing allows level 10 and its slot has level 9, the
// tips offer to strengthen it. At level 10 they offer refining while that exists, and other pieces
// can then only be taken off.
void RoleBackpackCell::ClickIcon() {
  const std::string kind = piece->Get(prop::EquipType);
  const int place = GameItemUtil::GetIDforEquipType(kind), level = PartLevels::Find(MainPlayer(), place)->level;
  const TipsCallBack takeOff{this, &RoleBackpackCell::TakeOff};
  if (level < piece->GetPropInt("MaxPartValue"))
    TipsUtil::ShowTipsByTwoCallback(
        piece, BUTTON_CONTENT::Unload, takeOff, BUTTON_CONTENT::Intensify, {this, [] { Intensify(); }});
  else if (kind == "Wing" && HasRefining())
    TipsUtil::ClickWing(
        piece, {BUTTON_CONTENT::Unload, BUTTON_CONTENT::Refine}, {takeOff, {this, &RoleBackpackCell::Refine}});
  else TipsUtil::ShowTipsByOneCallback(piece, BUTTON_CONTENT::Unload, takeOff);
}
void RoleBackpackCell::ClickIconRoleMain() {
  if (piece->Get(prop::EquipType) == "Wing") TipsUtil::ClickWing(piece);
  else TipsUtil::OnlyShowTipsByNetObj(piece);
}
void RoleBackpackCell::TakeOff() {
  // The player is asked only about a piece with all three suit values above 0.
  const bool isOfSuit =
      piece->Get(prop::SuitID) > 0 && piece->Get(prop::ForgingID) > 0 && piece->Get(prop::SuitLevel) > 0;
  // The callback holds its own reference to the piece, so it still moves the right one if the cell
  // shows another piece before the player answers.
  const Callback<void()> move{piece.get(), [piece = piece] { GameItemUtil::PutDownEquip(piece); }};
  // A negative result means that the bag has no free place. The question is then left out and
  // PutDownEquip is called directly.
  if (isOfSuit && BagRequests::FreePlace(VIEW_ID_EQUIP_BAG) >= 0)
    GameItemUtil::CommonMessage(move, GameItemUtil::GetLanguage("text_suitchange"));
  else move();
}
void RoleBackpackCell::Refine() {
  auto row = FindPiece(piece->ConfigID());
  if (!row) return;
  // Pieces with IsAddTime set get a message instead of the panel.
  if (row->IsAddTime) return GameItemUtil::ShowSystemMessageByLanguage("text_ui_wing_up");
  OpenPanel("WingSelectPanel", UILAYER::NORMAL, {"WingRefiningPanel"});
}

void WeaponCartridgeCell::ClickIcon() {
  // A kept weapon isn't worn, so its tips have no button to take it off.
  TipsUtil::ShowTipsByOneCallback(piece, BUTTON_CONTENT::Intensify, {this, [] { Intensify(); }});
}
void WeaponCartridgeCell::PutDownEquip() { GameItemUtil::PutDownEquip(piece); }
