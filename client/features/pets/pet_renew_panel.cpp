#include "net/network_manager.h"
#include "tables/shops.h"
#include "ui/items/item_slot.h"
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
  Row<StoreCfg> storeCfg;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.renewButton, {this, [this](int, Ref<Node>) { BuyItem(); }});
  }
  void OnStart() override {
    const int item = Data().GetInt(0);
    storeCfg = ConfigManager::Get<StoreCfgLoader>()->GetValueWithItemID(item);
    if (!GameItemUtil::GetItemMainCfg(item)) return;
    ShowItem(ui.equipTrans, FindLook(item), "1");
    SetText(ui.sellValue, storeCfg ? storeCfg->SellValue : 0);
    SetPhoto(ui.currency, GameItemUtil::GetCapitalPhoto(Currency()));
    SetGrey(ui.renewButton, !storeCfg || CountOf(-Currency()) < storeCfg->SellValue);
  }
  int Currency() const { return storeCfg && storeCfg->CapitalType > 0 ? storeCfg->CapitalType : 1; }
  void BuyItem() {
    if (!storeCfg) return;
    if (GameItemUtil::GetCapitalNum(Currency()) < storeCfg->SellValue)
      return GameItemUtil::ShowSystemMessageByLanguage("system_91000011");
    NetworkManager::SendCustom(CLIENT_CUSTOMMSG_STORE_BUY, {storeCfg->ID, 1});
    OnDestroyEvent();
  }
};
REGISTER(PetRenewPanel);
