#pragma once
#include "platform/draw/renderer.h"

// Shader values of the renderer beside it, for this one renderer alone. What is set is seen after Flush.
class MaterialObject : public Component {
 public:
  Color GetColor(ValueName name) const;
  Vec4 GetVector(ValueName name) const;
  float GetFloat(ValueName name) const { return GetVector(name).x; }
  void SetColor(ValueName name, Color value) { values_.SetColor(name, value); }
  void SetVector(ValueName name, Vec4 value) { values_.SetVector(name, value); }
  void SetFloat(ValueName name, float value) { values_.SetFloat(name, value); }
  void Flush() {
    if (renderer_) renderer_->SetValues(values_);
  }

 private:
  void OnCreate() override;
  Ref<Renderer> renderer_;
  ShaderValues values_;
};

// Shows the pictures of a texture one after the other: from left to right, the upper row first.
class TextureSheetAnimation : public Component {
 public:
  FIELD(float, delay);
  FIELD(int, xTiles, 1);
  FIELD(int, yTiles, 1);
  FIELD(int, frameCount, -1);      // -1: as many as there are tiles
  FIELD(float, frameRate, 30.0f);  // pictures a second
  FIELD(int, cycles, 1);           // -1: for ever
  FIELD(std::string, texturePropName, "_MainTex");
  void RefreshMaterial();

 private:
  void OnCreate() override;
  void OnEnable() override;
  void OnUpdate() override;
  Ref<MaterialObject> material_;
  int frame_ = 0, played_ = 0;
  float elapsed_ = 0;
  bool isPlaying_ = false, waits_ = false;
};
