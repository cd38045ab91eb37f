#pragma once
#include <map>
#include <set>
#include <string>

#include "platform/draw/texture.h"

// Named values that a shader reads: "_Color", "_MainTex", "_Gray". An absent one reads as 0,
// white or none.
struct ShaderValues {
  std::map<std::string, float, std::less<>> floats;
  std::map<std::string, Vec4, std::less<>> vectors;
  std::map<std::string, Color, std::less<>> colors;
  std::map<std::string, Ref<Texture>, std::less<>> textures;
};

// How a surface looks: a shader by name, its values and its switches.
class Material : public Asset {
 public:
  explicit Material(std::string shader = "Plain") : shader(std::move(shader)) {}
  std::string shader;  // see platform/draw/shaders
  ShaderValues values;
  std::set<std::string, std::less<>> keywords;
  int queue = 0;  // drawn earlier when smaller; 0: the shader's own

  bool Has(std::string_view name) const;
  float GetFloat(std::string_view name) const;
  Vec4 GetVector(std::string_view name) const;
  Color GetColor(std::string_view name) const;
  Ref<Texture> GetTexture(std::string_view name) const;
  void SetFloat(std::string_view name, float value) { values.floats.insert_or_assign(std::string(name), value); }
  void SetVector(std::string_view name, Vec4 value) { values.vectors.insert_or_assign(std::string(name), value); }
  void SetColor(std::string_view name, Color value) { values.colors.insert_or_assign(std::string(name), value); }
  void SetTexture(std::string_view name, Ref<Texture> value) { values.textures.insert_or_assign(std::string(name), std::move(value)); }

  Ref<Material> Copy() const;
  void Load(std::string_view data) override;  // a MessagePack record, see material.cpp
};
