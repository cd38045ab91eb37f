#pragma once  // To move a light over the prizes of a draw until it stops on the won one: DrawLights
#include "ui/widgets/widget_of.h"

// Plays a sequence of lights: shows or hides one mark after the other, each for a given time.
//
//   lights = DrawLights::On(node);
//   lights->Play({{cells[3], true, 0.05}, {cells[3], false, 0}, {cells[4], true, 0.2}},
//       {this, &FindPanel::ShowPrizes});
//
// If the panel is hidden, it stops without calling the callback.
class DrawLights : public Component {
 public:
  struct Light {
    Ref<Node> mark;
    bool on = true;
    double seconds = 0;
  };
  static Ref<DrawLights> On(const Ref<Node>& panel) { return panel->GetOrAdd<DrawLights>(); }
  void Play(std::vector<Light> lights, Callback<void()> onOver);

 private:
  Routine Run(std::vector<Light> lights, Callback<void()> onOver);
};
