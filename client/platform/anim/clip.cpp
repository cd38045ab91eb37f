/*
 * Samples a clip's lists at a point between start and end, and packs the clip for bundles. Time
 * comes in lengths of the clip; ShareAt turns it into a share from 0 to 1, and Track::Take blends
 * the two entries around that share. Travel and EventsBetween work on a stretch of time instead.
 * Save and Load must go through the same fields in the same order.
 */
#include "platform/anim/clip.h"

#include <cmath>
#include <stdexcept>

REGISTER(AnimationClip);

namespace {
struct Between {  // two neighbours in a list, and how far the value is from the first to the second
  size_t first, second;
  float share;
};

// `count` must be above 0, or `count - 1` wraps around; callers check for empty lists first. With
// 5 entries, a share of 0.6 gives place 2.4: entries 2 and 3, 0.4 of the way. At the end both are
// the last entry.
Between Neighbours(size_t count, float share) {
  float place = glm::clamp(share, 0.0f, 1.0f) * float(count - 1);
  size_t first = std::min(size_t(place), count - 1);
  return {first, std::min(first + 1, count - 1), place - float(first)};
}

Vec3 Take(const std::vector<Vec3>& list, float share) {
  Between at = Neighbours(list.size(), share);
  return glm::mix(list[at.first], list[at.second], at.share);
}
}  // namespace

void AnimationClip::Track::Take(float share, BonePlace& place) const {
  if (!positions.empty()) place.position = ::Take(positions, share);
  if (!scales.empty()) place.scale = ::Take(scales, share);
  if (rotations.empty()) return;
  Between at = Neighbours(rotations.size(), share);
  place.rotation = MixTurns(rotations[at.first], rotations[at.second], at.share);
}

float AnimationClip::ShareAt(double time) const {
  if (!loops) return float(glm::clamp(time, 0.0, 1.0));
  return float(time - std::floor(time));
}

Vec3 AnimationClip::Travel(double from, double to) const {
  if (travel.empty()) return Vec3(0);
  Vec3 step = Take(travel, ShareAt(to)) - Take(travel, ShareAt(from));
  // Each time a loop passes its end, the sampled value falls back to the start. With an even
  // movement of 4 in all, the step from 0.75 to 1.25 is 1 - 3 + 4 = 2.
  if (loops) step += (travel.back() - travel.front()) * float(std::floor(to) - std::floor(from));
  return step;
}

void AnimationClip::EventsBetween(double from, double to, std::vector<Event>& found) const {
  if (!loops && from >= 1) return;
  from = std::max(from, to - 1);
  for (const Event& event : events) {
    double at = event.time / length;
    // An event at 0.2 with `from` at 2.5 moves up by ceil(2.3) = 3 passes, to 3.2.
    if (loops) at += std::ceil(from - at);  // the first time the event happens after `from`
    // `to` itself is excluded, so without this an event at the very end would be missed when `to`
    // is exactly 1.
    bool atEnd = !loops && at >= 1 && to >= 1;
    if ((at >= from && at < to) || atEnd) found.push_back(event);
  }
}

// ---- saving to bundles: a rotation takes four 16-bit numbers

static std::vector<glm::i16vec4> Packed(const std::vector<Quat>& turns) {
  std::vector<glm::i16vec4> packed;
  for (Quat q : turns) packed.push_back(glm::i16vec4(glm::round(Vec4(q.x, q.y, q.z, q.w) * 32767.0f)));
  return packed;
}

static std::vector<Quat> Unpacked(const std::vector<glm::i16vec4>& packed) {
  std::vector<Quat> turns;
  // There is no division by 32767, because normalizing removes the common factor. The constructor
  // takes w first, though it is packed last.
  for (glm::i16vec4 q : packed) turns.push_back(glm::normalize(Quat(float(q.w), float(q.x), float(q.y), float(q.z))));
  return turns;
}

std::string AnimationClip::Save() const {
  MsgWriter out;
  Write(out, length);
  Write(out, loops);
  Write(out, events);
  WritePlain(out, travel);
  out.WriteArraySize(tracks.size());
  for (const Track& track : tracks) {
    Write(out, track.bone);
    WritePlain(out, track.positions);
    WritePlain(out, Packed(track.rotations));
    WritePlain(out, track.scales);
  }
  return out.data;
}

void AnimationClip::Load(std::string data) {
  MsgReader in(data);
  Read(in, length);
  Read(in, loops);
  Read(in, events);
  // Times are divided by the length. Written this way, the check also rejects NaN.
  if (!(length > 0)) throw std::runtime_error("a clip without a length");
  ReadPlain(in, travel);
  tracks.resize(in.ReadArraySize());
  for (Track& track : tracks) {
    std::vector<glm::i16vec4> turns;
    Read(in, track.bone);
    ReadPlain(in, track.positions);
    ReadPlain(in, turns);
    ReadPlain(in, track.scales);
    track.rotations = Unpacked(turns);
  }
}
