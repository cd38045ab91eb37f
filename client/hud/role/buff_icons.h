#pragma once
#include "platform/widgets/image.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/pictures/simage.h"

// The icons of what works on the player: one for each buff that may be seen, or for all. Stands on the row's node.

struct CityPanelBufferCellManifest {
  WIDGET(Image, cd);  // covers the part of its time that has passed
};

// The icon of a buff of the main player.
class CityPanelBufferCell : public LoopViewPoolCell {
 public:
  CityPanelBufferCellManifest ui;
  int config = 0;          // the buff's rule
  std::string configName;  // tells two buffs of the same rule apart
  Ref<SImage> Icon;
  void Init() override {
    ReadManifest(ui);
    Icon = SImage::On(node);
  }
};

class BuffIcons : public Component {
 public:
  void Fill(const Ref<LoopViewPool>& pool) {  // anew, from the record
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
  std::vector<int> rows_;  // of the record, for each of them
};
