#pragma once
#include <array>

#include "core/assets/asset_handle.h"
#include "platform/anim/override_controller.h"

// The animation clips of an entity's skills. Every controller has 40 places for them: eight skills with five actions
// each. This class fills them when the clips are loaded. The bundle of a clip stays loaded while the clip is in use.
class SkillClips {
 public:
  static constexpr int skills = 8, actions = 5, places = skills * actions;
  static std::string StateOf(int place);  // returns "Skill_0.Action_2"

  // `clip` has the format of the tables, "boy/skill0_action0". If it is empty, the controller's own clip stays.
  void SetSkillAction(int skill, int action, std::string clip);
  void SetStandOver(std::string clip) { Want(standOver_, std::move(clip)); }      // sets how the entity stands
  // Sets a clip that plays before the first action of skill 6.
  void SetSpecialShow(std::string clip) { Want(specialShow_, std::move(clip)); }

  bool HasArrived();       // call it every frame until it returns true: each clip is loaded or missing
  std::string Pending() const;  // the clips still loading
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
