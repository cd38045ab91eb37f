/*
 * Shows one piece twice, as the picture of the result and as the item needed for it, with gems for
 * how often it was given and a count of the copies in the equipment bag. OnStart stores the id,
 * and ShowInfo redraws from it whenever the player's fashion record or that bag changes. The
 * buttons only send requests with the stored id, so new numbers appear through those listeners and
 * not from the click.
 */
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
  FashionActivationPanelManifest manifest_;
  int curFashionId_ = 0;

  void Init() override {
    ReadManifest(manifest_);
    SetBtnClick(manifest_.closeBtn, {this, [this] { Close(); }});
    SetBtnClick(manifest_.activeBtn, {this, [this] { Send(GiveToWardrobe{curFashionId_}); }});
    SetBtnClick(manifest_.wearBtn, {this, [this] {
      // A piece counted less than once in the wardrobe can't be worn, so the player gets a message
      // and nothing is sent.
      if (Fashion::TimesOf(curFashionId_) < 1) {
        GameItemUtil::ShowSystemMessageByLanguage("PetMainPanel_text_1");
      } else {
        Send(WearFashion{curFashionId_});
      }
    }});
  }
  void OnStart() override {
    const std::optional<int> piece = Given<ActivateFashion>().piece;
    if (!piece) return;
    curFashionId_ = *piece;
    FillSlot({manifest_.m_fashion_photo, manifest_.m_fashion_bg, manifest_.m_fashion_frame}, curFashionId_);
    FillSlot({manifest_.m_need_photo, manifest_.m_need_bg, manifest_.m_need_frame}, curFashionId_);
    ShowInfo();
  }
  void Register() override {
    Listen<Fashions>(MainPlayer(), Callback<void()>{this, &FashionActivationPanel::ShowInfo});
    Listen(VIEW_ID_EQUIP_BAG, {this, &FashionActivationPanel::ShowInfo});
  }
  void ShowInfo() {
    // Id 0 means that no piece was given, so a change in the bag then draws nothing.
    if (curFashionId_ == 0) return;
    Fashion::ShowTimes({manifest_.m_gem_1, manifest_.m_gem_2, manifest_.m_gem_3}, curFashionId_);
    const int64_t count = CountOf(curFashionId_, VIEW_ID_EQUIP_BAG);
    // No copies give a red 0 before "/1"; three copies give "3/1" in the plain colour.
    SetTextFormat(manifest_.m_need_count, count < 1 ? "<color=#ff0000>{0}</color>/{1}" : "{0}/{1}", {count, 1});
  }
};
REGISTER(FashionActivationPanel);
