/*
 * Draws a ribbon through the recent positions of a weapon's hilt and tip. WeaponTrailCreator makes
 * a separate node and copies its settings to it. Each late update then adds smoothed points,
 * removes those whose time is over and rebuilds the mesh from the rest. When emission ends, a
 * second timer limits how long the trail remains.
 */
#include "effects/weapon_trail.h"

#include "platform/scene/scene.h"

REGISTER(WeaponTrail);
REGISTER(WeaponTrailCreator);

// Look() ties references, so one assignment copies the settings before OnFirstFrame uses them. A
// field that isn't listed there keeps its default in the trail.
void WeaponTrailCreator::OnEnable() { Scene::Add("WeaponTrail")->Add<WeaponTrail>()->Look() = Look(); }

void WeaponTrail::OnFirstFrame() {
  if (!baseTransform || !tipTransform) {
    LogWarning("Cant Find baseTransform and tipTransform while weapon trail start.");
    return Scene::Destroy(Ref<Node>(node));
  }
  emitTimer_ = emitTime;
  destroyTimer_ = destroyTime;
  // Both steps are divisors later, so they must be at least 1.
  uStep = std::max(uStep, 1);
  vStep = std::max(vStep, 1);
  mesh_ = New<Mesh>();
  Ref<MeshRenderer> renderer = node->Add<MeshRenderer>();
  renderer->mesh = mesh_;
  renderer->castsShadow = false;
  if (material) renderer->SetMaterials({material});
}

void WeaponTrail::OnLateUpdate() {
  if (!mesh_) return;
  if (!baseTransform || !tipTransform) return Scene::DestroyNow(Ref<Node>(node));
  // An emitTime of 0 never enters the countdown, so such a trail grows until `emit` is cleared or
  // a weapon node is gone.
  if (emit && emitTimer_ > 0 && (emitTimer_ -= DeltaTime()) < 0) {
    emit = false;
    for (Point& point : points_) point.timeLeft *= 1 - destroyTimer_ / lifeTime;
  }
  if (emit) return Grow();
  destroyTimer_ -= DeltaTime();
  // The trail still follows the weapon while it disappears, but new points get only the remaining
  // destroyTimer_. Without autoDestruct the node stays; once that timer has run out, new points
  // are removed in the same frame.
  if ((!points_.empty() && destroyTimer_ > 0) || !autoDestruct) Grow();
  else Scene::DestroyNow(Ref<Node>(node));
}

void WeaponTrail::Grow() {
  AddPoint();
  RemovePoints();
  BuildMesh();
}

// ---- points on a cardinal spline through the last positions of the weapon

static Vec3 Between(const std::deque<Vec3>& places, size_t segment, float t) {
  const Vec3 b = places[segment], c = places[segment + 1];
  // At either end of the list the missing neighbour is replaced by the end itself. `segment + 1`
  // must be a valid index.
  const Vec3 a = segment ? places[segment - 1] : b, d = segment + 2 < places.size() ? places[segment + 2] : c;
  constexpr float tension = 0.6f;
  const float t2 = t * t, t3 = t2 * t;
  // The weights add up to 1 and give exactly b at t = 0 and c at t = 1; halfway they are -0.075,
  // 0.575, 0.575 and -0.075.
  return a * (-tension * t + 2 * tension * t2 - tension * t3) + b * (1 + (tension - 3) * t2 + (2 - tension) * t3) +
      c * (tension * t + (3 - 2 * tension) * t2 + (tension - 2) * t3) + d * (-tension * t2 + tension * t3);
}

void WeaponTrail::AddPoint() {
  lastBase_.push_back(baseTransform->Position());
  lastTip_.push_back(tipTransform->Position());
  if (lastBase_.size() > 6) {
    lastBase_.pop_front();
    lastTip_.pop_front();
  }
  const size_t count = lastBase_.size();
  if (count < 2 || uStep < 2) return AddNewPoint(lastBase_.back(), lastTip_.back());
  // With uStep 4 the shares are 0.25, 0.5, 0.75 and 1. The start of a segment is left out because
  // the previous one ended there.
  auto share = [&](size_t step) { return float(step + 1) / float(uStep); };
  if (count > 2)  // the last segment but one can be smoothed now, because the position after it is known
    for (size_t back = 0; back < std::min(size_t(uStep), points_.size()); ++back) {
      // The newest points are still those of the previous frame, so this must come before new ones
      // are added. Only their places change, not their time left. With six positions, segment 3 is
      // corrected and segment 4 is added.
      Point& point = points_[points_.size() - 1 - back];
      const float t = share(size_t(uStep) - 1 - back);
      point.base = Between(lastBase_, count - 3, t);
      point.tip = Between(lastTip_, count - 3, t);
    }
  for (size_t step = 0; step < size_t(uStep); ++step)
    AddNewPoint(Between(lastBase_, count - 2, share(step)), Between(lastTip_, count - 2, share(step)));
}

void WeaponTrail::RemovePoints() {
  for (Point& point : points_) point.timeLeft -= DeltaTime();
  std::erase_if(points_, [](const Point& point) { return point.timeLeft <= 0; });
  // BuildMesh returns early below two points and would leave the old ribbon visible.
  if (points_.empty()) {
    mesh_->Clear();
    mesh_->Changed();
  }
}

// ---- the mesh

Color WeaponTrail::ColorOf(const Point& point) const {
  const float age = std::clamp(1 - point.timeLeft / lifeTime, 0.0f, 1.0f);
  auto mix = [](const Color& a, const Color& b, float t) {
    return Color{a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
  };
  if (colors.empty()) return mix({1, 1, 1, 1}, {0, 0, 0, 0}, age);
  // With three colors and a quarter of the life left, the age is 0.75 and the place 1.5: halfway
  // between the second and third color.
  const float place = age * float(colors.size() - 1);
  const size_t low = std::min(size_t(place), colors.size() - 1), high = std::min(low + 1, colors.size() - 1);
  return mix(colors[low], colors[high], place - float(low));
}

void WeaponTrail::BuildMesh() {
  const size_t count = points_.size(), rows = size_t(vStep) + 1;
  if (count < 2) return;
  mesh_->Clear();
  for (size_t i = 0; i < count; ++i) {
    const uint32_t color = PackColor(ColorOf(points_[i]));
    // The oldest point reads the curve at 1 and the newest at 1 / count, so the texture is spread
    // anew as the number of points changes.
    const float u = 1 - uvCurve.At(1 - float(i) / float(count));
    for (size_t row = 0; row < rows; ++row) {
      const float v = float(row) / float(vStep);
      mesh_->positions.push_back(glm::mix(points_[i].base, points_[i].tip, v));
      mesh_->uvs.push_back({u, v});
      mesh_->colors.push_back(color);
    }
  }
  for (size_t i = 1; i < count; ++i)
    for (size_t row = 0; row + 1 < rows; ++row) {
      // Vertices lie in blocks of `rows` per point. With vStep 4, the first quad joins vertices 0
      // and 1 to 5 and 6.
      const uint32_t p = uint32_t((i - 1) * rows + row), q = uint32_t(i * rows + row);
      mesh_->parts[0].insert(mesh_->parts[0].end(), {p + 1, p, q, p + 1, q, q + 1});
    }
  mesh_->FitBounds();
  mesh_->Changed();
}
