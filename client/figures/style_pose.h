#pragma once  // To show the player as a figure in any fighting style, in its pose or with one of its skills: FigureInStyle, ShowInPose, PlaySkill; the part figure
#include "figures/figure_widget.h"

class NetObject;
class RenderRotation;

// A figure like the player, with another fighting style: it wears the best weapon of that style and has its skills.
//
//   ui.figure->SetRenderObject(RenderTextureManager::RenderPlayerEntity(FigureInStyle(style)));
Ref<NetObject> FigureInStyle(int style);
int StrongestWeapon(int weaponType);  // 0 for none

// The player stands for a second, and then shows what the table "transfer_show_cfg" has for his style.
void ShowInPose(const Ref<RenderRotation>& widget, const std::string& panel);

// One of its skills, once; then it stands again.
void PlaySkill(RenderRotation& widget, int skill);
