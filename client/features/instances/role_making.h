#pragma once
#include "net/subscriptions.h"
#include "platform/scene/component.h"
#include "ui/panels/out_of_sight.h"

// On the node of an instance's panel: what its films bring about. In the scene where roles begin the player is led by
// the hand: films, a talk and his first skill follow one another, and until the last film has ended he can tap nothing
// else.
class RoleMaking : public Component {
  void OnCreate() override;
  void OnFilmBegins(GameEventTypes, QuickVarList& args);
  void OnFilmEnds(GameEventTypes, QuickVarList& args);
  void OnPanelCloses(GameEventTypes, QuickVarList& args);
  void OnSkill(GameEventTypes, QuickVarList&);
  void OnFirstWalk();

  enum Step { Arrives, LearnsToStrike, HasStruck, Done } step_ = Arrives;
  Subscriptions changes_;
  OutOfSight others_;
};
