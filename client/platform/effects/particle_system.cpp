/*
 * Creates, ages and draws particles whose places are formulas of their age, so no position is
 * stepped from frame to frame. OnLateUpdate calls Advance, which drops expired particles and
 * creates due ones through Emit and Add, and then fits the bounds. AddItems places the particles
 * for a camera, sorts them and rebuilds one mesh in world space. With `inWorld`, start and speed
 * are turned to world space at birth; otherwise Place applies the node's matrix at each drawing.
 */
#include "platform/effects/particle_system.h"

#include "platform/device/random.h"
#include "platform/draw/sun_view.h"

REGISTER(ParticleSystem);

// ---- starting and stopping

void ParticleSystem::OnEnable() {
  if (playsWhenShown) Play();
}

// Sets before_ to the present place, so that the first particles aren't spread along a path from
// an older one. With `ahead`, one long Advance fills the system, and Add drops what would have
// expired by its end.
void ParticleSystem::Play() {
  Clear();
  plays_ = true;
  chances_.state = uint32_t(Random::Game().Int(0, 1 << 30));
  time_ = -delay;
  due_ = 0;
  before_ = node->Position();
  if (ahead && loops) Advance(life.high + duration);
}

void ParticleSystem::Stop(bool withChildren) {
  plays_ = false;
  if (!withChildren) return;
  for (auto& below : node->GetAllBelow<ParticleSystem>()) below->plays_ = false;
}

void ParticleSystem::Clear() {
  particles_.clear();
  FitBounds();
}

void ParticleSystem::OnLateUpdate() {
  if (!IsAlive()) return;
  Advance(FrameClock::FrameTime());
  FitBounds();
}

// Threads need extra time, because they still shrink at their end.
float ParticleSystem::LifeOf(const Particle& particle) const {
  return particle.life + (look == ParticleLook::Thread ? length : 0);
}

// Ages the old particles first, because new ones get their full age from Emit. The loop then cuts
// the time at the end of the delay and of each duration. In a loop with duration 1, time_ 0.9 and
// 0.3 seconds to go, it emits for 0.9 to 1 with 0.2 left, then for 0 to 0.2.
void ParticleSystem::Advance(float seconds) {
  for (Particle& particle : particles_) particle.age += seconds;
  std::erase_if(particles_, [&](const Particle& particle) { return particle.age >= LifeOf(particle); });
  for (float left = seconds; plays_ && left > 0;) {
    // During the delay, a step ends at 0 and emits nothing. The minimum of 0.01 keeps a looping
    // system without a duration from staying in this loop forever.
    const float end = time_ < 0 ? 0 : std::max(duration, 0.01f), step = std::min(left, end - time_);
    left -= step;
    if (time_ >= 0) Emit(time_, time_ + step, left, seconds);
    time_ += step;
    if (time_ < end) break;
    if (end > 0) {
      plays_ = loops;
      time_ = 0;
    }
  }
  before_ = node->Position();
}

// Creates the particles that are due between two times of the duration. `age` is the time since the second one.
void ParticleSystem::Emit(float from, float to, float age, float frame) {
  // The range excludes its end, so a burst on the border between two steps comes only once.
  for (const Burst& burst : bursts)
    if (burst.time >= from && burst.time < to)
      for (int i = 0; i < burst.count; ++i) Add(age + to - burst.time, frame, float(i) / float(burst.count));
  // Each whole number in due_ is one particle. At rate 10, a step of 0.25 s raises due_ from 0 to
  // 2.5: the particles are 0.15 and 0.05 s old at `to`, and 0.5 stays for the next step. With rate
  // 0, due_ stays below 1, so nothing is divided by 0.
  for (due_ += rate * (to - from); due_ >= 1; due_ -= 1) {
    float since = std::min((due_ - 1) / rate, to - from);
    Add(age + since, frame, (to - since) / std::max(duration, 0.01f));
  }
}

void ParticleSystem::Add(float age, float frame, float share) {
  if (Count() >= maxCount) return;
  // These names bind to the fields of Particle by position, so both lists must keep the same
  // order.
  auto& [center, start, way, passed, lasts, broad, turned, spinning, chance, tint] = particles_.emplace_back();
  passed = age;
  lasts = std::max(chances_.In(life), 0.01f);
  broad = chances_.In(width);
  turned = chances_.In(turn);
  spinning = chances_.In(spin);
  chance = chances_.Next();
  if (!tints.empty()) tint = tints[size_t(chances_.Next() * float(tints.size()))];
  // A slow frame or a start with `ahead` can bring particles that are already over.
  if (age >= LifeOf(particles_.back())) return particles_.pop_back();

  const float around = glm::radians(arc) * (inTurn ? share : chances_.Next());
  // The root spreads points evenly over a circle: with rim 0, a quarter of them fall within half
  // the radius, which is a quarter of the area.
  const float out = glm::mix(std::sqrt(chances_.Next()), 1.0f, rim);
  const Vec3 aside{std::sin(around), 0, std::cos(around)};
  way = {0, 1, 0};
  switch (shape) {
    case ParticleShape::Point: break;
    case ParticleShape::Sphere: {
      float height = chances_.Next() * 2 - 1, flat = std::sqrt(1 - height * height);
      way = {aside.x * flat, height, aside.z * flat};
      start = way * (radius * out);
      break;
    }
    case ParticleShape::Circle:
      way = aside;
      start = way * (radius * out);
      break;
    case ParticleShape::Cone: {
      float tilt = glm::radians(angle) * out;
      start = aside * (radius * out);
      way = aside * std::sin(tilt) + way * std::cos(tilt);
      break;
    }
    case ParticleShape::Box: start = size * (Vec3(chances_.Next(), chances_.Next(), chances_.Next()) - 0.5f); break;
  }
  way *= chances_.In(speed);
  if (!inWorld) return;
  const glm::mat3 toWorld(node->WorldMatrix());
  start = toWorld * start;
  way = toWorld * way;
  // Spreads new particles along the node's path in this frame, so that a fast node leaves no
  // clumps. In a frame of 0.1 s, one aged 0.025 s starts a quarter of the way back to before_.
  center = glm::mix(node->Position(), before_, frame > 0 ? std::min(age / frame, 1.0f) : 0.0f);
}

// ---- bounds

float ParticleSystem::Reach() const {
  float lasts = life.high, most = 1;
  for (auto& key : widthOverLife.keys) most = std::max(most, key.value);
  // With drag, the way approaches speed / drag: speed 4, drag 2 and life 3 give 2 instead of 12.
  float fast = std::max(std::abs(speed.low), std::abs(speed.high)),
        steady = drag > 0 ? std::min(lasts, 1 / drag) : lasts;
  return fast * steady + glm::length(drift) * lasts + std::abs(gravity) * lasts * lasts / 2 + std::abs(sway) +
      width.high * most;
}
Bounds ParticleSystem::LocalBounds() const {
  Vec3 from = shape == ParticleShape::Box ? size / 2.0f : Vec3(shape == ParticleShape::Point ? 0 : radius);
  return {Vec3(0), from + Reach()};
}

// With `inWorld`, the box around all centres grows by the extent that one centre needs. Centres
// from x 2 to 6 and an extent of 1.5 give the middle 4 and the extent 3.5.
void ParticleSystem::FitBounds() {
  bounds_ = {node->Position(), Vec3(0)};
  if (particles_.empty()) return;
  bounds_ = LocalBounds().Moved(node->WorldMatrix());
  if (!inWorld) return;
  Vec3 low = particles_[0].center, high = low;
  for (const Particle& particle : particles_) {
    low = glm::min(low, particle.center);
    high = glm::max(high, particle.center);
  }
  bounds_ = {(low + high) / 2.0f, (high - low) / 2.0f + bounds_.extent};
}

// ---- drawing

struct ParticleSystem::Drawing {
  Drawing(const ParticleSystem& system, const Camera& camera) : viewer(camera), world(system.node->WorldMatrix()) {
    const glm::mat3 axes(world);
    scale = (glm::length(axes[0]) + glm::length(axes[1]) + glm::length(axes[2])) / 3;
    right = axes[0];
    up = axes[1];
    forward = axes[2];
    drift = system.inWorld ? axes * system.drift : system.drift;
    // Place applies the node's matrix to local positions at the end, so gravity is turned back
    // here to point down in the world. A node scaled to 0 has no inverse.
    fall = system.inWorld ? Vec3(0, -system.gravity * scale, 0)
        : scale > 1e-6f   ? glm::inverse(axes) * Vec3(0, -system.gravity * scale, 0)
                          : Vec3(0);
    orbitAxis = system.inWorld && scale > 1e-6f ? glm::normalize(up) : Vec3(0, 1, 0);
  }
  Viewer viewer;
  Mat4 world;
  float scale;
  Vec3 right, up, forward;  // axes of the node
  Vec3 drift, fall, orbitAxis;
};

// `steady` is the age slowed by drag: 0.43 for drag 2 and age 1, approaching 1 / drag. The orbit
// turns the path before drift and fall are added, so these keep their direction. With drag, the
// fall approaches a constant speed.
Vec3 ParticleSystem::Place(const Particle& particle, float age, const Drawing& drawing) const {
  const float steady = drag > 0 ? (1 - std::exp(-drag * age)) / drag : age;
  Vec3 place = particle.start + particle.way * steady;
  if (orbit != 0) place = glm::angleAxis(glm::radians(orbit * steady), drawing.orbitAxis) * place;
  place += drawing.drift * age + drawing.fall * (drag > 0 ? (age - steady) / drag : age * age / 2);
  if (sway != 0) {
    float swing = age * (2 + particle.chance) + particle.chance * 60, far = sway * std::min(1.0f, age * 2);
    place += Vec3(std::sin(swing), 0, std::cos(swing * 0.8f)) * (inWorld ? far * drawing.scale : far);
  }
  return inWorld ? particle.center + place : Vec3(drawing.world * Vec4(place, 1));
}

// Returns the particle's part of the texture: left, lower, right and upper edge.
Vec4 ParticleSystem::Picture(const Particle& particle, float share) const {
  const int across = std::max(columns, 1), count = across * std::max(rows, 1);
  const int number = std::min(int((playsPictures ? share : particle.chance) * float(count)), count - 1);
  const Vec2 one{1.0f / float(across), 1.0f / float(std::max(rows, 1))};
  // Pictures count from the upper left, but v grows upwards. With 4 columns and 2 rows, number 5
  // is in column 1 of the lower row, and its corner is 0.25, 0.
  const Vec2 corner{float(number % across) * one.x, 1 - float(number / across + 1) * one.y};
  return {corner, corner + one};
}

static Color Times(const Color& a, const Color& b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }

void ParticleSystem::DrawThread(const Particle& particle, const Drawing& drawing) {
  const int segments = look == ParticleLook::Thread ? 12 : 1;
  // The head stops at the end of life while the tail catches up: with life 1 and length 0.1, a
  // thread aged 1.05 covers the ages 0.95 to 1.
  const float share = particle.age / LifeOf(particle), head = std::min(particle.age, particle.life);
  const float tail = std::max(0.0f, particle.age - length);
  const float broad = particle.width * drawing.scale * (widthOverLife.IsEmpty() ? 1 : widthOverLife.At(share));
  const uint32_t color = PackColor(Times(particle.tint, colorOverLife.At(share)));
  const Vec4 picture = Picture(particle, share);
  RibbonPoint points[13];
  for (int i = 0; i <= segments; ++i) {
    const float along = float(i) / float(segments);
    points[i] = {
        Place(particle, glm::mix(tail, head, along), drawing), broad, color, glm::mix(picture.x, picture.z, along)};
  }
  AddRibbon(*mesh_, drawing.viewer, {points, size_t(segments) + 1}, {picture.y, picture.w});
}

void ParticleSystem::DrawPicture(const Particle& particle, Vec3 middle, const Drawing& drawing) {
  const float share = particle.age / particle.life;
  const float half = particle.width / 2 * (widthOverLife.IsEmpty() ? 1 : widthOverLife.At(share));
  const float turned = glm::radians(particle.turn + particle.spin * particle.age);
  Color color = Times(particle.tint, colorOverLife.At(share));
  Vec3 right, up;
  if (look == ParticleLook::Scrap) {
    // Each scrap tumbles around its own axis. The side towards the sun is lighter.
    static const Vec3 toSun = glm::normalize(Lighting().toSun);
    const float lean = particle.chance * glm::two_pi<float>();
    const Quat tumble =
        glm::angleAxis(turned, Vec3(std::sin(lean), 0, std::cos(lean))) * glm::angleAxis(lean * 5, Vec3(0, 1, 0));
    right = tumble * Vec3(drawing.scale, 0, 0);
    up = tumble * Vec3(0, 0, drawing.scale);
    // The absolute value lights both sides alike, from 0.72 edge-on to 1.06 facing the sun.
    const float light = 0.72f + 0.34f * std::abs(glm::dot(tumble * Vec3(0, 1, 0), toSun));
    color.r *= light;
    color.g *= light;
    color.b *= light;
  } else {
    const bool flat = look == ParticleLook::Flat;
    // The node's axes already contain its scale, the viewer's don't.
    const Vec3 x = flat ? drawing.right : drawing.viewer.right * drawing.scale;
    const Vec3 y = flat ? drawing.forward : drawing.viewer.up * drawing.scale;
    const float sine = std::sin(turned), cosine = std::cos(turned);
    right = x * cosine - y * sine;
    up = x * sine + y * cosine;
  }
  right *= half;
  up *= half;

  const Vec4 picture = Picture(particle, share);
  const uint32_t first = uint32_t(mesh_->positions.size());
  mesh_->positions.insert(
      mesh_->positions.end(), {middle - right - up, middle - right + up, middle + right + up, middle + right - up});
  mesh_->uvs.insert(mesh_->uvs.end(),
      {{picture.x, picture.y}, {picture.x, picture.w}, {picture.z, picture.w}, {picture.z, picture.y}});
  mesh_->colors.insert(mesh_->colors.end(), 4, PackColor(color));
  mesh_->parts[0].insert(mesh_->parts[0].end(), {first, first + 1, first + 2, first, first + 2, first + 3});
}

void ParticleSystem::AddItems(const Camera& camera, std::vector<DrawItem>& items) {
  if (particles_.empty() || SunView::Now() == SunView::Step::Taking) return;  // particles have no shadows
  if (!mesh_) mesh_ = New<Mesh>();
  Restart(*mesh_);
  const Drawing drawing(*this, camera);
  order_.clear();
  for (const Particle& particle : particles_) {
    Vec3 place = Place(particle, std::min(particle.age, particle.life), drawing);
    order_.push_back({drawing.viewer.Depth(place), place, &particle});
  }
  std::ranges::sort(order_, std::greater(), &Placed::depth);  // far ones first, so that near ones cover them
  for (const Placed& placed : order_) {
    if (look == ParticleLook::Thread || look == ParticleLook::Streak) DrawThread(*placed.particle, drawing);
    else DrawPicture(*placed.particle, placed.place, drawing);
  }
  mesh_->Changed();
  DrawItem item = ItemFor(camera, *mesh_, 0);
  // Place has already returned world positions, so the node's matrix must not be applied again.
  item.world = Mat4(1);
  items.push_back(item);
}
