#pragma once
#include "platform/draw/renderer.h"

// Shader values for a single renderer, the one beside this component.
class MaterialObject : public Component {
 public:
  Color GetColor(ValueName name) const;
  Vec4 GetVector(ValueName name) const { return renderer_ ? renderer_->GetValue(name) : Vec4(0); }
  float GetFloat(ValueName name) const { return GetVector(name).x; }
  void SetVector(ValueName name, Vec4 value) {
    if (renderer_) renderer_->SetValue(name, value);
  }

 private:
  void OnCreate() override { renderer_ = node->Get<Renderer>(); }
  Ref<Renderer> renderer_;
};

// Shows the pictures of a texture one after the other: from left to right, beginning with the upper row.
class TextureSheetAnimation : public Component {
 public:
  FIELD(float, delay);
  FIELD(int, xTiles, 1);
  FIELD(int, yTiles, 1);
  FIELD(int, frameCount, -1);      // -1: all tiles
  FIELD(float, frameRate, 30.0f);  // pictures per second
  FIELD(int, cycles, 1);           // -1: without end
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
