#pragma once
#include "login/stage/login_debut_controller.h"

// Moves the main camera between the views of a new character. It moves closer while the character shows its skills, and
// returns a while later.
class RoleCamera {
 public:
  enum class View { Full, Head, Skill };
  void Begin();  // starts in the full view
  void GoTo(View view);
  // Call it every frame. Looks at `followed`, if there is one.
  void Step(const Ref<LoginDebutController>& debut, const Ref<Node>& followed);

 private:
  View view_ = View::Full;
  float speed_ = 0;  // in metres per second
  float sinceShow_ = 0;  // seconds since the end of the show
};
