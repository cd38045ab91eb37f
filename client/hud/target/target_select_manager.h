#pragma once
#include "core/game_event_manager.h"
#include "core/panels.h"

class BaseEntity;

// Candidates for the target frame: bosses, and players who were enemies when they appeared. When the one that was
// selected here disappears, the frame closes.
//
//   // the first one in reach
//   manager->EnumerateEntityId({manager.get(), &TargetSelectManager::OnEnumerateEntityId}, 5);
class TargetSelectManager : public ManagerTemplate<TargetSelectManager> {
 public:
  using TargetSelectCallback = Callback<bool(int64_t entity)>;  // returns false to stop
  // Calls `callback` for at most `count` candidates, the oldest first.
  void EnumerateEntityId(const TargetSelectCallback& callback, int count);
  bool OnEnumerateEntityId(int64_t id);  // lasting
  bool ValidateDistance(const Ref<BaseEntity>& entity) const;
  const std::vector<int64_t>& Candidates() const { return activeEntitys_; }

 private:
  void InitManager() override;
  void OnEntityCreated(GameEventTypes, QuickVarList& args);
  void OnEntityDestroy(GameEventTypes, QuickVarList& args);
  void OnExitScene(GameEventTypes, QuickVarList&) { activeEntitys_.clear(); }

  std::vector<int64_t> activeEntitys_;
  int64_t selectedId_ = 0;
};
