#include "net/network_manager.h"
#include "records/shop.h"
#include "tables/shops.h"
#include "ui/items/consume_helper.h"
#include "ui/items/quality.h"
#include "ui/openings/companions.h"
#include "ui/panel.h"

struct PetRenewPanelManifest {
  WIDGET(Text, sellValue);
  WIDGET(SImage, photo);
  WIDGET(SImage, photobg);
  WIDGET(SImage, photoframe);
  WIDGET(Text, itemval);
};

// Extends the time of a pet that stays for some days. Opened with the item for it.
class PetRenewPanel : public UIBase {
  HANDLER(BuyItem);
  HANDLER(Close);
  PetRenewPanelManifest ui;
  Row<StoreCfg> storeCfg_;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    storeCfg_ = nullptr;  // otherwise "Buy" would pay for the pet before
    const auto item = GameItemUtil::GetItemMainCfg(Given<ExtendPet>().thing);
    if (!item) return;
    FillSlot({ui.photo, ui.photobg, ui.photoframe, ui.itemval}, item->ID, 1);
    storeCfg_ = ConfigManager::Get<StoreCfgLoader>()->GetValueWithItemID(item->ID);
    if (storeCfg_) SetText(ui.sellValue, storeCfg_->SellValue);
  }
  void BuyItem() {
    if (!storeCfg_) return;
    if (GameItemUtil::GetCapitalNum(storeCfg_->CapitalType) < storeCfg_->SellValue)
      return GameItemUtil::ShowSystemMessageByLanguage("system_91000011");
    Send(BuyFromStore{storeCfg_->ID, 1});
    OnDestroyEvent();
  }
  void Close() { OnDestroyEvent(); }
};
REGISTER(PetRenewPanel);
