#pragma once
#include "platform/draw/renderer.h"
#include "platform/effects/ribbon.h"
#include "platform/effects/values.h"

ENUM(ParticleShape, Point, Sphere, Circle, Cone, Box);  // where they begin; circles lie flat, cones open upwards
ENUM(ParticleLook,
    Facing,   // turns to the viewer
    Streak,   // the same, drawn long along its way
    Flat,     // lies on the ground
    Scrap,    // a piece of paper that tumbles in the light
    Thread);  // the way that it has come, as a band

// Many small pictures that come, move and go: scraps of paper, threads, petals, a ring on the ground.
// Lengths are in the node's own measure and grow with its scale. Where a particle is follows from
// its age alone, so those that nobody sees cost next to nothing.
class ParticleSystem : public Renderer {
 public:
  struct Burst {  // in a sheet: "0.1,20;0.4,10", seconds after the start and how many
    FIELD(float, time);
    FIELD(int, count, 10);
  };

  // When they come.
  FIELD(bool, playsWhenShown, true);
  FIELD(float, delay);              // seconds, as all times here
  FIELD(float, duration, 1.0f);     // of coming
  FIELD(bool, loops);               // begins anew after the duration
  FIELD(bool, ahead);               // a looping one begins as if it had played for a while
  FIELD(float, rate);               // a second
  FIELD(std::vector<Burst>, bursts);
  FIELD(int, maxCount, 1000);       // at once

  // Where, and which way.
  FIELD(ParticleShape, shape);
  FIELD(float, radius, 0.5f);       // of spheres, circles and the foot of cones
  FIELD(float, rim, 0.0f);          // 0: from anywhere within, 1: from the outside alone
  FIELD(float, arc, 360.0f);        // degrees of a circle or cone
  FIELD(bool, inTurn);              // one beside the other along the arc, not anywhere
  FIELD(float, angle, 25.0f);       // by which cones open, in degrees
  FIELD(Vec3, size, 1, 1, 1);       // of boxes
  FIELD(bool, inWorld);             // they stay where they are when the node moves on

  // How they begin.
  FIELD(Range, life, 1, 1);
  FIELD(Range, speed, 1, 1);        // away from the middle; out of boxes and points upwards
  FIELD(Range, width, 0.1f, 0.1f);
  FIELD(Range, turn, 0, 0);         // degrees
  FIELD(std::vector<Color>, tints); // each has one of them; none: white

  // How they go on.
  FIELD(Curve, widthOverLife);      // times the width; life goes from 0 to 1
  FIELD(Gradient, colorOverLife);   // times the tint
  FIELD(Range, spin, 0, 0);         // degrees a second
  FIELD(float, gravity);            // metres a second, each second
  FIELD(float, drag);               // the share of speed that is lost in a second, at first
  FIELD(Vec3, drift, 0, 0, 0);      // the wind
  FIELD(float, orbit);              // degrees a second around the node's upright axis
  FIELD(float, sway);               // how far they swing aside

  // How they look. The texture may hold several pictures, the first one upper left.
  FIELD(ParticleLook, look);
  FIELD(float, length, 0.1f);       // of streaks and threads: so many seconds of their way
  FIELD(int, columns, 1);
  FIELD(int, rows, 1);
  FIELD(bool, playsPictures);       // all, one after the other, over their life; otherwise each keeps one

  void Play();                          // from the beginning
  void Stop(bool withChildren = true);  // no more come; those that live run out
  void Clear();
  bool IsPlaying() const { return plays_; }  // more may come
  bool IsAlive() const { return plays_ || !particles_.empty(); }
  int Count() const { return int(particles_.size()); }

  Bounds LocalBounds() const override;
  Bounds WorldBounds() const override { return bounds_; }

 protected:
  void OnEnable() override;
  void OnLateUpdate() override;
  void OnDisable() override {
    plays_ = false;
    Clear();
  }
  void AddItems(const Camera& camera, std::vector<DrawItem>& items) override;

 private:
  struct Particle {
    Vec3 center{0};         // of the node when it came, for those that stay in the world
    Vec3 start{0}, way{0};  // from the center, and the speed
    float age = 0, life = 1, width = 0, turn = 0, spin = 0, chance = 0;
    Color tint;
  };
  struct Placed {
    float depth;
    Vec3 place;
    const Particle* particle;
  };
  struct Drawing;  // what all particles share while they are drawn

  void Advance(float seconds);
  void Emit(float from, float to, float age, float frame);
  void Add(float age, float frame, float share);
  float LifeOf(const Particle& particle) const;
  float Reach() const;
  void FitBounds();
  Vec3 Place(const Particle& particle, float age, const Drawing& drawing) const;
  Vec4 Picture(const Particle& particle, float share) const;
  void DrawPicture(const Particle& particle, Vec3 middle, const Drawing& drawing);
  void DrawThread(const Particle& particle, const Drawing& drawing);

  std::vector<Particle> particles_;  // the oldest first
  std::vector<Placed> order_;
  Chances chances_;
  bool plays_ = false;
  float time_ = 0;       // since the start, or since the last time round; negative during the delay
  float due_ = 0;        // the part of a particle that the rate has left over
  Vec3 before_{0};       // where the node was in the last frame
  Bounds bounds_;
  Ref<Mesh> mesh_;
};
