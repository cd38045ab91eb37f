#include "kits/treasures/choice_panel.h"

#include "net/network_manager.h"
#include "tables/property_texts.h"
#include "tables/roles.h"
#include "ui/items/item_slot.h"

REGISTER(TreasureChoiceCell);

void TreasureChoicePanel::Init() {
  ReadManifest(ui);
  ui.m_LVSV->SetHandler({this, &TreasureChoicePanel::Show});
}
void TreasureChoicePanel::OnStart() {
  place_ = Data().GetInt(0);
  treasures_.clear();
  Ref<NetView> bag = place_ > 0 ? NetObjectManager::GetView(bag_) : nullptr;
  if (bag) bag->EnumerateOcuppied([&](int, const Treasure& treasure) {
    if (Fits(treasure, place_)) treasures_.push_back(treasure);
    return true;
  });
  std::ranges::stable_sort(treasures_, {}, [this](const Treasure& each) {
    return std::tuple(IsKindWorn(each, place_), -each->GetPropInt("Color"), OrderOf(each), -each->GetPropInt("Level"));
  });
  ui.m_LVSV->Resume(int(treasures_.size()));
}
void TreasureChoicePanel::Show(Ref<LoopViewPoolCell> cell, int index) {
  const Treasure& treasure = treasures_[size_t(index)];
  auto& its = cell.As<TreasureChoiceCell>()->ui;
  ShowItem(its.slot, FindLook(treasure), LevelText(treasure->GetPropInt("Level")));
  SetText(its.nameText, GameItemUtil::GetItemName(treasure->ConfigID()));
  SetText(its.m_prop, GameItemUtil::GainLines(treasure, "   "));
  SetActive(its.existingTran, IsKindWorn(treasure, place_));
}
void TreasureChoicePanel::OnCellClick(int, Ref<Node> cell) {
  const int index = ui.m_LVSV->GetIndex(cell);
  if (index < 0 || index >= int(treasures_.size())) return;
  const int slot = NetObjectManager::GetViewObjectIndex(treasures_[size_t(index)]);
  if (slot < 1 || IsKindWorn(treasures_[size_t(index)], place_)) return;
  NetworkManager::SendCustom(CLIENT_CUSTOMMSG_MOVEITEM, {int(bag_), slot, int(box_), place_});
  Close();
}
