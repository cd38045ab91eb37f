#pragma once  // To lay a panel that was open already on top of the others again
#include "ui/panels/ui_base.h"

// The main screen, what comes by itself and what stands beside the game keep their places.
void LayOnTop(std::vector<Ref<UIBase>>& open, const Ref<UIBase>& panel);
