#pragma once
#include "base/enum_names.h"
#include "hud/skills/aim_markers.h"
#include "platform/scene/rect.h"
#include "platform/widgets/pointer.h"

class DualTouchSkillCell;
struct SkillMainCfg;

ENUM(SkillOperationType, SkillOperationTypeClick, SkillOperationTypeJoys, SkillOperationTypeJoysCancel,
    SkillOperationJoySCancelPosition, SkillOperationJoySCancelRectangle, SkillOperationTypePointDown);

// What touches on a skill button do. The skill's SkillUseType selects the operation, which requests the skill from
// BehaviorBufferManager. Handlers return whether they have used the touch.
class SkillOperationBase : public Object {
 public:
  Ref<DualTouchSkillCell> cell;
  Row<SkillMainCfg> cfg;
  bool IsEntry = false;  // the button is being pressed, so OnUpdate is called every frame

  virtual void OnInit(Ref<DualTouchSkillCell> button, Row<SkillMainCfg> row) {
    cell = button;
    cfg = row;
  }
  virtual bool SkillIocnClick(PointerEvent&) { return true; }
  virtual bool SkillIconDown(PointerEvent&) { return true; }
  virtual bool SkillIconUp(PointerEvent&) { return true; }
  virtual bool SkillIconDrag(PointerEvent&) { return true; }
  virtual bool SkillIconDrop(PointerEvent&) { return true; }
  virtual bool SkillCancelEnter(PointerEvent&) { return true; }
  virtual bool SkillCancelExit(PointerEvent&) { return true; }
  virtual void LetGo() {}    // the button disappears during a touch, so no Up will arrive
  virtual void OnLevel() {}  // the button gets another skill
  virtual void OnUpdate() {}

 protected:
  bool IsCooling() const;  // if so, tells the player
};

class SkillOperationClick : public SkillOperationBase {  // a skill that a tap uses
 public:
  bool SkillIocnClick(PointerEvent&) override;
};

class SkillOperationTypePointDown : public SkillOperationBase {  // a guard that lasts while the finger is down
 public:
  bool SkillIconDown(PointerEvent&) override;
  bool SkillIconUp(PointerEvent&) override {
    LetGo();
    return true;
  }
  void LetGo() override;

 private:
  double time_ = 0;
};

// A stick that appears under the finger and moves the skill axes.
class SkillOperationJoyS : public SkillOperationBase {
 public:
  void OnInit(Ref<DualTouchSkillCell> button, Row<SkillMainCfg> row) override;
  bool SkillIconDown(PointerEvent& event) override;
  bool SkillIconDrag(PointerEvent& event) override;
  bool SkillIconUp(PointerEvent& event) override;
  void LetGo() override { ActivityUp(); }
  void OnLevel() override { ActivityUp(); }

 protected:
  virtual void ActivityUp();
  bool activity_ = false;

 private:
  float skillRadius_ = 100, halfSkillRadius_ = 100;  // in canvas units
  int touchID_ = 0;
  Vec2 clipVector_{0};  // pixels to move the stick so that it stays on the screen
};

// A stick with an area beside it where lifting the finger cancels the skill.
class SkillOperationJoySCancel : public SkillOperationJoyS {
 public:
  bool SkillIconDown(PointerEvent& event) override;
  bool SkillIconUp(PointerEvent& event) override;
  bool SkillCancelEnter(PointerEvent&) override;
  bool SkillCancelExit(PointerEvent&) override;
  bool IsCancel() const { return enterCancel_; }

 protected:
  void ActivityUp() override;

 private:
  bool enterCancel_ = false;
};

// Aims with marks on the ground, at a point or in a direction.
class SkillOperationAim : public SkillOperationJoySCancel {
 public:
  bool SkillIconDown(PointerEvent& event) override;
  bool SkillIconUp(PointerEvent& event) override;
  bool SkillCancelEnter(PointerEvent& event) override;
  bool SkillCancelExit(PointerEvent& event) override;
  void OnLevel() override;

 protected:
  virtual void ShowMarkers() = 0;
  virtual void Ask() = 0;
  virtual Vec3 DirectionTo(Vec3 way) const { return way; }  // turns the stick's direction towards the player's target
  void ActivityUp() override;
  void Steer();

  AimMarkers markers_;
  Vec3 worldMoveDir_{0, 0, 1};
  float lastAngle_ = 0;
};
class SkillOperationJoySCancelPosition : public SkillOperationAim {
 public:
  void OnInit(Ref<DualTouchSkillCell> button, Row<SkillMainCfg> row) override;
  void OnUpdate() override;

 private:
  void ShowMarkers() override;
  Vec3 DirectionTo(Vec3 way) const override;
  void Ask() override;
  Vec3 lastVector3_{0};
};
class SkillOperationJoySCancelRectangle : public SkillOperationAim {
 public:
  void OnInit(Ref<DualTouchSkillCell> button, Row<SkillMainCfg> row) override;
  void OnUpdate() override;

 private:
  void ShowMarkers() override;
  void Ask() override;
};
