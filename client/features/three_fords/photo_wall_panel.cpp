#include "ui/panel.h"

struct MakinoLntroductionPanelManifest {
  WIDGET(TriggerListener, Exit);
};
// How the battle of teams goes.
class MakinoLntroductionPanel : public UIBase {
  MakinoLntroductionPanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.Exit, {this, [this] { Close(); }});
  }
};
REGISTER(MakinoLntroductionPanel);

struct MakioPhotoWallPanelManifest {
  WIDGET(TriggerListener, exit);
  WIDGET(TriggerListener, next);
};

// Pictures of the battle of teams, for who hears of it for the first time.
class MakioPhotoWallPanel : public UIBase {
  MakioPhotoWallPanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.exit, {this, [this] { Close(); }});
    SetBtnClick(ui.next, {this, [this] {  // on with the task at hand
      if (GetPanel("CityTaskUIPanel")) CallPanel("CityTaskUIPanel", "OnMarryPreBtnClick");
      Close();
    }});
  }
};
REGISTER(MakioPhotoWallPanel);
