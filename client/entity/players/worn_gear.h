#pragma once
#include <array>

#include "entity/base/effect_set.h"
#include "entity/base/entity_look.h"

class PlayerEntity;
struct EquipMainCfg;

// The weapons in a player's hands. Each has a model and its own effects, and takes the tints of buffs and skills.
class WornGear {
 public:
  explicit WornGear(PlayerEntity* owner) : owner_(owner) {}

  // If the device lacks the bundle of a model, shows the one of `born`.
  void Wear(const EquipMainCfg& row, const EquipMainCfg* born, bool atBest);
  void Remove();
  void Show(bool show);
  void SetLayer(std::string_view layer, bool reset);

  void AddTint(Color color);
  void RemoveTint(Color color);  // removes the first colour equal to it
  void Refresh();                // updates light and shadow from the owner
  void ForEachRenderer(Callback<bool(Ref<Renderer>)> function);
  Ref<Node> FindBindPoint(std::string_view name);

 private:
  struct Weapon {
    Ref<EffectObject> model;
    EffectSet effects;
  };
  void Hold(Weapon& weapon, int model, int born, int effect, int bestEffect);
  void Prepare(Renderer& renderer);
  // A weapon put on later keeps its own colour until the next change of tints.
  void ShowTints() { Tint(Multiply(tints_)); }
  void Tint(Color color);

  PlayerEntity* const owner_;
  std::array<Weapon, 2> weapons_;  // left and right
  std::vector<Color> tints_;
};

// Returns the effect `wanted` of a piece of gear, or `instead` if the device lacks it. Returns 0 if no table has it.
int ShownEffect(int wanted, int instead);
