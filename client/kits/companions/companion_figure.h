#pragma once  // To show a mount, pet or ally on a stage of a panel: ShowCompanion
// The table "bossclone_fight_cfg" sets its position.
#include "figures/render_rotation.h"

// Shows a mount, pet or ally in the widget, instead of the one before. Call ClearRenderTexture when the panel closes.
void ShowCompanion(const Ref<RenderRotation>& widget, int id, const std::string& panel);
