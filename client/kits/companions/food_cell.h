#pragma once
#include "kits/companions/feeding.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/widgets/shortcuts.h"

struct PerfusionMainItemCellManifest {
  WIDGET(TriggerListener, Employ);  // not without the food
  WIDGET(SImage, equipIcon);
  WIDGET(SImage, equipFrame);
  WIDGET(SImage, equipBg);
  WIDGET(Text, sliderText);         // how often it has been fed
  WIDGET(Text, numberText);
  WIDGET(Slider, slider);
};

// Something that makes companions stronger. A tap on its picture tells about it, or feeds them where the panel says how
// much of it there is.
class PerfusionMainItemCell : public LoopViewPoolCell {
 public:
  int curNum = 0;
  Callback<void(Ref<Node>)> gamChange;  // hears of such a tap first

  const PerfusionMainItemCellManifest& Widgets() const { return m_manifest; }
  void Init() override { ReadManifest(m_manifest); }
  void Reset() override;
  void SetItem(const CommonGrowthFosterCfg& food, const std::string& countFormat);  // "{0}/1"
  void SetFosterExp(const CommonGrowthFosterCfg& food);

 private:
  HANDLER(OnImageClick);
  void OnImageClick(int, Ref<Node> image);
  PerfusionMainItemCellManifest m_manifest;
  int ItemID = 0, fosterId = 0;
};
