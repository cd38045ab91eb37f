#pragma once
#include "effects/effect_manager.h"

// Effects on an entity that belong together, such as those of its table row, a buff, or its clothes.
class EffectSet {
 public:
  enum class Keep { All, Looping };  // effects that don't loop end by themselves

  // Plays the effects of a list such as "3100001;3100002" on a node. Logs entries that aren't numbers.
  void Play(std::string_view ids, char separator, Ref<EffectSender> sender, Ref<Node> target, Keep keep = Keep::Looping,
      size_t most = 1000);
  void Add(Ref<EffectObject> effect);  // also removes effects that have ended
  void Stop();           // fades them out
  void StopImmediate();
  void Show(bool show);  // hidden effects keep running
  void SetLayer(std::string_view layer, bool reset);
  Ref<Node> FindBelow(std::string_view name) const;  // returns the first such node in their models
  bool IsEmpty() const { return effects_.empty(); }

 private:
  std::vector<Ref<EffectObject>> effects_;
};
