#include "net/network_manager.h"
#include "records/shop.h"
#include "tables/shops.h"
#include "ui/items/item_slot.h"
#include "ui/items/consume_helper.h"
#include "ui/openings/companions.h"
#include "ui/panel.h"

struct PetRenewPanelManifest {
  WIDGET(TriggerListener, renewButton);
  WIDGET(Text, sellValue);
  WIDGET(SImage, currency);
  WIDGET(Rect, equipTrans);
};

// More days with a pet that comes for some. Opened with the thing that gives them.
class PetRenewPanel : public UIBase {
  PetRenewPanelManifest ui;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    const int item = Given<ExtendPet>().thing;
    auto offer = ConfigManager::Get<StoreCfgLoader>()->GetValueWithItemID(item);
    SetActive(ui.renewButton, bool(offer));
    if (!offer || !GameItemUtil::GetItemMainCfg(item)) return;
    const auto currency = CapitalType(std::max(1, int(offer->CapitalType)));
    ShowItem(ui.equipTrans, FindLook(item), "1");
    SetPhoto(ui.currency, GameItemUtil::GetCapitalPhoto(int(currency)));
    SetText(ui.sellValue, offer->SellValue);
    ui.renewButton->AddEventListener(PointerKind::Click, {this, [this, offer, currency](int, Ref<Node>) {
      if (CountOf(currency) < offer->SellValue) return GameItemUtil::ShowSystemMessageByLanguage("system_91000011");
      Send(BuyFromStore{offer->ID, 1});
      OnDestroyEvent();
    }});
  }
};
REGISTER(PetRenewPanel);
