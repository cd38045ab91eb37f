/*
 * Gives code constants for layer numbers, looked up by layer name, and helpers that build and test
 * masks from them. The fields hold numbers, not masks, so they must pass through Set or Make
 * before they serve as a mask.
 */
#pragma once
#include <initializer_list>

#include "platform/scene/layers.h"

// Numbers of the layers that code uses, and masks with one bit for each layer.
struct Layer {
// The field and the layer can be spelled differently, as with IgnoreRaycast and "Ignore Raycast";
// the text is what gets looked up.
#define LAYER(field, name) static inline const int field = LayerNumber(name)
  LAYER(Default, "Default");
  LAYER(TransparentFX, "TransparentFX");
  LAYER(IgnoreRaycast, "Ignore Raycast");
  LAYER(Water, "Water");
  LAYER(UI, "UI");
  LAYER(Terrain, "Terrain");
  LAYER(Player, "Player");
  LAYER(NPC, "NPC");
  LAYER(Effect, "Effect");
  LAYER(Mount, "Mount");
  LAYER(UIModel, "UIModel");
  LAYER(Pet, "Pet");
  LAYER(Weapon, "Weapon");
  LAYER(TaskNPC, "TaskNPC");
  LAYER(AirWall, "AirWall");
  LAYER(HideLayer, "HideLayer");
  LAYER(LargeBuild, "LargeBuild");
  LAYER(MiddleBuild, "MiddleBuild");
  LAYER(SmallBuild, "SmallBuild");
  LAYER(FacadeLayer, "FacadeLayer");
  LAYER(Furniture, "Furniture");  // blocks walkers but not the camera: trees, lanterns, stalls
#undef LAYER

  // Returns the new mask; the one passed in stays unchanged, so the result must be stored.
  static unsigned Set(unsigned mask, int layer) { return mask | LayerMask(layer); }
  static unsigned Clear(unsigned mask, int layer) { return mask & ~LayerMask(layer); }
  static bool Test(unsigned mask, int layer) { return mask & LayerMask(layer); }
  // An empty list gives 0, a mask without layers. Repeated layers make no difference.
  static unsigned Make(std::initializer_list<int> layers) {
    unsigned mask = 0;
    for (int layer : layers) mask |= LayerMask(layer);
    return mask;
  }
};
