#include "login/stage/login_stage.h"
#include "platform/anim/state_behaviour.h"

// Moves a character between the front and the back of the login scene, for clips that leap on the spot. The states of
// the animation name this class. The character returns to where it came from.
class LeapsOnStage : public StateBehaviour {
  void OnUpdate(Animator& animator, Moment moment) override {
    const Ref<PlayerEntity> figure = animator.node->GetAbove<PlayerEntity>();
    if (!figure) return;
    const float done = std::min(float(moment.time), 1.0f);
    float back = animator.IsIn("StandFoward") ? 0 : 1;
    if (animator.IsIn("JumpFoward")) back = 1 - done;
    if (animator.IsIn("JumpBack")) back = done;
    const float side = figure->netObject->Get(prop::Sex) ? -1.3f : 1.3f;
    figure->node->SetPosition(LoginStage::Front + back * Vec3(side, 0, 2.2f));
  }
};
REGISTER(LeapsOnStage);
