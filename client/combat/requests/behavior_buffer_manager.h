#pragma once
#include "combat/requests/behavior_buffer.h"

// What the player wants his character to do next. Panels, taps on the world and behaviour trees ask here; one
// request is the current one, and another kind replaces it.
//
//   BehaviorBufferManager::UseBehaviorBuffer(BehaviorBufferType::BehaviorBufferTypeSkillClick, {skill});
class BehaviorBufferManager : public ManagerTemplate<BehaviorBufferManager> {
 public:
  // False when it cannot be. Asking again for the kind that is current changes nothing.
  static bool UseBehaviorBuffer(BehaviorBufferType type, const PooledList& args = {});
  static void FightBack();  // strikes whom the player means, and goes on if nothing else was wanted

  static Ref<BehaviorBufferBase> BehaviorBuffer() { return Instance()->current_; }
  static bool CanBreakCurrentBehavior();  // not in its first moments
  static void ClearCurrentBehavior();

  OPERATION(UseBehaviorBuffer);  // for those who know this manager by its name: the type, and its arguments
  void UseBehaviorBuffer(QuickVarList& args);

 private:
  void InitManager() override;
  void OnUpdate() override {
    if (current_) Ref(current_)->OnUpdate();
  }
  void OnEntityCraete(GameEventTypes, QuickVarList& args);
  bool Use(BehaviorBufferType type, const QuickVarList& args);

  std::map<BehaviorBufferType, Ref<BehaviorBufferBase>> kinds_;
  Ref<BehaviorBufferBase> current_;
  double canBreakTime_ = 0.2;
};
