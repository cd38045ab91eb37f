#include "features/souls/worn_souls.h"
#include "net/network_manager.h"
#include "tables/property_texts.h"
#include "tables/roles.h"
#include "ui/items/item_slot.h"
#include "ui/panel.h"

struct SoulWearSelectCellManifest {
  WIDGET(Rect, slot);
  WIDGET(Text, nameText);
  WIDGET(Text, m_prop);
  WIDGET(Rect, existingTran);  // one of its kind is worn already
};
class SoulWearSelectCell : public CellOf<SoulWearSelectCellManifest> {};
REGISTER(SoulWearSelectCell);

struct SoulWearSelectPanelManifest {
  WIDGET(LoopVerticalScrollView, m_LVSV, SoulWearSelectCell);
};

// The souls that may go into a place of the soul box, which is the argument.
class SoulWearSelectPanel : public UIBase {
  HANDLER(OnCellClick);
  SoulWearSelectPanelManifest ui;
  std::vector<SoulAt> souls;
  int curPos = 0;

  void Init() override {
    ReadManifest(ui);
    ui.m_LVSV->SetHandler({this, &SoulWearSelectPanel::ShowSoul});
  }
  void OnStart() override {
    curPos = Data().Count() == 1 ? Data().GetInt(0) : 0;
    souls = curPos > 0 ? SoulsIn(VIEW_ID_SOUL_BAG) : std::vector<SoulAt>();
    std::erase_if(souls, [this](const SoulAt& soul) { return soul.config->Type == soulPowder || (soul.config->MSType == lifeStar) != (curPos == LIFE_STAR_POS); });
    std::ranges::stable_sort(souls, {}, [](const SoulAt& soul) { return std::tuple(IsKindWorn(soul.config->MSType), -soul.config->Color, soul.config->ID); });
    ui.m_LVSV->Resume(int(souls.size()));
  }
  void ShowSoul(Ref<LoopViewPoolCell> cell, int index) {
    const SoulAt& soul = souls[size_t(index)];
    auto& its = cell.As<SoulWearSelectCell>()->ui;
    ShowItem(its.slot, FindLook(soul.soul), LevelText(soul.soul->GetPropInt("Level")));
    SetText(its.nameText, GameItemUtil::GetItemName(soul.config->ID));
    SetText(its.m_prop, GameItemUtil::GainLines(soul.soul, "   "));
    SetActive(its.existingTran, IsKindWorn(soul.config->MSType));
  }
  void OnCellClick(int, Ref<Node> cell) {
    const SoulAt& soul = souls.at(size_t(ui.m_LVSV->GetIndex(cell)));
    const int slot = NetObjectManager::GetViewObjectIndex(soul.soul);
    if (slot < 1 || IsKindWorn(soul.config->MSType)) return;
    NetworkManager::SendCustom(CLIENT_CUSTOMMSG_MOVEITEM, {int(VIEW_ID_SOUL_BAG), slot, int(VIEW_ID_SOUL_BOX), curPos});
    Close();
  }
};
REGISTER(SoulWearSelectPanel);
