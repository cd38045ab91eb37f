/*
 * Collects the worn pieces for the forge and answers questions about one of them. A WornPiece
 * keeps references to its objects, but WornID and Level look by slot at the time of the call.
 */
#include "features/forge/worn_pieces.h"

#include "core/texts/language.h"
#include "net/things_in.h"
#include "records/equipment.h"

Ref<NetObject> BestWeapon(const char* by) {
  constexpr int hand = 1;
  std::vector<Ref<NetObject>> weapons = ThingsIn(VIEW_ID_WEAPON_BOX);
  const Ref<NetObject> held = NetObjectManager::GetNetObject(VIEW_ID_EQUIP, hand);
  // max_element returns the first of equal elements, so putting the held weapon in front lets it
  // win ties.
  if (held) weapons.insert(weapons.begin(), held);
  // Pairs compare by the first value, then the second: (7, 1) beats (6, 5), and (7, 3) beats (7,
  // 1).
  const auto best = std::ranges::max_element(
      weapons, {}, [&](const Ref<NetObject>& of) { return std::pair(of->GetPropInt(by), of->Get(prop::Color)); });
  return best == weapons.end() ? nullptr : *best;
}

std::vector<WornPiece> WornPieces(const char* boxBy) {
  std::vector<WornPiece> pieces;
  Ref<NetView> worn = NetObjectManager::GetView(VIEW_ID_EQUIP), box = NetObjectManager::GetView(VIEW_ID_WEAPON_BOX);
  if (worn)
    worn->EnumerateOcuppied([&](int slot, const Ref<NetObject>& thing) {
      WornPiece piece{slot, thing, thing};
      // Here the owner becomes the box itself. Without boxBy, or without a box, the held weapon
      // stays an ordinary piece.
      if (slot == 1 && boxBy && box) piece = {slot, BestWeapon(boxBy), box, true};
      // Config() reads `thing`, so the null check has to come first.
      if (piece.thing && piece.Config()) pieces.push_back(std::move(piece));
      return true;
    });
  return pieces;
}

int WornPiece::WornID() const {
  const Ref<NetObject> worn = NetObjectManager::GetNetObject(VIEW_ID_EQUIP, slot);
  return worn ? worn->ConfigID() : 0;
}
int WornPiece::Level() const { return PartLevels::Find(MainPlayer(), slot)->level; }
std::string WornPiece::Name() const {
  return GameItemUtil::GetLanguage(isBox ? "text_weapon_box" : "name_" + std::to_string(thing->ConfigID()));
}
ItemLook WornPiece::Look() const { return isBox ? ItemLook{0, "20191001", Color()} : FindLook(thing); }

std::string Colored(const std::string& text, int color) {
  // Common items have no colour of their own.
  const std::string key = "color_" + std::to_string(color == 1 ? 0 : color);
  return Format("<color={0}>{1}</color>", {GameItemUtil::GetLanguage(key), text});
}
