#include "platform/scene/layers.h"

static constexpr std::string_view names[32] = {
    "Default", "TransparentFX", "Ignore Raycast", "", "Water", "UI", "", "",
    "Terrain", "Player", "NPC", "Effect", "Mount", "UIModel", "Pet", "Weapon",
    "TaskNPC", "AirWall", "HideLayer", "LargeBuild", "MiddleBuild", "SmallBuild", "FacadeLayer"};

int LayerNumber(std::string_view name) {
  for (int i = 0; i < 32; ++i) if (!name.empty() && names[i] == name) return i;
  return -1;
}
std::string_view LayerName(int number) { return names[number & 31]; }
