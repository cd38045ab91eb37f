#include "ui/panel.h"

struct PhotoWallPanelManifest {
  WIDGET(TriggerListener, exitBtn);
  WIDGET(TriggerListener, nextBtn);
};

// Pictures of those who have married, for whoever is not old enough yet. The story goes on from here.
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
