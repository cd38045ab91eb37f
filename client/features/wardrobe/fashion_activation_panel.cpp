#include "kits/wardrobe/fashion.h"
#include "net/network_manager.h"
#include "records/wardrobe.h"
#include "ui/items/quality.h"
#include "ui/openings/wardrobe.h"
#include "ui/panel.h"

struct FashionActivationPanelManifest {
  WIDGET(SImage, m_fashion_photo);
  WIDGET(SImage, m_fashion_frame);
  WIDGET(SImage, m_fashion_bg);
  WIDGET(SImage, m_need_photo);  // the piece that is needed
  WIDGET(SImage, m_need_frame);
  WIDGET(SImage, m_need_bg);
  WIDGET(Text, m_need_count);
  WIDGET(Rect, m_gem_1);
  WIDGET(Rect, m_gem_2);
  WIDGET(Rect, m_gem_3);
  WIDGET(TriggerListener, wearBtn);
  WIDGET(TriggerListener, activeBtn);
  WIDGET(TriggerListener, closeBtn);
};

// Adds a piece to the wardrobe. The first one unlocks it, two more raise it. Opened with the piece.
class FashionActivationPanel : public UIBase {
  FashionActivationPanelManifest m_manifest;
  int curFashionId = 0;

  void Init() override {
    ReadManifest(m_manifest);
    SetBtnClick(m_manifest.closeBtn, {this, [this] { Close(); }});
    SetBtnClick(m_manifest.activeBtn, {this, [this] { Send(GiveToWardrobe{curFashionId}); }});
    SetBtnClick(m_manifest.wearBtn, {this, [this] {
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
    FillSlot({m_manifest.m_fashion_photo, m_manifest.m_fashion_bg, m_manifest.m_fashion_frame}, curFashionId);
    FillSlot({m_manifest.m_need_photo, m_manifest.m_need_bg, m_manifest.m_need_frame}, curFashionId);
    ShowInfo();
  }
  void Register() override {
    Listen<Fashions>(MainPlayer(), Callback<void()>{this, &FashionActivationPanel::ShowInfo});
    Listen(VIEW_ID_EQUIP_BAG, {this, &FashionActivationPanel::ShowInfo});
  }
  void ShowInfo() {
    if (curFashionId == 0) return;
    Fashion::ShowTimes({m_manifest.m_gem_1, m_manifest.m_gem_2, m_manifest.m_gem_3}, curFashionId);
    const int64_t count = CountOf(curFashionId, VIEW_ID_EQUIP_BAG);
    SetTextFormat(m_manifest.m_need_count, count < 1 ? "<color=#ff0000>{0}</color>/{1}" : "{0}/{1}", {count, 1});
  }
};
REGISTER(FashionActivationPanel);
