/*
 * Holds references to running effects so that one call reaches the whole group. Play and Add fill
 * the list, and both ways of stopping empty it. With Keep::Looping, effects that end by themselves
 * are played but not held, so later calls don't reach them.
 */
#include "entity/base/effect_set.h"

void EffectSet::Play(
    std::string_view ids, char separator, Ref<EffectSender> sender, Ref<Node> target, Keep keep, size_t most) {
  for (std::string_view entry : Split(ids, separator)) {
    if (Trim(entry).empty()) continue;
    // Counts the entries that aren't blank, numbers or not: with most = 2, the list "1;;2;3" plays
    // 1 and 2 and stops at 3.
    if (most-- == 0) return;
    const auto id = ToNumber<int>(entry);
    if (!id) LogWarning(Format("\"{0}\" is no effect in the list {1}", {entry, ids}));
    else if (Ref<EffectObject> effect = EffectManager::Play(*id, sender, target);
        effect && (keep == Keep::All || effect->IsLoop()))
      effects_.push_back(effect);
  }
}
void EffectSet::Add(Ref<EffectObject> effect) {
  std::erase_if(effects_, [](auto& other) { return other->Expired(); });
  if (effect) effects_.push_back(std::move(effect));
}

void EffectSet::Stop() {
  for (auto& effect : std::exchange(effects_, {})) effect->Stop();
}
void EffectSet::StopImmediate() {
  for (auto& effect : std::exchange(effects_, {})) effect->StopImmediate();
}
void EffectSet::SetLayer(std::string_view layer, bool reset) {
  for (auto& effect : effects_) effect->SetLayerName(layer, reset);
}
Ref<Node> EffectSet::FindBelow(std::string_view name) const {
  for (auto& effect : effects_)
    if (Ref<Node> model = effect->Model())
      if (Ref<Node> found = model->FindBelow(name)) return found;
  return nullptr;
}
void EffectSet::Show(bool show) {
  for (auto& effect : effects_) effect->SetEffectState(show);
}
