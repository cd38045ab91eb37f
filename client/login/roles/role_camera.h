#pragma once
#include "login/stage/login_debut_controller.h"

// Moves the main camera between the views in which a new role is looked at. While the figure shows what
// it can do, the camera is near by itself, and goes back a while after the end.
class RoleCamera {
 public:
  enum class View { Full, Head, Skill };
  void Begin();  // in the full view, at once
  void GoTo(View view);
  // every frame; looks at a node, if one is given
  void Step(const Ref<LoginDebutController>& debut, const Ref<Node>& followed);

 private:
  View view_ = View::Full;
  float speed_ = 0;       // metres a second
  float sinceShow_ = 0;   // seconds since the end of the show
};
