#pragma once  // To let a light run over the prizes of a board, and stay on what was won: DrawLights
#include "ui/widgets/widget_of.h"

// A show of lights: one mark after the other is shown or hidden, each for its time.
//
//   lights = DrawLights::On(node);
//   lights->Play({{cells[3], true, 0.05}, {cells[3], false, 0}, {cells[4], true, 0.2}},
//       {this, &FindPanel::ShowPrizes});
//
// It ends without a word when the panel is hidden.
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
