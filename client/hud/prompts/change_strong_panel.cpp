/*
 * Shows a list of ways to become stronger and starts the one that is clicked. OnStart fetches
 * their ids into ways_, and the list then calls ShowWay to fill its cells. A click goes back
 * through the cell's index to the same entry of ways_, so that vector must not change while the
 * list is shown.
 */
#include "services/change_strong.h"
#include "ui/panel.h"

struct ChangeStrongCellManifest {
  WIDGET(Text, nameText);
};
class ChangeStrongCell : public LoopViewPoolCell {
 public:
  ChangeStrongCellManifest cellmanifest;
  void Init() override { ReadManifest(cellmanifest); }
};
REGISTER(ChangeStrongCell);

struct ChangeStrongPanelManifest {
  WIDGET(TriggerListener, m_closeBtn);
  WIDGET(Rect, bgIma);
  WIDGET(Rect, verticalView);
};

// Lists the ways to become stronger that are open to the player now.
class ChangeStrongPanel : public UIBase {
  ChangeStrongPanelManifest ui;
  Ref<LoopVerticalScrollView> list_;
  Vec3 position_{0};  // as in the sheet
  std::vector<int> ways_;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_closeBtn, {this, [this] { Close(); }});
    list_ = GetTargetComponent<LoopVerticalScrollView>("VerticalScrollView");
    // Remembered before anything moves, so that OnStart can undo a shift by SetShowPosition. That
    // call has to come after OnStart to have an effect.
    if (ui.bgIma) position_ = ui.bgIma->node->Position();
    if (list_) list_->SetHandler({this, &ChangeStrongPanel::ShowWay});
  }
  void OnStart() override {
    ways_ = ChangeStrongManager::CheckChangeStrong();
    PutAt(position_);
    if (list_) list_->Resume(int(ways_.size()));
  }
  void PutAt(Vec3 position) {
    for (auto& part : {ui.bgIma, ui.verticalView})
      if (part) part->node->SetPosition(position);
  }

  OPERATION(SetShowPosition);  // beside a widget; in the interface's world units
  // Slightly right of the given point and below it: (2, 1) becomes (2.8, 0.6).
  void SetShowPosition(float x, float y, float z) { PutAt({x + 0.8f, y - 0.4f, z}); }

  void ShowWay(Ref<LoopViewPoolCell> cell, int index) {
    // The list may ask for more cells than there are ways; those are hidden, and a reused cell is
    // switched on again.
    const bool isThere = index < int(ways_.size());
    const Ref<ChangeStrongCell> row = cell.As<ChangeStrongCell>();
    if (row) row->node->SetActive(isThere);
    if (!row || !isThere) return;
    Row<ChangeStrong> way = ConfigManager::Get<ChangeStrongLoader>()->GetConfig(ways_[size_t(index)]);
    SetText(row->cellmanifest.nameText, way ? GameItemUtil::GetLanguage(way->Title) : "");
  }

  HANDLER(ChangeStrongClick);
  void ChangeStrongClick(int, Ref<Node> button) {
    // -1 stands for a missing list and falls out at the range check below.
    const int index = list_ ? list_->GetIndex(button) : -1;
    if (index < 0 || index >= int(ways_.size())) return;
    ChangeStrongManager::ClickChangeStrong(ways_[size_t(index)]);
    Close();
  }
};
REGISTER(ChangeStrongPanel);
