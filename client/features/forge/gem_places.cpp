/*
 * Draws the gem sockets of a piece, both as small cells in the list of pieces and as the larger
 * sockets of the selected one. ShowGems stores what ShowGem later reads for each cell, so it sets
 * all fields before it starts the list. The larger socket switches between closed, empty and
 * filled by showing one group of nodes and hiding the other.
 */
#include "features/forge/gem_places.h"

#include "net/net_object_manager.h"
#include "tables/items.h"
#include "tables/property_texts.h"
#include "ui/effects/ui_effect.h"

REGISTER(EquipGemCell);
REGISTER(EquipInlayEquipCell);
REGISTER(EquipInlayGemCell);
REGISTER(EquipInlayGemProp);

std::string GemBonus(int64_t packed) { return GameItemUtil::GetPropertyFullFormat(packed, "{0}+{1}", 1).value_or(""); }

void EquipInlayEquipCell::ShowGems(Ref<NetObject> equip, bool isRed, bool isWeapon) {
  equip_ = std::move(equip);
  isRed_ = isRed;
  // A weapon's gems are stored on the weapon box view itself, while the number of sockets still
  // comes from the piece.
  source_ = isWeapon ? Ref<NetObject>(NetObjectManager::GetView(VIEW_ID_WEAPON_BOX)) : equip_;
  hasVip_ = MainPlayer()->Get(prop::VIPLevel) >= equip_->GetPropInt("VIPGemLevel");
  // A high enough VIP level adds one socket, as true counts as 1.
  gemCount_ = equip_->Get(prop::GemGroove) + hasVip_;
  ui.gemList->SetHandler({this, &EquipInlayEquipCell::ShowGem});
  ui.gemList->Resume(gemCount_);
}

void EquipInlayEquipCell::ShowGem(Ref<LoopViewPoolCell> view, int index) {
  auto& its = view.As<EquipGemCell>()->ui;
  // The extra socket comes last in the list but always reads groove 3. With two normal sockets and
  // VIP, indexes 0 and 1 read Jewel0 and Jewel1, and index 2 reads Jewel3.
  const int groove = hasVip_ && index == gemCount_ - 1 ? vipGroove : index;
  const bool isSet = source_ && source_->GetPropInt("Jewel" + std::to_string(groove)) >= 1;
  SetActive(its.red_socket, isRed_);
  SetActive(its.green_socket, !isRed_);
  SetActive(its.red_gem, isSet && isRed_);
  SetActive(its.green_gem, isSet && !isRed_);
}

void EquipInlayGemProp::SetGemLock() {
  Show({locked}, {icon, gemName, bg, redPoint, Ring(), rise});
  HideProps();
}

void EquipInlayGemProp::SetGemUnLock() {
  Show({Ring(), bg}, {locked, icon, gemName});
  HideProps();
}

void EquipInlayGemProp::SetGemProp(int gem) {
  auto row = GameItemUtil::GetItemMainCfg(gem);
  // An unknown gem leaves the socket as it was.
  if (!row) return;
  Show({icon, gemName}, {locked, bg, Ring()});
  SetPhoto(icon, row->Photo);
  SetTextForColor(gemName, NameBeforeLevel(gem), row->Color);
  const int64_t packed[] = {row->AddProp0, row->AddProp1, row->AddProp2};
  for (size_t i = 0; i < props.size() && i < std::size(packed); ++i) {
    // The first property is shown even if it is 0; the others need a value of at least 1.
    const bool isThere = i == 0 || packed[i] >= 1;
    SetActive(props[i]->Parent(), isThere);
    if (isThere) SetTextForColor(props[i], GemBonus(packed[i]), row->Color);
  }
}

void EquipInlayGemProp::SetUIEffect() {
  constexpr int set = 8000032;
  PlayUIEffect(set, effect, SortTypeEnum::FRONT, true);
}

std::string EquipInlayGemProp::NameBeforeLevel(int gem) {
  const std::string name = GameItemUtil::GetLanguage("name_" + std::to_string(gem)),
                    level = GameItemUtil::GetLanguage("god_things_level");
  // Searching for an empty text would match at 0, so an empty level text counts as not found.
  // Without a match the result is empty.
  const size_t at = level.empty() ? name.npos : name.find(level);
  return at == name.npos ? "" : name.substr(0, at) + SubText(level, 0, 1);
}

void EquipInlayGemProp::Show(std::initializer_list<Ref<Node>> shown, std::initializer_list<Ref<Node>> hidden) {
  for (auto& part : shown) SetActive(part, true);
  for (auto& part : hidden) SetActive(part, false);
}

void EquipInlayGemProp::HideProps() {
  for (auto& prop : props) SetActive(prop->Parent(), false);
}
