#pragma once
#include "core/game_event_manager.h"
#include "platform/draw/visibility_group.h"

// Something in a level that is switched off while nobody sees it.
class ManualCullingObject : public Component {
 public:
  FIELD(Vec3, m_center, 0, 0, 0);  // of a sphere around it, in the node's space
  FIELD(float, m_radius, 2.0f);    // metres
  int index = -1;                  // its place in the manager; -1: it has none

 private:
  friend class CullingManager;
  void OnCreate() override;
  void OnDestroy() override;
  void SetVisible(bool visible);
  BoundingSphere Sphere() const { return {node->ToWorld(m_center), m_radius}; }
  bool isVisible_ = true;
};

// Shows and hides up to 50 of them by what the main camera saw in the last frame. Those that come when
// it is full are always shown.
class CullingManager : public ManagerTemplate<CullingManager> {
 public:
  static void Register(Ref<ManualCullingObject> object);
  static void Unregister(Ref<ManualCullingObject> object);
  static int Count() { return Instance()->group_->count; }

 private:
  static constexpr int maxCount = 50;
  void InitManager() override;
  void OnUpdate() override;
  void OnDestroy() override { group_->Release(); }
  void OnEnterScene(GameEventTypes event, QuickVarList& args);
  void OnExitScene(GameEventTypes event, QuickVarList& args);

  Ref<VisibilityGroup> group_ = New<VisibilityGroup>();
  std::vector<Ref<ManualCullingObject>> objects_;  // one for each of the group's spheres
};
