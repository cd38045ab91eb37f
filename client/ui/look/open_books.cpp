#include "ui/look/open_books.h"

#include "ui/look/open_window.h"
#include "ui/panels/panel_manager.h"

// What comes and goes by itself has no way out.
OutOfSight::Panels OpenBooks() {
  OutOfSight::Panels books;
  for (const Ref<UIBase>& open : PanelManager::OpenPanels())
    if (open && open->node->GetBelow<OpenWindow>() && open->node->FindBelow("Close")) books.insert(open->uiName);
  return books;
}
