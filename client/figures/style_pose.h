#pragma once  // To show the player as a figure in any fighting style, in its pose or with one of its skills: FigureInStyle, StylePose, PlaySkill; the part figure
#include "figures/figure_widget.h"

class NetObject;
class RenderRotation;

// A figure like the player, with another fighting style: it wears the best weapon of that style and has its skills.
//
//   StylePose pose(MainPlayer()->GetPropInt("Faction"));
//   pose.Play(*ui.figure);
//   ui.figure->SetRenderObject(RenderTextureManager::RenderPlayerEntity(pose.figure));
Ref<NetObject> FigureInStyle(int style);
int StrongestWeapon(int weaponType);  // 0 for none

// It stands for a second, and then shows what the table "transfer_show_cfg" has for the style.
struct StylePose {
  explicit StylePose(int style);
  int faction = 0;  // another one where the table has nothing for this one
  Ref<NetObject> figure;
  void Play(FigureWidget& widget) const;

 private:
  UIModelAnimInfo movements_;
};

// One of its skills, once; then it stands again.
void PlaySkill(RenderRotation& widget, int skill);
