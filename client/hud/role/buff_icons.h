#pragma once
#include "platform/widgets/image.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/pictures/simage.h"

// The icons of the player's buffs: one for each visible buff, or one for all. Add it to the row's node.

struct CityPanelBufferCellManifest {
  WIDGET(Image, cd);  // covers the part of the duration that has passed
};

// The icon of a buff of the main player.
class CityPanelBufferCell : public LoopViewPoolCell {
 public:
  CityPanelBufferCellManifest ui;
  int config = 0;          // the ID of the buff's rule
  std::string configName;  // distinguishes two buffs of the same rule
  Ref<SImage> Icon;
  void Init() override {
    ReadManifest(ui);
    Icon = SImage::On(node);
  }
};

class BuffIcons : public Component {
 public:
  void Fill(const Ref<LoopViewPool>& pool) {  // shows the buffs of the record again
    pool_ = pool;
    Fill();
  }
  void FillAll(const Ref<LoopViewPool>& pool) {
    showsAll_ = true;
    Fill(pool);
  }
  const std::vector<Ref<CityPanelBufferCell>>& Cells() const { return cells_; }
  static bool IsSeen(int buff);

 protected:
  void OnUpdate() override;

 private:
  void Fill();
  Ref<LoopViewPool> pool_;
  bool showsAll_ = false;
  std::vector<Ref<CityPanelBufferCell>> cells_;
  std::vector<int> rows_;  // the record's row of each cell
};
