#include "tables/shops.h"
#include "ui/openings/shop.h"
#include "ui/pages/tab_host.h"
#include "ui/panel.h"

// The window of the shops, with a tab for each. All tabs use the same page. Opened with a shop, and optionally with an
// item, whose count it asks for at once. See SeeShop.
class StoreSelectUIPanel : public TabHost {
  TABS(TriggerListenerGroup, tabGroup);
  PAGE(store1_tab, StoreMainUIPanel);
  PAGE(store2_tab, StoreMainUIPanel);
  PAGE(store3_tab, StoreMainUIPanel);
  PAGE(store4_tab, StoreMainUIPanel);
  PAGE(store5_tab, StoreMainUIPanel);
  PAGE(store6_tab, StoreMainUIPanel);
  PAGE(store8_tab, StoreMainUIPanel);
  PAGE(store9_tab, StoreMainUIPanel);
  PAGE(store10_tab, StoreMainUIPanel);
  PAGE(store11_tab, StoreMainUIPanel);
  PAGE(store12_tab, StoreMainUIPanel);
  WAY_OUT(closeBtn);

  struct Shop {
    int type;
    Page* page;
  };
  const std::vector<Shop> shops_{{1, &store1_tab}, {2, &store2_tab}, {3, &store3_tab}, {4, &store4_tab},
      {5, &store5_tab}, {6, &store6_tab}, {8, &store8_tab}, {9, &store9_tab}, {10, &store10_tab}, {11, &store11_tab},
      {12, &store12_tab}};

  void Init() override {
    left_ = Left::Destroyed;
    TabHost::Init();
    for (const Shop& shop : shops_)  // a tap on a tab forgets the wanted item
      if (shop.page->tab) shop.page->tab->AddListener(PointerKind::Select, {this, [this] { Want(0); }});
  }
  void OnClose() override {
    TabHost::OnClose();
    // the shop may have been opened from that panel
    if (const auto facade = PanelManager::GetPanel("FacadePanel"); facade && facade->node->IsActive())
      CallPanel("FacadePanel", "HideAllPanel");
  }
  void OnStart() override {
    const auto [tab, wanted] = Given<SeeShop>();
    const std::string name = Data().Count() < 1 || tab == uiName ? "store_1" : tab;
    Want(wanted);
    for (const Shop& shop : shops_)
      if (shop.page->tab && name == "store_" + std::to_string(shop.type)) return shop.page->tab->DoSelect();
  }
  void Want(int thing) {
    for (const Shop& shop : shops_) shop.page->arguments = {shop.type, thing};
  }
};
REGISTER(StoreSelectUIPanel);
