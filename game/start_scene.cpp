/*
 * Copies the opening film onto the canvas, or does nothing if it can't be loaded.
 */
#include "game/start_scene.h"

#include "platform/assets/kinds.h"
#include "platform/assets/resources.h"
#include "ui/panels/ui_system.h"

void OpenStartScene() {
  if (Ref<NodeTemplate> start = Resources::Load<NodeTemplate>("CGPlayControl")) start->Copy(UISystem::Get().canvas->node);
}
