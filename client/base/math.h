#pragma once
#define GLM_FORCE_XYZW_ONLY
#define GLM_ENABLE_EXPERIMENTAL
#include <string_view>

#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

// Space is left-handed: x to the right, y up, z forward, away from the viewer. Lengths are metres in the world and
// canvas units in the interface. Angles are degrees; a turn by 90 about y looks along x.
using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Quat = glm::quat;
using Mat4 = glm::mat4;

struct Color {
  float r = 1, g = 1, b = 1, a = 1;
  friend bool operator==(const Color&, const Color&) = default;
};

struct Box2 {  // a rectangle: lower left corner and size
  float x = 0, y = 0, width = 0, height = 0;
  float Right() const { return x + width; }
  float Top() const { return y + height; }
  bool Contains(Vec2 point) const { return point.x >= x && point.x < Right() && point.y >= y && point.y < Top(); }
  friend bool operator==(const Box2&, const Box2&) = default;
};

struct Ray {
  Vec3 origin{0}, direction{0, 0, 1};  // `direction` has length 1
  Vec3 At(float distance) const { return origin + direction * distance; }
};

// From degrees about x, y and z, applied in the order z, x, y.
Quat FromEuler(Vec3 degrees);
Vec3 ToEuler(Quat rotation);  // each from 0 to below 360
// Looks along `forward`, with `up` as far upwards as possible. A zero direction gives no turn.
Quat LookRotation(Vec3 forward, Vec3 up = {0, 1, 0});
Mat4 Placement(Vec3 position, Quat rotation, Vec3 scale);

// Read values from sheets and templates: "1 2.5" for points, "#A83325" or "#A8332580" for colours.
void Parse(std::string_view text, Vec2& value);
void Parse(std::string_view text, Vec3& value);
void Parse(std::string_view text, Vec4& value);
void Parse(std::string_view text, Quat& value);  // three Euler degrees
void Parse(std::string_view text, Color& value);
