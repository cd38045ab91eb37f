#include "ui/panel.h"

struct MakinoLntroductionPanelManifest {
  WIDGET(TriggerListener, Exit);
};
// Explains the team battle.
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

// Pictures of the team battle, for players who hear of it for the first time.
class MakioPhotoWallPanel : public UIBase {
  MakioPhotoWallPanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.exit, {this, [this] { Close(); }});
    SetBtnClick(ui.next, {this, [this] {  // continues the main quest
      if (GetPanel("CityTaskUIPanel")) CallPanel("CityTaskUIPanel", "OnMarryPreBtnClick");
      Close();
    }});
  }
};
REGISTER(MakioPhotoWallPanel);
