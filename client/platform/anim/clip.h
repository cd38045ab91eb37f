#pragma once
#include <string>
#include <vector>

#include "platform/anim/pose.h"
#include "platform/assets/asset.h"

// A movement: how bones, found by their names, stand over time. The entries of a list are spread
// evenly from the start to the end; a single entry holds all the time.
class AnimationClip : public Asset {
 public:
  struct Track {
    std::string bone;  // "": the node that plays the clip
    std::vector<Vec3> positions;
    std::vector<Quat> rotations;
    std::vector<Vec3> scales;
    void Take(float share, BonePlace& place) const;  // 0: the start, 1: the end; absent lists change nothing
  };
  struct Event {  // calls the operation `name` on the components beside the animator
    FIELD(std::string, name);
    FIELD(float, time);  // seconds
    FIELD(int, value);
  };

  float length = 1;  // seconds, above 0
  bool loops = false;
  std::vector<Track> tracks;
  std::vector<Vec3> travel;  // how far the figure as a whole has come; empty when it stays
  std::vector<Event> events;

  // What it travels between two moments, in lengths of the clip; whole passes of a loop count.
  Vec3 Travel(double from, double to) const;
  float ShareAt(double time) const;  // of a moment that may lie in a later pass of a loop
  // Adds the events from one moment up to the next; of several passes, those of the last.
  void EventsBetween(double from, double to, std::vector<Event>& found) const;

  void Load(std::string_view data) override;
  std::string Save() const;  // for the packer
};
