#pragma once
#include "entity/base/effect_set.h"
#include "entity/base/entity_body.h"

// The shadow below an entity: a round spot, one with the entity's shape, or none.
enum class EntityShadowMode { Low = 0, Default = 2, High = 2, None = 3 };

// The look of an entity: its visibility, layer, tints, shadow and effects.
//
// Hiding only moves the renderers to a layer that the main camera leaves out; the entity itself goes on. Calls of Hide
// are counted, and each needs its own Show before the entity appears again.
class EntityLook : public EntityBody {
 public:
  void Hide();
  void Show();
  // Distance and skills each count as one Hide, however often they are called.
  void HideByDistance() { Vote(hiddenByDistance_, true); }
  void ShowByDistance() { Vote(hiddenByDistance_, false); }
  void HideBySkill() { Vote(hiddenBySkill_, true); }
  void ShowBySkill() { Vote(hiddenBySkill_, false); }
  bool IsVisible() const { return isVisible_; }
  // Takes effect at once and isn't counted. The next counted call overrides it.
  void ShowInternal() { SetVisible(true); }
  void HideInternal() { SetVisible(false); }

  void SetLayer(int layer);  // its layer while it is visible
  void SetAvatar(Ref<Node> model);
  void OnRendererChange();   // call it after changing parts of the model
  // Calls `function` for each renderer until it returns false.
  virtual void ApplyOnRenderers(Callback<bool(Ref<Renderer>)> function);

  void EnablePerObjectLighting(Vec3 direction, Color color);
  void DisablePerObjectLighting();  // lasting
  void Light(Renderer& renderer) const;  // lights a renderer like the rest of the entity

  // Tints are multiplied. To remove one, pass the same colour.
  void SetColor(Color color);
  void UnsetColor(Color color);
  void RevertColor() { Tint({1, 1, 1, 1}); }  // lasting: removes all tints until the next change
  void Flash(Color color = {1, 1, 1, 1});     // fades in half a second


  EntityShadowMode ShadowMode() const { return shadowMode_; }
  void ShadowMode(EntityShadowMode mode);
  void RefreshShadowSettings() { OnSetupShadowQuality(); }

  void EntityEffectStop() { entityEffects_.StopImmediate(); }  // stops the effects of its property "Effect"
  void PlayDeadEffect(int effect);  // lasting
  void AddBufferEffect(int buffer, std::string_view effects);
  void RemoveBufferEffect(int buffer);
  void ClearBufferEffect();
  void ChangeBufferState(bool show);

 protected:
  virtual void OnSetupShadowQuality() { ShadowMode(BestShadow(true)); }
  // Returns High if the device draws such shadows, and this entity may have one. With `always` it may; otherwise only a
  // few entities do.
  EntityShadowMode BestShadow(bool always) const;
  // Hides or shows for one reason, which counts as one Hide. `isHidden` is that reason's own flag.
  void Vote(bool& isHidden, bool hides);
  void RefreshVisibility() { SetVisible(hideCount_ < 1); }
  void UpdateFlashColor();
  Routine PlayEntityEffects();
  void StopEntityEffects() { entityEffects_.Stop(); }
  void DestroyCachedMaterials();

 private:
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
  std::vector<Tinted> materialsCache_;  // the entity's own copies of its materials, made when first needed
  float flashRemain_ = -1;

  EntityShadowMode shadowMode_ = EntityShadowMode::Default;
  Ref<Node> fakeShadowPlane_;

  EffectSet entityEffects_;
  std::map<int, EffectSet> bufferEffect_;
};

// Multiplies colours like shaders do.
Color Multiply(Color a, Color b);
Color Multiply(const std::vector<Color>& colors);
