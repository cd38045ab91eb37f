#include "packer/maker.h"
#include "platform/anim/clip.h"

// Makes clips that shake a camera, from the numbers in content/shakes/shakes.txt. "shake_light" is in
// "animations/shaking/shake_light.bundle" and moves the node that plays it.
class ShakeMaker : public Maker {
  static constexpr const char* file = "shakes/shakes.txt";

  void Plan(Packer& packer) override {
    if (packer.Files("shakes", ".txt").empty()) return;
    int number = 0;
    const std::string text = packer.Read(file);
    for (std::string_view line : Split(text, '\n')) {
      ++number;
      std::vector<std::string> words;
      for (std::string_view word : Split(line.substr(0, line.find('#')), ' '))
        if (!Trim(word).empty()) words.emplace_back(Trim(word));
      if (words.empty()) continue;
      if (words.size() != 5 || ParseDouble(words[1]) <= 0)
        throw ContentError(file, number, "write a shake as: NAME SECONDS METRES DEGREES SWINGS");
      packer.Add("animations/shaking/" + LowerCase(words[0]) + ".bundle", {{words[0], "AnimationClip"}},
          [words](NewBundle& bundle) {
        auto value = [&](size_t i) { return float(ParseDouble(words[i])); };
        bundle.Add(words[0], "AnimationClip", Shake(value(1), value(2), value(3), value(4)).Save());
      }, std::string(line));
    }
  }

  // A swing that fades out. Sideways swings are a little slower than those up and down.
  struct Shake : AnimationClip {
    Shake(float seconds, float metres, float degrees, float swings) {
      length = seconds;
      Track& track = tracks.emplace_back();
      const int steps = std::max(2, int(seconds * 60));
      for (int i = 0; i <= steps; ++i) {
        float share = float(i) / float(steps), left = (1 - share) * (1 - share);
        float angle = glm::two_pi<float>() * swings * seconds * share;
        float up = std::sin(angle) * left, aside = std::sin(angle * 0.7f) * left;
        track.positions.push_back({aside * metres * 0.6f, up * metres, 0});
        track.rotations.push_back(FromEuler({up * degrees, 0, aside * degrees}));
      }
    }
  };
};
REGISTER(ShakeMaker);
