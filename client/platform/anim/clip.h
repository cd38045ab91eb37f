#pragma once
#include <string>
#include <vector>

#include "platform/anim/pose.h"
#include "platform/assets/asset.h"

// An animation clip: how bones, found by name, move over time. The entries of a list are spread evenly from start to
// end. A single entry holds for the whole clip.
class AnimationClip : public Asset {
 public:
  struct Track {
    std::string bone;  // empty for the node that plays the clip
    std::vector<Vec3> positions;
    std::vector<Quat> rotations;
    std::vector<Vec3> scales;
    void Take(float share, BonePlace& place) const;  // `share` 0 is the start, 1 the end; empty lists change nothing
  };
  struct Event {  // calls the operation `name` on the components beside the animator
    FIELD(std::string, name);
    FIELD(float, time);  // seconds
    FIELD(int, value);
  };

  float length = 1;  // seconds, above 0
  bool loops = false;
  std::vector<Track> tracks;
  std::vector<Vec3> travel;  // how far the whole figure has moved; empty if it stays in place
  std::vector<Event> events;

  // How far the figure moves between two times, in lengths of the clip. Counts whole passes of a loop.
  Vec3 Travel(double from, double to) const;
  float ShareAt(double time) const;  // the place in the clip, 0 to 1; `time` may lie in a later pass of a loop
  // Adds the events between two times. If more than one pass of a loop lies between them, only the last pass counts.
  void EventsBetween(double from, double to, std::vector<Event>& found) const;

  void Load(std::string data) override;
  std::string Save() const;  // for the packer
};
