#pragma once
#include "platform/draw/renderer.h"
#include "platform/effects/ribbon.h"
#include "platform/effects/values.h"

ENUM(ParticleShape, Point, Sphere, Circle, Cone, Box);  // where they start; circles lie flat, cones open upwards
ENUM(ParticleLook,
    Facing,   // turns to the viewer
    Streak,   // the same, stretched along its path
    Flat,     // lies on the ground
    Scrap,    // a scrap of paper that tumbles in the light
    Thread);  // a band along its path

// Shows many small moving pictures: scraps of paper, threads, petals, a ring on the ground. Lengths are in the node's
// space and grow with its scale. A particle's place depends only on its age, so invisible particles cost almost
// nothing.
class ParticleSystem : public Renderer {
 public:
  struct Burst {  // in a sheet: "0.1,20;0.4,10", pairs of seconds after the start and count
    FIELD(float, time);
    FIELD(int, count, 10);
  };

  // When particles appear.
  FIELD(bool, playsWhenShown, true);
  FIELD(float, delay);           // in seconds, like all times here
  FIELD(float, duration, 1.0f);  // how long new particles appear
  FIELD(bool, loops);            // repeats after the duration
  FIELD(bool, ahead);            // a looping system starts as if it had been playing for a while
  FIELD(float, rate);            // particles per second
  FIELD(std::vector<Burst>, bursts);
  FIELD(int, maxCount, 1000);    // at the same time

  // Where they start, and in which direction.
  FIELD(ParticleShape, shape);
  FIELD(float, radius, 0.5f);  // of spheres, circles and the base of cones
  FIELD(float, rim, 0.0f);     // 0: anywhere inside, 1: only at the edge
  FIELD(float, arc, 360.0f);   // degrees of the circle or cone that are used
  FIELD(bool, inTurn);         // one after the other along the arc instead of random places
  FIELD(float, angle, 25.0f);  // half the opening angle of cones, in degrees
  FIELD(Vec3, size, 1, 1, 1);  // of boxes
  FIELD(bool, inWorld);        // particles stay in place when the node moves

  // How they start.
  FIELD(Range, life, 1, 1);
  FIELD(Range, speed, 1, 1);         // away from the centre; upwards for boxes and points
  FIELD(Range, width, 0.1f, 0.1f);
  FIELD(Range, turn, 0, 0);          // in degrees
  FIELD(std::vector<Color>, tints);  // each particle gets one of them; none: white

  // How they change.
  FIELD(Curve, widthOverLife);     // factor for `width`; life goes from 0 to 1
  FIELD(Gradient, colorOverLife);  // factor for the tint
  FIELD(Range, spin, 0, 0);        // degrees per second
  FIELD(float, gravity);           // metres per second, each second
  FIELD(float, drag);              // the share of speed lost per second, at the start
  FIELD(Vec3, drift, 0, 0, 0);     // wind
  FIELD(float, orbit);             // degrees per second around the node's vertical axis
  FIELD(float, sway);              // how far they swing sideways

  // How they look. The texture may hold several pictures, starting at the upper left.
  FIELD(ParticleLook, look);
  FIELD(float, length, 0.1f);  // for streaks and threads: seconds of their path that they cover
  FIELD(int, columns, 1);
  FIELD(int, rows, 1);
  FIELD(bool, playsPictures);  // shows all pictures in turn during the particle's life; otherwise each keeps one

  void Play();                          // from the start
  void Stop(bool withChildren = true);  // no new particles; existing ones live on to their end
  void Clear();
  bool IsPlaying() const { return plays_; }  // true while new particles may appear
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
    Vec3 center{0};         // the node's place when the particle appeared; only with `inWorld`
    Vec3 start{0}, way{0};  // start is relative to the centre; way is the speed
    float age = 0, life = 1, width = 0, turn = 0, spin = 0, chance = 0;
    Color tint;
  };
  struct Placed {
    float depth;
    Vec3 place;
    const Particle* particle;
  };
  struct Drawing;  // values that all particles share while they are drawn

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
  float time_ = 0;  // since the start or the last repeat; negative during the delay
  float due_ = 0;   // the fraction of a particle left over from the rate
  Vec3 before_{0};  // the node's place in the last frame
  Bounds bounds_;
  Ref<Mesh> mesh_;
};
