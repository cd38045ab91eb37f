/*
 * Turns clip names into asset handles, polls them while they load, and hands them to an animation
 * controller as replacements for its dummy clips. Want stores each new name and raises changed_.
 * HasArrived moves the loading on, and Apply builds the complete list of pairs and lowers changed_
 * again. Release empties every place, which drops the handles.
 */
#include "entity/skills/skill_clips.h"

#include "base/text.h"

std::string SkillClips::StateOf(int place) {
  return Format("Skill_{0}.Action_{1}", {place / actions, place % actions});
}

void SkillClips::SetSkillAction(int skill, int action, std::string clip) {
  if (skill < 0 || skill >= skills || action < 0 || action >= actions) return LogError("Inavlid skill action index");
  // Skill 6 with action 2 lands in place 6 * 5 + 2 = 32, and StateOf splits 32 back into 6 and 2.
  Want(places_[size_t(skill * actions + action)], std::move(clip));
}

void SkillClips::Want(Place& place, std::string name) {
  if (place.name == name) return;
  place.name = std::move(name);
  changed_ = true;
  place.clip = {};
  // "boy/skill0_action0" gives the bundle "animations/anim_boy_skill0_action0.bundle" and, within
  // it, the clip "boy@skill0_action0". An empty name leaves the handle empty.
  if (!place.name.empty())
    place.clip = {"animations/anim_" + LowerCase(ReplaceAll(ReplaceAll(place.name, "/", "_"), "@", "_")) + ".bundle",
        ReplaceAll(place.name, "/", "@")};
}

bool SkillClips::HasArrived() {
  bool all = true;
  ForEach([&](Place& place) {
    // The visit doesn't stop at the first clip that is still loading, so Arrives is called for
    // every place each time.
    place.clip.Arrives();
    all &= !place.clip.IsLoading();
  });
  return all;
}
std::string SkillClips::Pending() const {
  std::string names;
  const_cast<SkillClips*>(this)->ForEach([&](Place& place) {
    if (place.clip.IsLoading()) names += " " + place.name;
  });
  return names;
}

void SkillClips::Apply(OverrideController& controller, const Ref<AnimationClip>& stand) {
  std::vector<OverrideController::Pair> pairs;
  auto& clips = controller.Base()->clips;
  auto replace = [&](const std::string& dummy, const Ref<AnimationClip>& clip) {
    const int base = controller.Base()->FindClip(dummy);
    if (base >= 0) pairs.push_back({clips[size_t(base)], clip});
    else if (clip) LogWarning(Format("the controller {0} has no place {1}", {controller.Base()->name, dummy}));
  };
  // Place 30 is the first action of skill 6. The special show takes it over once its clip is
  // there; until then the place keeps its ordinary clip.
  constexpr int shown = 6 * actions;
  for (int place = 0; place < places; ++place) {
    const bool special = place == shown && specialShow_.clip.Get();
    replace(Format("dummy_skill{0}_action{1}", {place / actions, place % actions}),
        (special ? specialShow_ : places_[size_t(place)]).clip.Get());
  }
  if (stand && standOver_.clip.Get()) pairs.push_back({stand, standOver_.clip.Get()});
  controller.Apply(pairs);
  changed_ = false;
}

void SkillClips::Release() {
  ForEach([](Place& place) {
    place.clip = {};
    place.name.clear();
  });
}
