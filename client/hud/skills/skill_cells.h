#pragma once
#include "entity/players/player_entity.h"
#include "hud/skills/skill_operations.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/widgets/shortcuts.h"

// The buttons with which a player fights. The fight HUD sets them up whenever his skills change.

struct DualTouchSkillCellManifest {
  WIDGET(SImage, skillIcon);
  WIDGET(Image, cdImage);
  WIDGET(Text, cdText);
  WIDGET(Rect, locakButton);
  WIDGET(Rect, clickEffect);
};

// One skill: its icon, how long it cools down, and what touches do to it.
class DualTouchSkillCell : public LoopViewPoolCell {
 public:
  FIELD(Ref<Rect>, cancel);       // where letting go does nothing
  FIELD(Ref<Rect>, orientation);  // the stick that aims, its knob, and where that may be
  FIELD(Ref<Rect>, orientation_arrow);
  FIELD(Ref<Rect>, orientation_main);

  void Init() override { ReadManifest(ui); }
  void Reset() override;
  void InitCell(int skill, bool isOpen, int style);  // isOpen: under its lock
  void UnInitCell();
  const Row<SkillMainCfg>& Cfg() const { return cfg; }
  const Ref<SkillOperationBase>& SkillOperation() const { return skillOperation; }
  int Faction() const { return faction; }

  using Touch = bool (SkillOperationBase::*)(PointerEvent&);
  void Hand(Touch touch, PointerEvent& event) {
    if (Ref operation = skillOperation) (*operation.*touch)(event);
  }

  HANDLER(SkillIocnClick);
  HANDLER(SkillLockClick);
  HANDLER(SkillLockLongPress);
  void SkillIocnClick();
  void SkillLockClick();
  void SkillLockLongPress(int, Ref<Node> overlay);

 private:
  struct Span {  // server milliseconds
    int64_t start = 0, end = 0;
    bool Holds(int64_t time) const { return start < end && time >= start && time <= end; }
    float Left(int64_t time) const { return 1 - float(time - start) / float(end - start); }
  };
  void OnUpdate() override;
  void OnDisable() override {
    if (Ref operation = skillOperation) operation->LetGo();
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
  Row<SkillMainCfg> cfg;
  int faction = 0;
  Ref<PlayerEntity> owner;
  Ref<NetObject> player;  // whose records it hears of
  Ref<SkillOperationBase> skillOperation;
  Span cooldown, guard;
  int64_t defenseTime = 0;
  Ref<Image> defenseImage;
  bool m_isSkillCd = false;  // an own one is shown
};

// On the node that takes the touches of a skill button.
class DualTouchSkillEventCell : public Component, public PointerReceiver {
 public:
  FIELD(Ref<DualTouchSkillCell>, cell);
  FIELD(bool, initUse);   // only for its own fighting style: a touch changes to that one first
  bool isClick = false;   // which has been asked for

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

// The normal attack: a tap strikes once, holding it goes on with the combo.
class DualTouchNormalSkillCell : public LoopViewPoolCell {
 public:
  bool initUse = false, isClick = false;  // see DualTouchSkillEventCell

  void Init() override { ReadManifest(ui); }
  void Reset() override;
  void InitCell(const std::vector<int>& skills, int style);
  void StartAttack() { TryAttack(); }  // lasting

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
  std::vector<int> skillList;
  Ref<PlayerEntity> owner;
  double enterTime = -1;
  bool activate = false;  // a finger is on it
  int m_skillFaction = 0;
};
