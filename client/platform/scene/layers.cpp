/*
 * Finds layer numbers by name and reads layer selections from text into bit masks.
 */
#include "platform/scene/layers.h"

#include "base/log.h"
#include "base/text.h"

static constexpr std::string_view names[32] = {"Default", "TransparentFX", "Ignore Raycast", "", "Water", "UI", "", "",
    "Terrain", "Player", "NPC", "Effect", "Mount", "UIModel", "Pet", "Weapon", "TaskNPC", "AirWall", "HideLayer",
    "LargeBuild", "MiddleBuild", "SmallBuild", "FacadeLayer", "Furniture"};

int LayerNumber(std::string_view name) {
  for (int i = 0; i < 32; ++i)
    if (!name.empty() && names[i] == name) return i;
  return -1;
}

void Parse(std::string_view text, Layers& layers) {
  layers.mask = 0;
  for (std::string_view entry : Split(text, ';')) {
    entry = Trim(entry);
    bool leftOut = entry.starts_with('-');
    if (leftOut) entry.remove_prefix(1);
    int number = LayerNumber(entry);
    unsigned mask = entry == "all" ? ~0u : number < 0 ? 0 : LayerMask(number);
    if (!mask && !entry.empty()) LogError("there is no layer called " + std::string(entry));
    // Entries apply from left to right, starting with no layers. "all;-UI" sets all bits and then
    // clears bit 5, while "-UI;all" ends with all layers.
    layers.mask = leftOut ? layers.mask & ~mask : layers.mask | mask;
  }
}
