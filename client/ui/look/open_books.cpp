#include "ui/look/open_books.h"

#include "ui/look/book_frame.h"
#include "ui/panels/panel_manager.h"

OutOfSight::Panels OpenBooks() {
  OutOfSight::Panels books;
  for (const Ref<UIBase>& open : PanelManager::OpenPanels())
    if (open && open->node->GetBelow<BookFrame>()) books.insert(open->uiName);
  return books;
}
