#pragma once  // To list the equipment of allies: BeautyEquipCell
#include "ui/panel.h"

struct BeautyEquipCellManifest {
  WIDGET(SImage, photo);
  WIDGET(SImage, frame);
  WIDGET(SImage, bg);
  WIDGET(Text, name);
  WIDGET(Text, rankLevel);
};
class BeautyEquipCell : public LoopViewPoolCell {
 public:
  const BeautyEquipCellManifest& cellmanifest() const { return ui_; }
  void Init() override { ReadManifest(ui_); }
  void Reset() override;  // shows an empty slot

 private:
  BeautyEquipCellManifest ui_;
};
