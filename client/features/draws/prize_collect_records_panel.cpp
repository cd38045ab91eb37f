/*
 * Shows the winners' log as a scrolling list in a separate window; OpenLog passes the lines as
 * arguments to InitData, which keeps them because the cells are filled later by index.
 */
#include "features/draws/drawn.h"
#include "ui/panel.h"

struct PrizeCollectRecordsPanelManifest {
  WIDGET(LoopVerticalScrollView, loopView, FactionWarehouseMsgCell);
};

// The winners of a draw when the panel was opened.
class PrizeCollectRecordsPanel : public UIBase {
  OPERATION(InitData);
  HANDLER(ClickButton);

  void Init() override {
    ReadManifest(ui);
    ui.loopView->SetHandler(
        {this, [this](Ref<LoopViewPoolCell> line, int index) { ShowLogLine(line, strLog_, index); }});
  }
  void InitData(QuickVarList& lines) {
    strLog_.clear();
    for (int i = 0; i < lines.Count(); ++i) strLog_.push_back(lines.GetString(i));
    // With no lines, the list is not started.
    if (!strLog_.empty()) ui.loopView->Resume(int(strLog_.size()));
  }
  void ClickButton() { Close(); }

  PrizeCollectRecordsPanelManifest ui;
  std::vector<std::string> strLog_;
};
REGISTER(PrizeCollectRecordsPanel);
