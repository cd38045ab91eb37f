#pragma once
#include "core/game_event_manager.h"
#include "core/panels.h"

class BaseEntity;

// Whom the player may want to see in the target frame: enemies among players, as they are when they come, and bosses.
// When the one that was chosen here goes, the frame closes.
//
//   // the first one in reach
//   manager->EnumerateEntityId({manager.get(), &TargetSelectManager::OnEnumerateEntityId}, 5);
class TargetSelectManager : public ManagerTemplate<TargetSelectManager> {
 public:
  using TargetSelectCallback = Callback<bool(int64_t entity)>;  // false: no further
  void EnumerateEntityId(const TargetSelectCallback& callback, int count);  // from the oldest on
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
