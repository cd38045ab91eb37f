/*
 * Starts one effect in the panel's own area as soon as the panel is initialised; the rest is left
 * to UIBase.
 */
#include "ui/effects/ui_effect.h"
#include "ui/panel.h"

struct ConnectionwWaitPanelManifest {
  WIDGET(Rect, Effect);
};

// Covers the screen while the client reconnects.
class ConnectionwWaitPanel : public UIBase {
  ConnectionwWaitPanelManifest ui;
  void Init() override {
    ReadManifest(ui);
    PlayUIEffect(8000063, ui.Effect, SortTypeEnum::FRONT, true);
  }
};
REGISTER(ConnectionwWaitPanel);
