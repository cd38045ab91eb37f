#pragma once
#include "entity/players/player_entity.h"
#include "hud/skills/aim_markers.h"
#include "hud/skills/event_expansions.h"
#include "ui/widgets/shortcuts.h"

struct SkillMainCfg;
class UIBase;

ENUM(SkillUseType, Null = -1, Click, Position, Rectangle, Sector);

// Binds a skill to any button of any panel, like the operations of the fight controls do for their own buttons. The
// owner calls InitOperation and OnEntry, OnUpdate every frame, and OnLevel at the end. The button needs a
// UIEventExpandItem.
class SkillUIOperationBase : public Object {
 public:
  static Ref<SkillUIOperationBase> CreateSkillOperation(Row<SkillMainCfg> row);
  void InitOperation(Ref<BaseEntity> owner, Ref<UIBase> ui, Ref<Node> button, Row<SkillMainCfg> row, bool isLocked);
  void InitOperation(Ref<BaseEntity> owner, Ref<UIBase> ui, Ref<Node> button);

  virtual void OnResetSkill() {}  // lasting
  virtual std::string GetCommonSkillName() const { return "none"; }
  virtual void OnEntry();
  virtual void OnLevel();
  virtual void OnUpdate();
  virtual void SetActivity(bool active) { isPressed_ = active; }
  std::string GetSkillIconName(const Node& button) const;  // for "skill_3", the icon of the bar's third skill

 protected:
  void Expand(UIEventExpandEnum kind, std::initializer_list<PointerKind> kinds);
  virtual void OnTouch(PointerKind, PointerEvent&) {}

  Ref<BaseEntity> owner_;
  Ref<UIBase> ui;
  Ref<Node> skillTarget_;
  Ref<UIEventExpandItem> skillEventExpand_;
  Ref<UIEventExpandBase> expansion_;
  Ref<Image> cdImage_;
  bool isPressed_ = false;  // the button is being pressed
  Row<SkillMainCfg> cfg_;
  int skillID_ = -1;
  int64_t cooldownStart_ = 0, cooldownEnd_ = 0;  // in milliseconds of the server's time

 private:
  void OnCooldown(Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int, int, const Variant&);
  std::vector<PointerKind> kinds_;
};

class SkillUIOperationNull : public SkillUIOperationBase {};

class SkillUIOperationClick : public SkillUIOperationBase {
 public:
  void OnEntry() override;

 private:
  void OnTouch(PointerKind, PointerEvent&) override;
};

// The normal attack. A tap strikes once; holding the button goes on striking.
class SkillUIOperationMultiClick : public SkillUIOperationBase {
 public:
  void SetNormalSkillList(std::vector<int> skills) { multiList_ = std::move(skills); }  // lasting
  std::string GetCommonSkillName() const override;
  void OnEntry() override;
  void OnLevel() override;
  void OnUpdate() override;

 private:
  void OnTouch(PointerKind kind, PointerEvent&) override;
  void TryAttack();
  std::vector<int> multiList_;
  bool activate_ = false;
  double enterTime_ = -10;
};

// A stick that moves the skill axes.
class SkillUIOperationJoyStick : public SkillUIOperationBase {
 public:
  void OnEntry() override;
  virtual void OnMouseCancelEvent(PointerEvent&) { SetActivity(false); }
  virtual void OnMouseUpEvent(PointerEvent&) { SetActivity(false); }
  virtual void OnMouseDownEvent(PointerEvent&) { SetActivity(true); }
  virtual void OnMouseDragEvent(PointerEvent&) {}

 private:
  void OnTouch(PointerKind kind, PointerEvent& event) override;
};
class SkillUIOperationSector : public SkillUIOperationJoyStick {};

class SkillUIOperationAim : public SkillUIOperationJoyStick {
 public:
  void OnEntry() override;
  void OnLevel() override;
  void OnUpdate() override;
  void OnMouseCancelEvent(PointerEvent& event) override;
  void OnMouseUpEvent(PointerEvent& event) override;
  void OnMouseDownEvent(PointerEvent& event) override;

 protected:
  virtual Vec3 MarkScale() const = 0;
  virtual void ShowMarkers() = 0;
  virtual void Aim() = 0;  // moves the marks with the stick
  virtual void Ask() = 0;
  AimMarkers markers_;
  float lastAngle_ = 0;
};
class SkillUIOperationPosition : public SkillUIOperationAim {
  Vec3 MarkScale() const override;
  void ShowMarkers() override;
  void Aim() override;
  void Ask() override;
  Vec3 lastVector3_{0};
};
class SkillUIOperationRectangle : public SkillUIOperationAim {
  Vec3 MarkScale() const override { return Vec3(1); }
  void ShowMarkers() override;
  void Aim() override;
  void Ask() override;
};

// A skill that turns with the stick while it runs.
class SkillUIOperationRotate : public SkillUIOperationBase {
 public:
  void OnEntry() override;
  void OnLevel() override;
  void OnUpdate() override;

 private:
  void OnTouch(PointerKind kind, PointerEvent& event) override;
  void OnSkill(GameEventTypes event, QuickVarList& args);
  void Turn(bool begins);
  void SendTurn(float orient);
  Ref<UIEventExpandJoyStick> Stick() const { return expansion_.As<UIEventExpandJoyStick>(); }
  bool isUseSkill_ = false;
  float rotateSpeed_ = 3.14159265f, lastOrient_ = 0;
};
