#pragma once
#include "combat/requests/behavior_buffer.h"

// The next action of the player's character. Panels, taps on the world and behaviour trees request it here. There is
// one current request, and a request of another kind replaces it.
//
//   BehaviorBufferManager::UseBehaviorBuffer(BehaviorBufferType::BehaviorBufferTypeSkillClick, {skill});
class BehaviorBufferManager : public ManagerTemplate<BehaviorBufferManager> {
 public:
  // Returns false if the action is impossible. Requesting the current kind again changes nothing.
  static bool UseBehaviorBuffer(BehaviorBufferType type, const PooledList& args = {});
  static void FightBack();  // attacks the player's target, and continues until there is another request

  static Ref<BehaviorBufferBase> BehaviorBuffer() { return Instance()->current_; }
  static bool CanBreakCurrentBehavior();  // false in its first moments
  static void ClearCurrentBehavior();

  OPERATION(UseBehaviorBuffer);  // for code that knows this manager by name: the type, and its arguments
  void UseBehaviorBuffer(QuickVarList& args);

 private:
  void InitManager() override;
  void OnUpdate() override {
    if (current_) Ref(current_)->OnUpdate();
  }
  void OnEntityCreated(GameEventTypes, QuickVarList& args);
  bool Use(BehaviorBufferType type, const QuickVarList& args);

  std::map<BehaviorBufferType, Ref<BehaviorBufferBase>> kinds_;
  Ref<BehaviorBufferBase> current_;
  double canBreakTime_ = 0.2;
};
