#pragma once
#include "entity/players/player_entity.h"
#include "hud/skills/skill_operations.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/widgets/shortcuts.h"

// The skill buttons of the fight controls, which set them up whenever the player's skills change.

struct DualTouchSkillCellManifest {
  WIDGET(SImage, skillIcon);
  WIDGET(Image, cdImage);
  WIDGET(Text, cdText);
  WIDGET(Rect, locakButton);
  WIDGET(Rect, clickEffect);
};

// A skill's button: its icon and cool-down, and what touches do.
class DualTouchSkillCell : public LoopViewPoolCell {
 public:
  FIELD(Ref<Rect>, cancel);       // the area where lifting the finger cancels the skill
  FIELD(Ref<Rect>, orientation);  // the stick for aiming, its knob, and its area
  FIELD(Ref<Rect>, orientation_arrow);
  FIELD(Ref<Rect>, orientation_main);

  void Init() override { ReadManifest(ui); }
  void Reset() override;
  void InitCell(int skill, bool isOpen, int style);  // if not `isOpen`, the button shows a lock
  void UnInitCell();
  const Row<SkillMainCfg>& Cfg() const { return cfg_; }
  const Ref<SkillOperationBase>& SkillOperation() const { return skillOperation_; }
  int Faction() const { return faction_; }

  using Touch = bool (SkillOperationBase::*)(PointerEvent&);
  void Hand(Touch touch, PointerEvent& event) {
    if (Ref operation = skillOperation_) (*operation.*touch)(event);
  }

  HANDLER(SkillIocnClick);
  HANDLER(SkillLockClick);
  HANDLER(SkillLockLongPress);
  void SkillIocnClick();
  void SkillLockClick();
  void SkillLockLongPress(int, Ref<Node> overlay);

 private:
  struct Span {  // in milliseconds of the server's time
    int64_t start = 0, end = 0;
    bool Holds(int64_t time) const { return start < end && time >= start && time <= end; }
    float Left(int64_t time) const { return 1 - float(time - start) / float(end - start); }
  };
  void OnUpdate() override;
  void OnDisable() override {
    if (Ref operation = skillOperation_) operation->LetGo();
  }
  void Draw(int64_t now);
  void TakeGuard();
  void ShowGuard(bool shows);
  int64_t GetDefenseTime() const;
  void RefreshCD();
  void CdDeal(int row);
  void OnEventChange(
      Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int row, int, const Variant&);
  void BufferRecChange(
      Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int row, int, const Variant&);
  bool IsDefenseSkill() const;

  DualTouchSkillCellManifest ui;
  Row<SkillMainCfg> cfg_;
  int faction_ = 0;
  Ref<PlayerEntity> owner_;
  Ref<NetObject> player_;  // the player whose records the button follows
  Ref<SkillOperationBase> skillOperation_;
  Span cooldown_, guard_;
  int64_t defenseTime_ = 0;
  Ref<Image> defenseImage_;
  bool isSkillCd_ = false;  // the skill's own cool-down is shown
};

// Add it to the node that receives the touches of a skill button.
class DualTouchSkillEventCell : public Component, public PointerReceiver {
 public:
  FIELD(Ref<DualTouchSkillCell>, cell);
  FIELD(bool, initUse);   // the skill needs its own fighting style, so a touch changes the style first
  bool isClick = false;   // that change has been requested

  PointerKinds Receives() const override {
    return {PointerKind::Down, PointerKind::Up, PointerKind::Drag, PointerKind::Drop, PointerKind::Click};
  }
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 private:
  bool Passes();
};

class DualTouchSkillCancelCell : public Component, public PointerReceiver {
 public:
  FIELD(Refs<DualTouchSkillCell>, cell);
  PointerKinds Receives() const override { return {PointerKind::Enter, PointerKind::Exit}; }
  void OnPointer(PointerKind kind, PointerEvent& event) override;
};

struct DualTouchNormalSkillCellManifest {
  WIDGET(SImage, skillIcon);
  WIDGET(Rect, skillEffect);
};

// The normal attack. A tap strikes once; holding the button goes on with the combo.
class DualTouchNormalSkillCell : public LoopViewPoolCell {
 public:
  bool initUse = false, isClick = false;  // see DualTouchSkillEventCell

  void Init() override { ReadManifest(ui); }
  void Reset() override;
  void InitCell(const std::vector<int>& skills, int style);
  void StartAttack() { TryAttack(); }

  HANDLER(SkillIconDown);
  HANDLER(SkillIconUp);
  HANDLER(SkillIconClick);
  void SkillIconDown();
  void SkillIconUp();
  void SkillIconClick() { TryAttack(); }

 private:
  void OnUpdate() override;
  void OnDisable() override { SkillIconUp(); }
  void TryAttack();
  bool ConditionReturn();

  DualTouchNormalSkillCellManifest ui;
  std::vector<int> skillList_;
  Ref<PlayerEntity> owner_;
  double enterTime_ = -1;
  bool isTouched_ = false;  // a finger is on the button
  int skillFaction_ = 0;
};
