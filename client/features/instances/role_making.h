#pragma once
#include "net/subscriptions.h"
#include "platform/scene/component.h"
#include "ui/panels/out_of_sight.h"

// Reacts to films in an instance. Add it to the node of the instance's panel. In the scene where new characters begin,
// it guides the player through films, a dialogue and the first skill. Until the last film has ended, the player can't
// tap anything else.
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
