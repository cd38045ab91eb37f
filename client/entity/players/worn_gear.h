#pragma once
#include <array>

#include "entity/base/effect_set.h"

class PlayerEntity;
struct EquipMainCfg;

// The weapons in a player's hands: a model for each, with effects of its own, in the tint of the buffs and
// skills that want one.
class WornGear {
 public:
  explicit WornGear(PlayerEntity* owner) : owner_(owner) {}

  // Where the bundle of a model is not on this device, the one of `born` is shown.
  void Wear(const EquipMainCfg& row, const EquipMainCfg* born, bool atBest);
  void Remove();
  void Show(bool show);
  void SetLayer(std::string_view layer, bool reset);

  void AddTint(Color color);
  void RemoveTint(Color color);  // the first equal one
  void Refresh();                // light and shadow as its owner's
  void ForEachRenderer(Callback<bool(Ref<Renderer>)> function);
  Ref<Node> FindBindPoint(std::string_view name);

 private:
  struct Weapon {
    Ref<EffectObject> model;
    EffectSet effects;
  };
  void Hold(Weapon& weapon, int model, int born, int effect, int bestEffect);
  void Prepare(Renderer& renderer);
  void ShowTints() { Tint(Multiply(tints_)); }  // a weapon that is taken up later has its own colour until the next
  void Tint(Color color);

  PlayerEntity* const owner_;
  std::array<Weapon, 2> weapons_;  // left and right
  std::vector<Color> tints_;
};

// An effect that is somebody's gear, or the other one when it is not on this device; 0 for one that no table knows.
int ShownEffect(int wanted, int instead);
