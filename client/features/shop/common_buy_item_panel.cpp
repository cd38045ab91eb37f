#include "net/network_manager.h"
#include "net/things_in.h"
#include "records/shop.h"
#include "records/things.h"
#include "tables/event_prizes.h"
#include "tables/shops.h"
#include "things/bag_requests.h"
#include "ui/items/consume_helper.h"
#include "ui/panel.h"

struct CommonBuyItemCellManifest {
  WIDGET(Rect, buyGo);
  WIDGET(Rect, CapitalGo);
  WIDGET(Text, CapitalCountText);
  WIDGET(Text, ItemNameText);
  WIDGET(Text, ItemCountText);
  WIDGET(Rect, useGo);
  WIDGET(Text, NameGo);  // the potion's effect
  WIDGET(Text, UseName);
  WIDGET(SImage, Photo);
};
class CommonBuyItemCell : public LoopViewPoolCell {
 public:
  CommonBuyItemCellManifest ui;
  void Init() override { ReadManifest(ui); }
  void Reset() override {
    LoopViewPoolCell::Reset();
    for (auto& part : {ui.buyGo, ui.CapitalGo, ui.useGo}) SetActive(part, false);
    SetActive(ui.NameGo, false);
    SetText(ui.CapitalCountText, "");
  }
};
REGISTER(CommonBuyItemCell);

struct CommonbuyitemPanelManifest {
  WIDGET(LoopVerticalScrollView, VerticalScrollView, CommonBuyItemCell, "VerticalScrollView");
};

// Experience potions. The player uses those in the bag, or buys one if there is none.
class CommonbuyitemPanel : public UIBase {
  HANDLER(OnUseClick);
  HANDLER(OnBuyClick);

  static constexpr int potionOfExperience = 2110;
  std::vector<Ref<NetObject>> m_list;
  CommonbuyitemPanelManifest ui;
  Row<StoreCfg> m_storeItemCfg;
  bool isUseItem = false;

  void Init() override {
    ReadManifest(ui);
    ui.VerticalScrollView->SetHandler({this, &CommonbuyitemPanel::OnItemShow});
  }
  void OnStart() override { ShowPotions(); }
  void Register() override {
    Listen<BoughtFromStore>({this, [this](const BoughtFromStore& bought) {
      if (m_storeItemCfg && bought.thing == m_storeItemCfg->ItemID) ShowPotions();
    }});
  }

  void ShowPotions() {
    m_list = ThingsIn(VIEW_ID_EQUIP_BAG, [](auto& thing) {
      auto row = GameItemUtil::GetItemMainCfg(thing->ConfigID());
      return row && row->Type == potionOfExperience;
    });
    isUseItem = !m_list.empty();
    if (!isUseItem) {
      auto offer = ConfigManager::Get<BuyItemCfgLoader>()->GetConfig(1);
      m_storeItemCfg = offer ? ConfigManager::Get<StoreCfgLoader>()->GetValue(offer->ItemID) : nullptr;
    }
    ui.VerticalScrollView->Resume(isUseItem ? int(m_list.size()) : m_storeItemCfg ? 1 : 0);
  }

  void OnItemShow(Ref<LoopViewPoolCell> cell, int index) {
    cell->Reset();
    cell->node->name = std::to_string(index);
    auto& its = cell.As<CommonBuyItemCell>()->ui;
    const int item = isUseItem ? m_list.at(index)->ConfigID() : m_storeItemCfg->ItemID;
    SetPhoto(its.Photo, GameItemUtil::GetItemPhoto(item));
    SetActive(isUseItem ? its.useGo : its.buyGo, true);
    SetText(isUseItem ? its.UseName : its.ItemNameText, GetLanguageText("name_" + std::to_string(item)));
    SetActive(its.UseName, isUseItem);
    SetActive(its.ItemNameText, !isUseItem);
    SetText(its.ItemCountText, isUseItem ? Variant(m_list[index]->Get(prop::Amount)) : Variant(""));
    if (isUseItem) {
      SetActive(its.NameGo, true);
      return SetLanguageTextFormat(its.NameGo, "TeamsPanel_text_12", {RuleUtils::GetPotionExpBonus(item)});
    }
    SetActive(its.CapitalGo, true);
    SetText(its.CapitalCountText, m_storeItemCfg->SellValue);
  }

  void OnUseClick(int, Ref<Node> button) {
    const int index = ui.VerticalScrollView->GetIndex(button);
    if (!isUseItem || index < 0 || index >= int(m_list.size())) return;
    if (const Ref<NetObject>& potion = m_list[size_t(index)]; BagRequests::PlaceOf(potion) > 0)
      Send(UseThing{.bag = VIEW_ID_EQUIP_BAG, .thing = potion});
    Close();
  }
  void OnBuyClick() {
    if (isUseItem) return;
    if (!GameItemUtil::ifNeedPopupRecharge(m_storeItemCfg->SellValue, false)) Send(BuyFromStore{m_storeItemCfg->ID, 1});
  }
};
REGISTER(CommonbuyitemPanel);
