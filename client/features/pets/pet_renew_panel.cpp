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
  WIDGET(Rect, equipTrans);
};

// More days with a pet that comes for some. Opened with the thing that gives them.
class PetRenewPanel : public UIBase {
  PetRenewPanelManifest ui;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    const int item = Given<ExtendPet>().thing;
    auto offer = ConfigManager::Get<StoreCfgLoader>()->GetValueWithItemID(item);
    if (!GameItemUtil::GetItemMainCfg(item)) return;
    ShowItem(ui.equipTrans, FindLook(item), "1");
    if (offer) SetText(ui.sellValue, offer->SellValue);
    ui.renewButton->AddEventListener(PointerKind::Click, {this, [this, offer](int, Ref<Node>) {
      if (!offer) return;
      if (GameItemUtil::GetCapitalNum(offer->CapitalType) < offer->SellValue)
        return GameItemUtil::ShowSystemMessageByLanguage("system_91000011");
      Send(BuyFromStore{offer->ID, 1});
      OnDestroyEvent();
    }});
  }
};
REGISTER(PetRenewPanel);
