#pragma once  // To show the player in another fighting style: FigureInStyle
// To show the player in a pose of the current style: ShowInPose
// To show a skill of a fighting style: PlaySkill
#include "figures/figure_widget.h"

class NetObject;
class RenderRotation;

// Returns a figure of the player with another fighting style. It has the best weapon and the skills of that style.
//
//   ui.figure->SetRenderObject(RenderTextureManager::RenderPlayerEntity(FigureInStyle(style)));
Ref<NetObject> FigureInStyle(int style);
int StrongestWeapon(int weaponType);  // 0 if there is none

// Shows the player standing for a second, and then with the animation of the style in "transfer_show_cfg".
void ShowInPose(const Ref<RenderRotation>& widget, const std::string& panel);

// Plays a skill of the figure once.
void PlaySkill(RenderRotation& widget, int skill);
