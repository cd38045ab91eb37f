#include "figures/render_rotation.h"
#include "figures/render_texture_manager.h"
#include "kits/wardrobe/fashion.h"
#include "ui/items/item_slot.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"

struct FashionCellManifest {
  WIDGET(Rect, item);
  WIDGET(Text, m_equip_name);
  WIDGET(Rect, gems);
  WIDGET(Rect, m_used);  // he wears it
};
class FashionCell : public CellOf<FashionCellManifest> {};
REGISTER(FashionCell);

struct FashionSeePanelManifest {
  WIDGET(RenderRotation, m_model);
  WIDGET(Text, m_panel_title_text);
  WIDGET(LoopVerticalScrollView, m_fashionScrollView, FashionCell);
};

// All that there is to wear in one place, beside the player as he is dressed now. Opened with the place.
class FashionSeePanel : public UIBase {
  HANDLER(IconClick);
  FashionSeePanelManifest m_manifest;
  std::vector<Row<EquipMainCfg>> m_fashionList;
  std::string fashion_type;

  void Init() override {
    ReadManifest(m_manifest);
    m_manifest.m_fashionScrollView->SetHandler({this, &FashionSeePanel::FashionHandler});
  }
  void OnStart() override {
    if (Data().Count() > 0) fashion_type = Data().GetString(0);
    SetText(m_manifest.m_panel_title_text, Fashion::TitleOf(fashion_type));
    m_manifest.m_model->SetRenderObject(RenderTextureManager::RenderPlayerEntity(MainPlayer(), {0, 0.12f, 0}));
    m_fashionList = Fashion::Catalogue(fashion_type);
    m_manifest.m_fashionScrollView->Resume(int(m_fashionList.size()));
  }
  void Register() override {
    const Callback<void()> refresh{this, [this] { m_manifest.m_fashionScrollView->Refresh(); }};
    Listen<Fashions>(MainPlayer(), refresh);
    for (const char* place : Fashion::Places) Listen(MainPlayer(), place, refresh);
  }
  void FashionHandler(Ref<LoopViewPoolCell> cell, int index) {
    auto& its = cell.As<FashionCell>()->ui;
    const int fashion = m_fashionList.at(size_t(index))->ID;
    ShowItem(its.item, fashion);
    SetText(its.m_equip_name, GameItemUtil::GetItemName(fashion));
    Fashion::ShowTimes(its.gems, fashion);
    SetActive(its.m_used, Fashion::IsWorn(fashion));
    ShowRedPoint(cell, fashion);
  }
  void IconClick(int, Ref<Node> cell) {
    if (const int index = m_manifest.m_fashionScrollView->GetIndex(cell); index >= 0) OpenPanel("FashionTipsPanel", UILAYER::NORMAL, {m_fashionList.at(size_t(index))->ID, 1});
  }
};
REGISTER(FashionSeePanel);
