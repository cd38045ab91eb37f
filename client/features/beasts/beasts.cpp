/*
 * A beast is put together from the view of beasts, its table row, the record of worn gear and the
 * box that holds the worn pieces. The result is a snapshot: after a change a new GreatBeast has to
 * be made. The other functions draw its slots, add up its power and offer to take a piece off.
 */
#include "features/beasts/beasts.h"

#include "core/texts/language.h"
#include "net/network_manager.h"
#include "properties/beasts.h"
#include "records/equipment.h"
#include "records/great_beasts.h"
#include "tables/companion_gear.h"
#include "tables/property_texts.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"

// A position below 1 isn't looked up and gives a beast that tests false. So does a position
// without a beast, and its row and gear stay empty.
GreatBeast::GreatBeast(int position)
    : position(position),
      self(position > 0 ? NetObjectManager::GetNetObject(VIEW_ID_GODBEAST_BAG, position) : nullptr) {
  if (!self) return;
  row = ConfigManager::Get<BeastMainCfgLoader>()->GetConfig(self->ConfigID());
  const BeastGear worn = *BeastGear::Find(MainPlayer(), position);
  // A slot in the record holds the piece's position in the equipment box, counted from 1. At 0
  // nothing is worn, and the entry stays null.
  for (size_t i = 0; i < gear.size(); ++i)
    if (worn.slot[i] > 0) gear[i] = NetObjectManager::GetNetObject(VIEW_ID_GODBEAST_EQUIP_BOX, worn.slot[i]);
}
std::vector<GreatBeast> GreatBeasts() {
  std::vector<GreatBeast> beasts;
  // Without a view the list is empty. The callback returns true so that the enumeration goes on.
  if (Ref<NetView> all = NetObjectManager::GetView(VIEW_ID_GODBEAST_BAG))
    all->EnumerateOcuppied([&](int position, const Ref<NetObject>&) {
      beasts.emplace_back(position);
      return true;
    });
  return beasts;
}

static int PowerOf(const Ref<NetObject>& thing) {  // the fight power of a beast or a piece
  int power = 0;
  // The loop condition tests the thing as well, so an empty slot adds 0.
  for (int row = 0; thing && row < thing->GetRecordRowNum(AddedProperties::Record); ++row) {
    const AddedProperties gain = AddedProperties::Of(thing)[row];
    power += GameItemUtil::PowerFrom(gain.property, gain.value);
  }
  return power;
}
// A beast with 500 and two pieces with 120 and 80 has 700.
int GreatBeast::Power() const {
  int power = PowerOf(self);
  for (auto& piece : gear) power += PowerOf(piece);
  return power;
}

std::string PieceLevel(const Ref<NetObject>& piece) {
  return "+" + std::to_string(piece->Get(prop::GodBeastEquipmentLevel));
}

void ShowGear(const Ref<Node>& places, const GreatBeast& beast) {
  for (int number = 1; number <= int(beast.gear.size()); ++number) {
    // Slot "1" shows gear[0]. A layout that lacks one of the slots just skips it.
    const Ref<Node> place = places->Find(std::to_string(number));
    if (!place) continue;
    const Ref<NetObject>& piece = beast.gear[size_t(number - 1)];
    // These parts and those of the next line are opposites: a worn piece shows its level, an empty
    // slot shows what is wanted there.
    for (const char* part : {"icon", "progress", "bg", "level", "equip_level"}) SetActive({place, part}, bool(piece));
    for (const char* part : {"add", "equip_name", "equip_color"}) SetActive({place, part}, !piece);
    FillSlot({place, "icon", "bg", "frame", nullptr, nullptr, "star"}, piece);
    if (piece)
      for (const char* part : {"level", "equip_level"}) SetText({place, part}, PieceLevel(piece));
    const int least = beast.row ? beast.row->LeastColor(number) : 1;
    // The keys are built from numbers: slot 2 with a lowest colour of 3 reads text_ui_beast_2_2
    // and equip_color_3.
    SetTextForColor({place, "equip_name"}, GameItemUtil::GetLanguage(Format("text_ui_beast_2_{0}", {number})), least);
    SetTextForColor({place, "equip_color"}, GameItemUtil::GetLanguage(Format("equip_color_{0}", {least})), least);
  }
}
void ShowPiece(const Ref<BackItemCell>& cell, const Ref<NetObject>& piece) {
  cell->Show(piece);
  // The text for the number of items carries the level here, so it has to be set after Show. The
  // piece must not be null.
  SetText(cell->cellmanifest().itemval, PieceLevel(piece));
  ShowStars(cell->cellmanifest().star, piece->Get(prop::Star));
}

void OfferToTakeOff(Object* panel, const GreatBeast& beast, const Ref<Node>& part, const std::function<bool()>& may) {
  // A key outside 1 to 5 or an empty slot opens no tips.
  const int number = KeyOf(part);
  const Ref<NetObject> piece =
      number >= 1 && number <= int(beast.gear.size()) ? beast.gear[size_t(number - 1)] : nullptr;
  // The beast may be a temporary of the caller, so the action copies the piece and the position
  // instead of keeping the reference. The condition is asked when the button is pressed, not when
  // the tips open, and an empty one allows it.
  if (piece)
    TipsUtil::ShowTipsByOneCallback(piece, BUTTON_CONTENT::Unload, {panel, [piece, position = beast.position, may] {
      if (!may || may()) Send(UndressBeast{position, piece});
    }});
}
