#pragma once
#include <set>
#include <string>

#include "platform/draw/texture.h"

// The name of a shader value, as a number. A text converts to it. Code that sets a value every frame may keep it:
// static const ValueName gray = "_Gray";
struct ValueName {
  ValueName(std::string_view name);
  ValueName(const char* name) : ValueName(std::string_view(name)) {}
  ValueName(const std::string& name) : ValueName(std::string_view(name)) {}
  int id;
  std::string_view Text() const;
  Vec4 Default() const;  // the value if nothing sets it: white for "_Color", mostly 0
  friend bool operator==(ValueName, ValueName) = default;
};

// Named values that a shader reads, such as "_Color", "_MainTex" and "_Gray". A missing value reads as the shader's
// default.
class ShaderValues {
 public:
  struct Entry {
    ValueName name;
    Vec4 value{0};  // a float is in x; a colour is red, green, blue, alpha
    Ref<Texture> texture;
  };
  const Entry* Find(ValueName name) const {
    for (const Entry& entry : entries)
      if (entry.name == name) return &entry;
    return nullptr;
  }
  void Set(ValueName name, Vec4 value, Ref<Texture> texture = nullptr);
  std::vector<Entry> entries;  // a list, because it is faster than a map for few entries

  bool Has(ValueName name) const { return Find(name) != nullptr; }
  float GetFloat(ValueName name) const { return GetVector(name).x; }
  Vec4 GetVector(ValueName name) const;
  Color GetColor(ValueName name) const;
  Ref<Texture> GetTexture(ValueName name) const;
  void SetFloat(ValueName name, float value) { Set(name, Vec4(value, 0, 0, 0)); }
  void SetVector(ValueName name, Vec4 value) { Set(name, value); }
  void SetColor(ValueName name, Color value) { Set(name, {value.r, value.g, value.b, value.a}); }
  void SetTexture(ValueName name, Ref<Texture> value) { Set(name, Vec4(0), std::move(value)); }
  void Clear() { entries.clear(); }
};

// How a surface looks: the name of a shader (see platform/draw/shaders.h), its values and keywords.
class Material : public Asset, public ShaderValues {
 public:
  explicit Material(std::string shader = "Plain") : shader(std::move(shader)) {}
  std::string shader;
  std::set<std::string, std::less<>> keywords;
  int queue = 0;  // smaller ones are drawn first; 0: the shader's own queue

  Ref<Material> Copy() const;
  void Load(std::string data) override;  // `data` is a MaterialData; a ReferenceScope finds the textures
};

// A material as bundles store it.
struct MaterialData {
  struct Value {
    FIELD(std::string, Name);
    FIELD(std::vector<float>, Numbers);  // one for a float, four for a colour or vector
    FIELD(std::string, Texture);
  };
  FIELD(std::string, Shader);
  FIELD(int, Queue);
  FIELD(std::vector<std::string>, Keywords);
  FIELD(std::vector<Value>, Values);
};
