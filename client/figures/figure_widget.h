#pragma once
#include "platform/scene/node.h"

class AudioObject;
class BaseEntity;
class EffectObject;
class NetObject;

// An effect or sound during an animation.
struct AnimMoment {
  int id = 0;
  float delay = 0;  // in seconds after the start
};

// An animation that a figure shows in a panel.
struct UIModelAnimListMember {
  FIELD(std::string, stateName);      // a state of its animator; "Attack" is the first attack skill
  FIELD(float, timeofDuration);       // in seconds; 0: as long as the state
  FIELD(std::string, effectID);       // IDs with their delays: "3100005,0.5;3100006"
  FIELD(std::string, audioID);        // the same for sounds
  std::vector<AnimMoment> EffectIDs() const { return Moments(effectID); }
  std::vector<AnimMoment> AudioIDs() const { return Moments(audioID); }
  static std::vector<AnimMoment> Moments(std::string_view text);
};

// The animations for a config ID, or for a fighting style if the ID is 0.
struct UIModelAnimInfo {
  static constexpr int anyFaction = 99;
  FIELD(int, configID);
  FIELD(int, faction);
  FIELD(std::vector<UIModelAnimListMember>, member);
  bool IsFor(NetObject& figure) const;
};

// Reads the animations from a sheet: first config ID and fighting style, then the animations, each with its seconds,
// effects and sounds: "any Stand/4 Attack Stand/2;5001 Stand;0/2 Stand/4/3100005,0.5+3100006/30000150".
void Parse(std::string_view text, UIModelAnimInfo& list);

// Base class of widgets that show figures. The figure repeats a list of animations with their effects and sounds. The
// sheet contains the lists.
class FigureWidget : public Component {
 public:
  FIELD(std::vector<UIModelAnimInfo>, m_animInfo);
  FIELD(bool, isLoop, true);

  void StartPlayAnim();  // plays the first list for this figure; without one the figure does what it does by itself
  void StopPlayAnim();   // also stops the effects and sounds

 protected:
  virtual Ref<BaseEntity> Figure() const = 0;       // none: there is no figure
  virtual Ref<NetObject> FigureObject() const = 0;  // the object that the figure was made from

 private:
  Routine PlayAnim(int index);
  void PlayMoments(const UIModelAnimListMember& member, float from, float to, Ref<BaseEntity> figure);
  void StopMoments();
  std::vector<Ref<EffectObject>> skillEffectObject_;
  std::vector<Ref<AudioObject>> skillAudioObject_;
};
