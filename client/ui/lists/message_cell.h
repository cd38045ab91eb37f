#pragma once  // To list lines of text, such as a log: FactionWarehouseMsgCell
#include "ui/panel.h"

struct FactionWarehouseMsgCellManifest {
  WIDGET(Text, msg);
};
class FactionWarehouseMsgCell : public CellOf<FactionWarehouseMsgCellManifest> {};
