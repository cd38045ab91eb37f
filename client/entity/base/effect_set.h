#pragma once
#include "effects/effect_manager.h"

// Effects on one entity that belong together: of its table's row, of a buff, of its clothes.
class EffectSet {
 public:
  enum class Keep { All, Looping };  // those that do not loop end by themselves

  // Plays the effects of a list such as "3100001;3100002" on a node. What is no number there is logged.
  void Play(std::string_view ids, char separator, Ref<EffectSender> sender, Ref<Node> target, Keep keep = Keep::Looping,
      size_t most = 1000);
  void Add(Ref<EffectObject> effect);  // those that have ended meanwhile are forgotten
  void Stop();           // they fade out
  void StopImmediate();
  void Show(bool show);  // hidden ones play on
  void SetLayer(std::string_view layer, bool reset);
  Ref<Node> FindBelow(std::string_view name) const;  // in the first of their models that has such a node
  bool IsEmpty() const { return effects_.empty(); }

 private:
  std::vector<Ref<EffectObject>> effects_;
};
