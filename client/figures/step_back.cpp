/*
 * Measures how much of a camera's picture a figure and its effects cover, and widens the camera's
 * view when they reach too far. Look measures on every fourth call and keeps the factor still
 * missing in `missing_`, which the calls in between work off. The first valid measurement also
 * decides between portrait and whole figure, and a portrait is never measured again. The view only
 * gets wider, never narrower.
 */
#include "figures/step_back.h"

#include "effects/effect_manager.h"
#include "platform/anim/animator.h"
#include "platform/draw/renderer.h"

namespace {

// What a figure covers of a picture that goes from -1 to 1.
struct Covered {
  // Low starts above high, so a box without points fails IsThere.
  Vec2 low{99}, high{-99};
  void Add(const Mat4& toPicture, Vec3 point) {
    const Vec4 seen = toPicture * Vec4(point, 1);
    // Such a point is not in front of the camera, and dividing by its w would mirror it into the
    // picture.
    if (seen.w <= 0) return;
    low = glm::min(low, Vec2(seen) / seen.w);
    high = glm::max(high, Vec2(seen) / seen.w);
  }
  void Add(const Covered& other) {
    low = glm::min(low, other.low);
    high = glm::max(high, other.high);
  }
  bool IsThere() const {  // it may not have loaded yet, nor been put to its place
    const Vec2 middle = (low + high) / 2.0f;
    return low.x <= high.x && std::abs(middle.x) < 1 && std::abs(middle.y) < 1;
  }
};

void AddStiff(Covered& covered, const Mat4& view, const MeshRenderer& renderer) {
  if (!renderer.mesh) return;
  const Mat4 place = view * renderer.node->WorldMatrix();
  for (Vec3 point : renderer.mesh->positions) covered.Add(place, point);
}

void AddBent(Covered& covered, const Mat4& view, const SkinnedRenderer& renderer) {
  if (!renderer.mesh) return;
  const Mesh& mesh = *renderer.mesh;  // coarser ones lack noses and fingers
  std::vector<Mat4> places(mesh.bindPoses.size());
  for (size_t i = 0; i < places.size(); ++i) {
    const Node* bone = i < renderer.bones.size() && renderer.bones[i] ? renderer.bones[i].get() : renderer.node;
    places[i] = view * bone->WorldMatrix() * mesh.bindPoses[i];
  }
  // Only the bone in the lowest byte moves the vertex, without blending. That is close enough for
  // an outline.
  for (size_t i = 0; i < std::min(mesh.positions.size(), mesh.bones.size()); ++i)
    if (const size_t first = mesh.bones[i] & 0xff; first < places.size()) covered.Add(places[first], mesh.positions[i]);
}

void AddAll(Covered& covered, const Mat4& view, const Node& part) {
  for (auto& renderer : part.GetAllBelow<Renderer>(false)) {
    if (!renderer->IsEnabled()) continue;
    if (auto stiff = renderer.As<MeshRenderer>()) AddStiff(covered, view, *stiff);
    if (auto bent = renderer.As<SkinnedRenderer>()) AddBent(covered, view, *bent);
  }
}

Covered CoveredBy(const Camera& camera, const Node& figure) {
  const Mat4 view = camera.Projection() * camera.WorldToCamera();
  Covered covered;
  AddAll(covered, view, figure);
  // His wings and his weapon are effects, which stand by themselves.
  for (const Ref<Node>& effect : EffectManager::Instance()->node->Children()) {
    if (!effect->IsActiveSelf() || !camera.cullingMask.Has(effect->layer)) continue;
    // Each effect gets a box of its own, so that one still far away cannot stretch the figure's. A
    // box from 1.5 to 2.5 has its middle at 2 and is left out.
    Covered own;
    AddAll(own, view, *effect);
    if (own.IsThere()) covered.Add(own);
  }
  return covered;
}

// A blow or a stretch is soon over, and what it reached for as well.
bool StandsStill(const Node& figure) {
  constexpr double mixes = 0.5;  // seconds, with the movement before
  const Ref<Animator> animator = figure.GetBelow<Animator>();
  for (int layer = 0; animator && layer < animator->LayerCount(); ++layer) {
    const Animator::Playing now = animator->Current(layer);
    // The time counts in lengths of the clip: 0.2 of a clip of 2 seconds is 0.4 seconds, so the
    // figure is still mixing.
    if ((now.clip && !now.clip->loops) || now.time * double(now.length) < mixes) return false;
  }
  return true;
}

void SeeMore(Camera& camera, float times) {
  camera.orthographicSize *= times;
  // What is seen grows with the tangent of half the angle, not with the angle: 60 degrees times
  // 1.5 gives about 82, not 90.
  const float half = glm::radians(camera.fieldOfView) / 2;
  camera.fieldOfView = glm::degrees(2 * std::atan(std::tan(half) * times));
}

}  // namespace

void StepBack::Look(Camera& camera, const Node& figure, Vec2 part) {
  constexpr int everyFew = 4;  // frames
  constexpr float least = 1.01f, mostAtOnce = 1.6f, aSecond = 2, room = 0.95f;
  if (kind_ == Kind::Portrait) return;
  if (frame_++ % everyFew == 0 && (kind_ == Kind::Unknown || StandsStill(figure))) {
    const Covered covered = CoveredBy(camera, figure);
    const Vec2 seen = glm::min(part, Vec2(1));
    const bool isFirst = kind_ == Kind::Unknown;
    // Returning here leaves the kind unknown, so a figure that is still loading is measured again
    // four frames later.
    if (!covered.IsThere() || (isFirst && covered.high.y < 0)) return;  // it may not stand in its place yet
    if (isFirst) kind_ = covered.low.y < -seen.y * 1.1f ? Kind::Portrait : Kind::Whole;
    if (kind_ == Kind::Portrait) return;
    // With the whole picture seen, a wing tip at 1.14 gives 1.14 / 0.95 = 1.2, and `missing_`
    // becomes about 1.21.
    const Vec2 reach = glm::max(covered.high, -covered.low) / (seen * room);
    missing_ = std::min(std::max(reach.x, reach.y) * least, mostAtOnce);
    if (isFirst && missing_ > least) SeeMore(camera, std::exchange(missing_, 1.0f));
  }
  if (missing_ <= least) return;
  // The first correction happened at once. Later ones are spread out: at 60 frames a second, each
  // frame widens the view by at most 1/30.
  const float now = std::min(missing_, 1 + aSecond * FrameClock::FrameTime());
  SeeMore(camera, now);
  missing_ /= now;
}
