#pragma once
#include "figures/ui_model.h"
#include "tables/mounts.h"

// What screens about mounts have in common.

Ref<NetObject> CurrentMount();  // none until the player has one
Row<MountAttributeCfg> MountRow(const Ref<NetObject>& mount);
bool HasNews(std::string_view panel, int part);  // a red point of that panel is about this part of a list

std::string GetClass(int number);  // how a grade is called, composed like counting words

// What a mount gives now: health, attack and defence, and its speed.
struct MountValues {
  float health = 0, attack = 0, defence = 0, speed = 0;
  explicit MountValues(const Ref<NetObject>& mount);
};

// The camera of a stage stands where "bossclone_fight_cfg" has it for the figure, or else as the sheet says.
class FigureFrame {
 public:
  void Fit(const Ref<UIModel>& stage, int figure);

 private:
  bool isKnown_ = false;
  float size_ = 0;
  Vec3 place_{0};
};
