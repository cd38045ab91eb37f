#include "features/beasts/beasts.h"

#include "core/texts/language.h"
#include "net/network_manager.h"
#include "properties/beasts.h"
#include "records/equipment.h"
#include "records/great_beasts.h"
#include "tables/companion_gear.h"
#include "tables/equipment.h"
#include "tables/properties.h"
#include "ui/items/item_slot.h"
#include "ui/items/tips_util.h"

GreatBeast::GreatBeast(int position)
    : position(position),
      self(position > 0 ? NetObjectManager::GetNetObject(VIEW_ID_GODBEAST_BAG, position) : nullptr) {
  if (!self) return;
  row = ConfigManager::Get<BeastMainCfgLoader>()->GetConfig(self->ConfigID());
  const BeastGear worn = *BeastGear::Find(MainPlayer(), position);
  for (size_t i = 0; i < gear.size(); ++i)
    if (worn.slot[i] > 0) gear[i] = NetObjectManager::GetNetObject(VIEW_ID_GODBEAST_EQUIP_BOX, worn.slot[i]);
}
std::vector<GreatBeast> GreatBeasts() {
  std::vector<GreatBeast> beasts;
  if (Ref<NetView> all = NetObjectManager::GetView(VIEW_ID_GODBEAST_BAG))
    all->EnumerateOcuppied([&](int position, const Ref<NetObject>&) {
      beasts.emplace_back(position);
      return true;
    });
  return beasts;
}

// Each property counts as often as a weight is about it, and in whole points.
static int PowerOf(const Ref<NetObject>& thing) {
  int power = 0;
  for (int row = 0; thing && row < thing->GetRecordRowNum(AddedProperties::Record); ++row) {
    const AddedProperties gain = AddedProperties::Of(thing)[row];
    for (auto& [id, weight] : ConfigManager::Get<FightCapacityCfgLoader>()->GetData())
      for (const char* form : {"{0}", "{0}Add", "{0}Mul", "Total{0}Add", "Total{0}Mul"})
        if (gain.property == Format(form, {weight.DesProp})) power += int(gain.value * weight.Mul);
  }
  return power;
}
int GreatBeast::Power() const {
  int power = PowerOf(self);
  for (auto& piece : gear) power += PowerOf(piece);
  return power;
}

std::string PieceLevel(const Ref<NetObject>& piece) {
  return "+" + std::to_string(piece->Get(prop::GodBeastEquipmentLevel));
}

void ShowGear(const Ref<Node>& places, const GreatBeast& beast, bool says) {
  for (auto& place : places->Children()) {
    const int number = KeyOf(place);
    if (number < 1 || number > int(beast.gear.size())) continue;
    const Ref<NetObject>& piece = beast.gear[size_t(number - 1)];
    if (piece) ShowItem(place, FindLook(piece), PieceLevel(piece));
    else ShowItem(place, piece);
    const std::string least = std::to_string(beast.row ? beast.row->LeastColor(number) : 1);
    SetActive({place, "label"}, !piece && says);
    SetActive({place, "add"}, !piece && !says);
    // in the colour of the least quality that it takes
    auto coloured = [&](const std::string& key) {
      return Format(
          "<color={0}>{1}</color>", {GameItemUtil::GetLanguage("color_" + least), GameItemUtil::GetLanguage(key)});
    };
    SetText({place, "label/equip_name"}, coloured("text_ui_beast_2_" + std::to_string(number)));
    SetText({place, "label/equip_color"}, coloured("equip_color_" + least));
  }
}
void ShowPiece(const Ref<BackItemCell>& cell, const Ref<NetObject>& piece) {
  cell->Show(piece);
  auto& its = cell->cellmanifest();
  auto row = FindPiece(piece->ConfigID());
  if (!row) return;
  const std::string quality = std::to_string(std::max(1, int(row->Color)));
  SetPhoto(its.photobg, "quality_" + quality);
  SetPhoto(its.photobj, "quality_bg_" + quality);
  SetText(its.itemval, PieceLevel(piece));
  if (its.star)
    for (auto& star : its.star->node->Children()) star->SetActive(star->SiblingIndex() < row->Star);
}

void OfferToTakeOff(Object* panel, const GreatBeast& beast, const Ref<Node>& place, const std::function<bool()>& may) {
  const int number = KeyOf(place);
  const Ref<NetObject> piece =
      number >= 1 && number <= int(beast.gear.size()) ? beast.gear[size_t(number - 1)] : nullptr;
  if (piece)
    TipsUtil::ShowTipsByOneCallback(piece, BUTTON_CONTENT::Unload, {panel, [piece, position = beast.position, may] {
      if (!may || may()) Send(UndressBeast{position, piece});
    }});
}
