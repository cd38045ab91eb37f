#pragma once  // To show a mount, pet or ally on a stage of the panel: ShowCompanion; where it stands, "bossclone_fight_cfg" says
#include "figures/render_rotation.h"

// A mount, a pet or an ally of the tables on a stage of its own in the widget, in place of the one before. The panel
// calls
// ClearRenderTexture when it closes.
void ShowCompanion(const Ref<RenderRotation>& widget, int id, const std::string& panel);
