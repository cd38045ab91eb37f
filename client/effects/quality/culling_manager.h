#pragma once
#include "core/game_event_manager.h"
#include "platform/draw/visibility_group.h"

// An object of a level that is switched off while the camera doesn't see it.
class ManualCullingObject : public Component {
 public:
  FIELD(Vec3, m_center, 0, 0, 0);  // the centre of a sphere around it, in the space of the node
  FIELD(float, m_radius, 2.0f);    // in metres
  int index = -1;                  // the position in the manager's list; -1: not in the list

 private:
  friend class CullingManager;
  void OnCreate() override;
  void OnDestroy() override;
  void SetVisible(bool visible);
  BoundingSphere Sphere() const { return {node->ToWorld(m_center), m_radius}; }
  bool isVisible_ = true;
};

// Shows and hides up to 50 objects by what the main camera saw in the last frame. Further objects are always shown.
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
  std::vector<Ref<ManualCullingObject>> objects_;  // one for each sphere of the group
};
