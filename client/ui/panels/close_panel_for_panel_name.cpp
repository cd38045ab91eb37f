#include "ui/panels/ui_base.h"

// A panel with a button that closes another one. The sheet names that panel.
class ClosePanelForPanelName : public UIBase {
  FIELD(Ref<Node>, panel);
  HANDLER(ClosePanel);
  void ClosePanel() {
    if (panel) ::ClosePanel(panel->name);
  }
};
REGISTER(ClosePanelForPanelName);
