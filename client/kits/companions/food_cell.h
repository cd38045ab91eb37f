#pragma once
#include "kits/companions/feeding.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/widgets/shortcuts.h"

struct PerfusionMainItemCellManifest {
  WIDGET(TriggerListener, Employ);  // disabled without the food
  WIDGET(SImage, equipIcon);
  WIDGET(SImage, equipFrame);
  WIDGET(SImage, equipBg);
  WIDGET(Text, sliderText);         // how often it has been used
  WIDGET(Text, numberText);
  WIDGET(Slider, slider);
};

// Food that makes companions stronger. A tap on its picture opens its tips, or uses it if the panel has set the amount.
class PerfusionMainItemCell : public LoopViewPoolCell {
 public:
  int curNum = 0;
  Callback<void()> gamChange;  // called first for such a tap

  const PerfusionMainItemCellManifest& Widgets() const { return manifest_; }
  void Init() override { ReadManifest(manifest_); }
  void Reset() override;
  void SetItem(const CommonGrowthFosterCfg& food, const std::string& countFormat);  // `countFormat` is "{0}/1"
  void SetFosterExp(const CommonGrowthFosterCfg& food);

 private:
  HANDLER(OnImageClick);
  void OnImageClick();
  PerfusionMainItemCellManifest manifest_;
  int ItemID_ = 0, fosterId_ = 0;
};
