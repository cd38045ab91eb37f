#pragma once
#include "platform/scene/node.h"

class AudioObject;
class BaseEntity;
class EffectObject;
class NetObject;

// An effect or a sound at a moment of a movement.
struct AnimMoment {
  int id = 0;
  float delay = 0;  // seconds after its start
};

// One of the movements that a figure shows in a panel.
struct UIModelAnimListMember {
  FIELD(std::string, stateName);      // of its animator; "Attack" is the first one of its skills
  FIELD(float, timeofDuration);       // seconds; 0: as long as the state
  FIELD(std::string, effectID);       // "3100005,0.5;3100006": ids, with their delays
  FIELD(std::string, audioID);        // the same for sounds
  std::vector<AnimMoment> EffectIDs() const { return Moments(effectID); }
  std::vector<AnimMoment> AudioIDs() const { return Moments(audioID); }
  static std::vector<AnimMoment> Moments(std::string_view text);
};

// What a kind of figure shows: that of a config id, or of a faction where it is 0.
struct UIModelAnimInfo {
  static constexpr int anyFaction = 99;
  FIELD(int, configID);
  FIELD(int, faction);
  FIELD(std::vector<UIModelAnimListMember>, member);
  bool IsFor(NetObject& figure) const;
};

// In sheets: whom it is for, by config id and faction, then its movements, each with its seconds, effects and sounds:
// "any Stand/4 Attack Stand/2;5001 Stand;0/2 Stand/4/3100005,0.5+3100006/30000150".
void Parse(std::string_view text, UIModelAnimInfo& list);

// Base of the widgets that show figures: the figure goes through a list of movements with their effects and
// sounds, over and over. The sheet gives the lists.
class FigureWidget : public Component {
 public:
  FIELD(std::vector<UIModelAnimInfo>, m_animInfo);
  FIELD(bool, isLoop, true);

  void StartPlayAnim();  // the first list that is for the figure; without one it does what it does by itself
  void StopPlayAnim();   // its effects and sounds as well

 protected:
  virtual Ref<BaseEntity> Figure() const = 0;       // none: there is nobody to show
  virtual Ref<NetObject> FigureObject() const = 0;  // what it was made of

 private:
  Routine PlayAnim(int index);
  void PlayMoments(const UIModelAnimListMember& member, float from, float to, Ref<BaseEntity> figure);
  void StopMoments();
  std::vector<Ref<EffectObject>> skillEffectObject_;
  std::vector<Ref<AudioObject>> skillAudioObject_;
};
