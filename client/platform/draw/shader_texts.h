#pragma once
#include <string_view>

// The GLSL code of the shaders, for shaders.cpp only. Each text holds both stages. Names that are defined before it
// make several shaders from one text.

// Shared by all shaders. VARY declares values that are passed from the corners to the pixels. FACE declares values that
// are equal on a whole facet, if the mesh has facets.
inline constexpr std::string_view common = R"(
precision highp float;
layout(std140) uniform View {
  mat4 toView, toClip;    // world to camera, world to clip space
  vec4 eye;
  vec4 toSun, sun;        // colours are multiplied by their share
  vec4 sky, ground;
  vec4 fog, fogReach;     // from, to, most, and what mountains keep of their colour
  vec4 skyLow, skyMiddle, skyTop;
  mat4 toShadow;          // world to the picture that the sun has taken, from 0 to 1
};

vec3 Around(vec3 normal) { return mix(ground.rgb, sky.rgb, 0.5 + 0.5 * normal.y); }
vec3 Light(vec3 normal) { return sun.rgb * max(0.0, dot(normal, toSun.xyz)) + Around(normal); }
float Fog(float depth) { return fogReach.z * smoothstep(fogReach.x, fogReach.y, depth); }

#ifdef VERTEX
#define VARY out
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec2 uv2;
layout(location = 4) in vec4 color;

#ifdef SKINNED
layout(location = 5) in uvec4 bones;
layout(location = 6) in vec4 weights;
layout(std140) uniform Pose { vec4 pose[768]; };  // three rows for each bone, of several figures
uniform uint poseStep;  // the rows of one
mat3x4 Place() {
  uvec4 at = bones * 3u + uint(gl_InstanceID) * poseStep;
  return mat3x4(
    pose[at.x] * weights.x + pose[at.y] * weights.y + pose[at.z] * weights.z + pose[at.w] * weights.w,
    pose[at.x + 1u] * weights.x + pose[at.y + 1u] * weights.y +
      pose[at.z + 1u] * weights.z + pose[at.w + 1u] * weights.w,
    pose[at.x + 2u] * weights.x + pose[at.y + 2u] * weights.y +
      pose[at.z + 2u] * weights.z + pose[at.w + 2u] * weights.w);
}
#else
layout(location = 7) in vec4 row0;  // where this one stands
layout(location = 8) in vec4 row1;
layout(location = 9) in vec4 row2;
mat3x4 Place() { return mat3x4(row0, row1, row2); }
#endif

vec3 InWorld(mat3x4 place) { return vec4(position, 1.0) * place; }
vec3 Normal(mat3x4 place) { return normalize(vec4(normal, 0.0) * place); }
float Depth(vec3 world) { return -(toView * vec4(world, 1.0)).z; }

// For what lies on the ground, also where that is uneven: as deep as a point somewhat nearer.
vec4 OnGround(vec3 world) {
  vec4 place = toClip * vec4(world, 1.0), nearer = toClip * vec4(mix(world, eye.xyz, 0.03), 1.0);
  place.z = nearer.z / nearer.w * place.w;
  return place;
}
#else
#define VARY in
out vec4 pixel;
#endif
#ifdef FACETED
#define FACE flat VARY
#else
#define FACE VARY
#endif

uniform vec4 _Color;
#ifdef TEXTURED
uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST;
vec4 Picture(vec2 at) {
  vec4 seen = texture(_MainTex, at);
#ifdef MULTIPLIED
  seen.rgb /= max(seen.a, 0.004);
#endif
  return seen;
}
#endif
)";

// Lit surfaces. Vertex colours are used unchanged; their alpha is the share of light.
inline constexpr std::string_view solid = R"(
FACE vec3 tint;
VARY float haze;  // the share of fog
#ifdef TEXTURED
VARY vec2 at;
#endif
uniform float _Thin;  // how clear is what stands before the player
#if defined(SEE_THROUGH) && defined(FIGURE)
#define ALPHA (_Color.a * (1.0 - _Thin))
#elif defined(SEE_THROUGH)
#define ALPHA _Color.a
#else
#define ALPHA 1.0
#endif

#ifdef FIGURE
uniform vec4 _FlashColor;
uniform float _FlashIntensity;
uniform vec4 _CharacterLightDir, _CharacterLightColor, _CharacterLightDir2, _CharacterLightColor2;
#endif

vec3 Finished(vec3 seen, float haze) {
#ifdef FIGURE
  seen = mix(seen, _FlashColor.rgb, _FlashIntensity * 0.8);
#endif
  return mix(seen, fog.rgb, haze);
}
#if defined(FIGURE) && defined(FACETED) && !defined(SHADOWED) && !defined(TEXTURED)
#define EVEN  // the facets of a figure are small: each is all of one colour
#endif

#ifdef SHADOWED
FACE vec3 shade;     // its colour without the sun
VARY vec3 inShadow;  // its place in the sun's picture
#ifndef VERTEX
uniform highp sampler2DShadow shadows;
float Sunlit() {
  vec2 fromMiddle = abs(inShadow.xy - 0.5) * 2.0;
  float pixel = 0.7 / float(textureSize(shadows, 0).x), lit = 0.0;
  for (int i = 0; i < 4; ++i)
    lit += texture(shadows, inShadow + vec3(float(i & 1) * 2.0 - 1.0, float(i >> 1) * 2.0 - 1.0, 0.0) * pixel);
  return mix(lit * 0.25, 1.0, smoothstep(0.85, 1.0, max(fromMiddle.x, fromMiddle.y)));  // none beyond the picture
}
#endif
#endif

#ifdef VERTEX
void main() {
  mat3x4 place = Place();
  vec3 world = InWorld(place), facing = Normal(place);
  vec3 light = Light(facing);
#ifdef PER_OBJECT_LIGHTING
  light = mix(ground.rgb, sky.rgb, 0.5 + 0.5 * facing.y);
  light += 0.8 * _CharacterLightColor2.rgb * max(0.0, dot(facing, normalize(_CharacterLightDir2.xyz)));
#elif defined(FIGURE)
  if (_CharacterLightColor.a > 0.0)
    light += _CharacterLightColor.rgb * 0.2 * max(0.0, dot(facing, _CharacterLightDir.xyz));
#endif
  tint = color.rgb * _Color.rgb * mix(vec3(1.0), light, color.a);
  haze = Fog(Depth(world));
#ifdef SHADOWED
  shade = color.rgb * _Color.rgb * mix(vec3(1.0), Around(facing), color.a);
  inShadow = (toShadow * vec4(world + facing * 0.04, 1.0)).xyz;
#endif
#if defined(RIM) && !defined(SIMPLER)
  float rim = 1.0 - abs(dot(facing, normalize(eye.xyz - world)));
  tint += sun.rgb * 0.25 * rim * rim * rim;
#endif
#ifdef EVEN
  tint = Finished(tint, haze);
#endif
#ifdef TEXTURED
  at = uv * _MainTex_ST.xy + _MainTex_ST.zw;
#endif
  gl_Position = toClip * vec4(world, 1.0);
}
#else
void main() {
  vec3 seen = tint;
#ifdef SHADOWED
  seen = mix(shade, seen, 0.25 + 0.75 * Sunlit());
#endif
#ifdef TEXTURED
  seen *= Picture(at).rgb;
#endif
#ifndef EVEN
  seen = Finished(seen, haze);
#endif
  pixel = vec4(seen, ALPHA);
}
#endif
)";

// Shows a player behind a wall by bright edges. Anything less than two metres in front, such as the player's wings,
// doesn't count as a wall.
inline constexpr std::string_view rim = R"(
FACE float edge;
#ifdef VERTEX
void main() {
  mat3x4 place = Place();
  vec3 world = InWorld(place), toEye = normalize(eye.xyz - world);
  edge = 1.0 - abs(dot(Normal(place), toEye));
  gl_Position = toClip * vec4(world, 1.0);
  vec4 nearer = toClip * vec4(world + toEye * 2.0, 1.0);
  gl_Position.z = nearer.z / nearer.w * gl_Position.w;
}
#else
void main() { pixel = vec4(1.0, 0.965, 0.886, 0.12 + 0.88 * edge * edge * edge); }
#endif
)";

// Distant mountains: unlit colours, with the same fog everywhere.
inline constexpr std::string_view ridges = R"(
FACE vec3 tint;
#ifdef VERTEX
void main() {
  tint = mix(fog.rgb, color.rgb * _Color.rgb, fogReach.w);
  gl_Position = (toClip * vec4(InWorld(Place()), 1.0)).xyww;  // as deep as can be
}
#else
void main() { pixel = vec4(tint, 1.0); }
#endif
)";

// Texture x vertex colour x "_Color", unlit. Effects in panels are clipped to "_Area".
inline constexpr std::string_view plain = R"(
FACE vec4 tint;
VARY vec3 place;  // in the world, with the share of fog
#ifdef TEXTURED
VARY vec2 at;
#endif
uniform vec4 _Area;  // lowest x and y, highest x and y in the world
#ifdef VERTEX
void main() {
  vec3 world = InWorld(Place());
  tint = color * _Color;
  place = vec3(world.xy, Fog(Depth(world)));
#ifdef TEXTURED
  at = uv * _MainTex_ST.xy + _MainTex_ST.zw;
#endif
#ifdef GROUND
  gl_Position = OnGround(world);
#else
  gl_Position = toClip * vec4(world, 1.0);
#endif
}
#else
void main() {
  if (_Area.z > _Area.x && (place.x < _Area.x || place.y < _Area.y || place.x > _Area.z || place.y > _Area.w)) discard;
  pixel = tint;
#ifdef TEXTURED
  pixel *= Picture(at);
#endif
#ifdef ADDED
  pixel.a *= 1.0 - place.z;
#else
  pixel.rgb = mix(pixel.rgb, fog.rgb, place.z);
#endif
}
#endif
)";

// A soft dark spot on the ground below objects.
inline constexpr std::string_view shadow = R"(
VARY vec3 at;
#ifdef VERTEX
void main() {
  vec3 world = InWorld(Place());
  at = vec3(uv * 2.0 - 1.0, _Color.a * (1.0 - Fog(Depth(world))));
  gl_Position = OnGround(world);
}
#else
void main() { pixel = vec4(_Color.rgb, at.z * (1.0 - smoothstep(0.25, 1.0, length(at.xy)))); }
#endif
)";

// Warning areas on the ground that fill up. "_Scale" goes from 0 to 1, from the centre of a circle or the near end of a
// strip. "_Edge" is the width of the rim.
inline constexpr std::string_view warning = R"(
VARY vec2 at;
uniform float _Scale, _Edge;
#ifdef VERTEX
void main() {
  at = uv * 2.0 - 1.0;
  gl_Position = OnGround(InWorld(Place()));
}
#else
void main() {
  float edge = _Edge > 0.0 ? _Edge : 0.04;
#ifdef STRIP
  float rim = max(abs(at.x), abs(at.y)), filled = at.y * 0.5 + 0.5;
#else
  float rim = length(at), filled = rim;
  if (rim > 1.0) discard;
#endif
  float share = rim > 1.0 - edge ? 0.9 : filled < _Scale ? 0.5 : 0.2;
  pixel = vec4(_Color.rgb, _Color.a * share);
}
#endif
)";

// The interface: texture x vertex colour x "_Color". The grey version fades to pale grey by "_Gray", and to the colour
// of paper by "_Paper".
inline constexpr std::string_view interface = R"(
FACE vec4 tint;
VARY vec2 at;
uniform float _Gray, _Paper, _Amplitude;
#ifdef VERTEX
void main() {
  tint = color * _Color;
  at = uv;
  gl_Position = toClip * vec4(InWorld(Place()), 1.0);
}
#else
void main() {
  pixel = tint;
#if defined(RIBBON) && defined(TEXTURED)
  pixel *= Picture(at + vec2(0.0, sin(at.x * 12.0) * _Amplitude));
#elif defined(TEXTURED)
  pixel *= Picture(at);
#endif
#ifdef GREY
  float light = dot(pixel.rgb, vec3(0.299, 0.587, 0.114));
  vec3 paper = mix(vec3(0.765, 0.71, 0.58), vec3(0.851, 0.804, 0.698), smoothstep(0.5, 0.75, light));
  pixel.rgb = mix(pixel.rgb, mix(vec3(0.2 + 0.5 * light), paper, _Paper), _Gray);
#endif
}
#endif
)";

// The sky behind everything: one triangle that covers the whole view.
inline constexpr std::string_view sky = R"(
VARY vec3 direction;
#ifdef VERTEX
void main() {
  gl_Position = vec4(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0, 1.0, 1.0);
  vec4 far = inverse(toClip) * gl_Position;
  direction = far.xyz / far.w - eye.xyz;
}
#else
void main() {
  float high = normalize(direction).y;
  vec3 low = mix(skyLow.rgb, skyMiddle.rgb, smoothstep(0.05, 0.24, high));
  pixel = vec4(mix(low, skyTop.rgb, smoothstep(0.2, 0.6, high)), 1.0);
}
#endif
)";

// For missing content: a look that is noticed at once.
inline constexpr std::string_view missing = R"(
VARY vec3 place;
#ifdef VERTEX
void main() {
  place = InWorld(Place());
  gl_Position = toClip * vec4(place, 1.0);
}
#else
void main() {
  vec3 cell = floor(place * 4.0);
  pixel = mod(cell.x + cell.y + cell.z, 2.0) < 0.5 ? vec4(0.9, 0.1, 0.8, 1.0) : vec4(0.1, 0.1, 0.1, 1.0);
}
#endif
)";
