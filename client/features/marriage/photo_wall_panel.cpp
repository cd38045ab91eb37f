#include "ui/panel.h"

struct PhotoWallPanelManifest {
  WIDGET(TriggerListener, exitBtn);
  WIDGET(TriggerListener, nextBtn);
};

// Wedding pictures for players who can't marry yet. Closing it continues the main quest.
class PhotoWallPanel : public UIBase {
  PhotoWallPanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.exitBtn, {this, [this] { Leave(); }});
    SetBtnClick(ui.nextBtn, {this, [this] {
      CallPanel("CityTaskUIPanel", "OnMarryPreBtnClick");
      Leave();
    }});
  }
  void Leave() {
    CallPanel("CityRoleUIPanel", "SetMarriageBtnState");
    Close();
  }
};
REGISTER(PhotoWallPanel);
