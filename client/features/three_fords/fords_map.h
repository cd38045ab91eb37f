#pragma once
#include "play/maps/map_points.h"
#include "platform/widgets/pointer.h"
#include "records/team_battle.h"
#include "ui/panels/ui_base.h"

// The live map of the battle: everybody of the player's own side, what the others have built, and those of them whom
// somebody of his side sees. It looks at a few signs each frame, so it costs the same however many there are. A tap
// leads the player there.
class FordsMap : public Component, public PointerReceiver {
 public:
  PointerKinds Receives() const override { return {PointerKind::Click}; }
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  // the rows of "moba_map_cfg"
  enum Kind { Marchers = 1, TheirMarchers, RedTower, BlueTower, RedHeart, BlueHeart, Beast, Enemy, Friend, Self };
  struct Sign {
    Ref<Node> node;
    int round = 0;
  };

  void LookAround();
  void Show(const BattleObjects& object);
  bool IsSeen(const BattleObjects& object) const;
  int KindOf(const BattleObjects& object) const;
  Ref<Node> Make(const BattleObjects& object);

  Ref<NetObject> scene_;
  MapPoints points_;
  Ref<Node> field_, signs_, pattern_;
  std::string ownName_;
  int ownCamp_ = 0, next_ = 0, round_ = 0;
  std::vector<Vec2> eyes_;  // of the player's side, x and z
  std::map<int64_t, Sign> shown_;  // by the object
};
