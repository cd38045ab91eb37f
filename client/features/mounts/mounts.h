#pragma once
#include "figures/ui_model.h"
#include "tables/mounts.h"

// Functions that all mount panels use.

Ref<NetObject> CurrentMount();  // none if the player has no mount
Row<MountAttributeCfg> MountRow(const Ref<NetObject>& mount);
bool HasNews(std::string_view panel, int part);  // a red point of `panel` is on for the entry `part` of a list

// A mount's stats: health, attack, defence and speed.
struct MountValues {
  float health = 0, attack = 0, defence = 0, speed = 0;
  explicit MountValues(const Ref<NetObject>& mount);
};

// Sets the camera for a figure to the values in "bossclone_fight_cfg". Without a row there, the sheet's values are
// used.
class FigureFrame {
 public:
  void Fit(const Ref<UIModel>& stage, int figure);

 private:
  bool isKnown_ = false;
  float size_ = 0;
  Vec3 place_{0};
};
