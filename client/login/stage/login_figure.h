#pragma once
#include "net/net_object.h"
#include "platform/anim/animator.h"

class SkinnedRenderer;
struct RoleKeyCfg;

// A wanderer on the stage where one is chosen or made. What it wears follows the properties of its
// object, and it has the names that all characters of the game have.
class LoginFigure : public Component {
 public:
  static Ref<LoginFigure> Make(const RoleKeyCfg& role, Ref<NetObject> object, Ref<Node> stage);  // none without a model

  Ref<NetObject> netObject;
  Ref<Node> AvatarRoot;  // the screens show and hide it
  Vec3 home{0};          // where it stands while it is shown
  Ref<Animator> animator;

  float Orient() const { return orient_; }  // where it looks: the angle from +x towards +z
  void SetOrient(float radians, bool immediate = false);
  void SetOrient(Vec3 direction, bool immediate = false) { SetOrient(std::atan2(direction.z, direction.x), immediate); }
  void ChangeHead(const std::string& model);

 private:
  void OnUpdate() override;
  void OnPropertyChange(Ref<NetObject>, const std::string& name, const Variant&, const Variant& now);
  void PutOn(Ref<SkinnedRenderer>& place, const std::string& part);
  void TakeInHand(int weapon);

  Ref<SkinnedRenderer> body_, head_;
  Ref<Node> weapon_;
  float orient_ = 0;
};
