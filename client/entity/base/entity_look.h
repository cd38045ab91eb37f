#pragma once
#include "entity/base/effect_set.h"
#include "entity/base/entity_body.h"

// What lies below an entity: a spot on the ground, a shadow of its own shape, or nothing.
enum class EntityShadowMode { Low = 0, Default = 2, High = 2, None = 3 };

// How an entity looks: whether it is seen, on which layer, in which tint, with which shadow and effects.
//
// A hidden entity lives on. Its renderers only move to a layer that the main camera does not show.
// Hiding is counted: it is seen again once all who have hidden it have shown it.
class EntityLook : public EntityBody {
 public:
  void Hide();
  void Show();
  // Those who hide it again and again count once each: the distance from the player, and skills.
  void HideByDistance() { Vote(hiddenByDistance_, true); }
  void ShowByDistance() { Vote(hiddenByDistance_, false); }
  void HideBySkill() { Vote(hiddenBySkill_, true); }
  void ShowBySkill() { Vote(hiddenBySkill_, false); }
  bool IsVisible() const { return isVisible_; }
  // At once and uncounted; the next counted change decides again.
  void ShowInternal() { SetVisible(true); }
  void HideInternal() { SetVisible(false); }

  void SetLayer(int layer);  // where it is while it is seen
  void SetAvatar(Ref<Node> model);
  void OnRendererChange();   // for whoever has changed parts of the figure
  // One renderer after the other, until the function answers false.
  virtual void ApplyOnRenderers(Callback<bool(Ref<Renderer>)> function);

  void EnablePerObjectLighting(Vec3 direction, Color color);
  void DisablePerObjectLighting();  // lasting
  void Light(Renderer& renderer) const;  // as all of this entity is lit

  // Tints multiply; each is taken away by its value.
  void SetColor(Color color);
  void UnsetColor(Color color);
  void RevertColor() { Tint({1, 1, 1, 1}); }  // lasting: until the next change
  void Flash(Color color = {1, 1, 1, 1});     // fades within half a second


  EntityShadowMode ShadowMode() const { return shadowMode_; }
  void ShadowMode(EntityShadowMode mode);
  void RefreshShadowSettings() { OnSetupShadowQuality(); }

  void EntityEffectStop() { entityEffects_.StopImmediate(); }  // those of its "Effect" property
  void PlayDeadEffect(int effect);  // lasting
  void AddBufferEffect(int buffer, std::string_view effects);
  void RemoveBufferEffect(int buffer);
  void ClearBufferEffect();
  void ChangeBufferState(bool show);

 protected:
  virtual void OnSetupShadowQuality() { ShadowMode(BestShadow(true)); }
  // One of its own shape, where the device draws them: for whoever must have it, and for a few others.
  EntityShadowMode BestShadow(bool always) const;
  void RefreshVisibility() { SetVisible(hideCount_ < 1); }
  void UpdateFlashColor();
  Routine PlayEntityEffects();
  void StopEntityEffects() { entityEffects_.Stop(); }
  void DestroyCachedMaterials();

 private:
  void Vote(bool& vote, bool hide);
  void SetVisible(bool visible);
  void ApplyLayer(int layer);
  void Tint(Color tint);
  bool SearchMaterials();

  int hideCount_ = 0;
  bool hiddenByDistance_ = false, hiddenBySkill_ = false, isVisible_ = true;
  int entityLayer_ = 0;

  bool perObjectLighting_ = false;
  Vec3 lightDir_{0, 0, 1};
  Color lightColor_;

  std::vector<Color> entityColorStack_;
  struct Tinted {
    Ref<Material> material;
    Color own;
  };
  std::vector<Tinted> materialsCache_;  // the entity's own copies, made when they are first needed
  float flashRemain_ = -1;

  EntityShadowMode shadowMode_ = EntityShadowMode::Default;
  Ref<Node> fakeShadowPlane_;

  EffectSet entityEffects_;
  std::map<int, EffectSet> bufferEffect_;
};

// Colours on top of one another, as shaders mix them.
Color Multiply(Color a, Color b);
Color Multiply(const std::vector<Color>& colors);
