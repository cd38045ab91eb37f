#include "kits/wardrobe/fashion.h"
#include "net/network_manager.h"
#include "records/wardrobe.h"
#include "ui/items/item_slot.h"
#include "ui/items/consume_helper.h"
#include "ui/openings/wardrobe.h"
#include "ui/panel.h"

struct FashionActivationPanelManifest {
  WIDGET(Rect, fashion);
  WIDGET(Text, fashionName);
  WIDGET(Rect, need);      // one more of it
  WIDGET(Rect, gems);
  WIDGET(TriggerListener, wearBtn);
  WIDGET(TriggerListener, activeBtn);
};

// Gives a piece to the player's wardrobe: the first makes it his, two more make it better. Opened with the piece.
class FashionActivationPanel : public UIBase {
  FashionActivationPanelManifest m_manifest;
  int curFashionId = 0;

  void Init() override {
    ReadManifest(m_manifest);
    SetBtnClick(m_manifest.activeBtn, {this, [this](int, Ref<Node>) { Send(GiveToWardrobe{curFashionId}); }});
    SetBtnClick(m_manifest.wearBtn, {this, [this](int, Ref<Node>) {
      if (Fashion::TimesOf(curFashionId) < 1) {
        GameItemUtil::ShowSystemMessageByLanguage("PetMainPanel_text_1");
      } else {
        Send(WearFashion{curFashionId});
      }
    }});
  }
  void OnStart() override {
    const std::optional<int> piece = Given<ActivateFashion>().piece;
    if (!piece) return;
    curFashionId = *piece;
    ShowItem(m_manifest.fashion, curFashionId);
    SetText(m_manifest.fashionName, GameItemUtil::GetItemName(curFashionId));
    ShowInfo();
  }
  void Register() override {
    Listen<Fashions>(MainPlayer(), Callback<void()>{this, &FashionActivationPanel::ShowInfo});
    Listen(VIEW_ID_EQUIP_BAG, {this, &FashionActivationPanel::ShowInfo});
  }
  void ShowInfo() {
    if (curFashionId == 0) return;
    Fashion::ShowTimes(m_manifest.gems, curFashionId);
    ShowCost(m_manifest.need, {{curFashionId, 1}});
  }
};
REGISTER(FashionActivationPanel);
