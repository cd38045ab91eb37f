#pragma once
#include <array>

#include "core/assets/asset_handle.h"
#include "platform/anim/override_controller.h"

// The clips that an entity's skills are shown with. Every controller has 40 places for them, eight skills
// with five actions each; here they are filled, once the clips have loaded. A bundle stays open for as
// long as its clip has a place.
class SkillClips {
 public:
  static constexpr int skills = 8, actions = 5, places = skills * actions;
  static std::string StateOf(int place);  // "Skill_0.Action_2"

  // A clip as tables name it, "boy/skill0_action0"; empty: the place keeps the controller's own.
  void SetSkillAction(int skill, int action, std::string clip);
  void SetStandOver(std::string clip) { Want(standOver_, std::move(clip)); }      // how it stands
  // a clip that plays before the first action of skill 6
  void SetSpecialShow(std::string clip) { Want(specialShow_, std::move(clip)); }

  bool HasArrived();       // for every frame until all that were set are there, or missing
  std::string Pending() const;  // what has not
  bool HasChanged() const { return changed_; }
  void Apply(OverrideController& controller, const Ref<AnimationClip>& stand);
  void ApplyAgain() { changed_ = true; }
  void Release();

 private:
  struct Place {
    std::string name;
    AssetHandle<AnimationClip> clip;
  };
  void Want(Place& place, std::string name);
  template <class Visit>
  void ForEach(Visit visit) {
    for (Place& place : places_) visit(place);
    visit(standOver_);
    visit(specialShow_);
  }

  std::array<Place, places> places_;
  Place standOver_, specialShow_;
  bool changed_ = false;
};
