#pragma once  // To show a battlefield on a map, with marks of one's own; a tap leads the player there: BattleMap
#include "entity/players/player_entity.h"
#include "play/maps/map_points.h"
#include "ui/panel.h"

// A panel whose sheet has the part battle_map: the picture of the scene, the player on it and his way. Who derives from
// it adds what his battle is about, with the marks of his sheet:
//
//   // called at the start, and by the panel whenever something has changed
//   void ShowMarks() override { for (auto& flag : ...) Mark("flag_red", flag.place); }
class BattleMap : public UIBase, public PointerReceiver {
 public:
  PointerKinds Receives() const override { return {PointerKind::Click}; }
  void OnPointer(PointerKind, PointerEvent& event) override;

 protected:
  void Init() override;
  void OnStart() override;
  void OnUpdate() override;
  virtual void ShowMarks() = 0;
  Ref<Node> Mark(std::string_view pattern, Vec3 place);  // a copy of that node of the sheet; none without it
  Ref<Node> Place(std::string_view mark, Vec3 place);  // that node itself, where there is only one
  void ClearMarks();

 private:
  Ref<Node> ShowAt(const Ref<Node>& mark, Vec3 place) const;
  void MovePlayer();
  void ShowPath();
  void HidePath();
  MapPoints points_;
  Ref<PlayerEntity> self_;
  Ref<Node> moved_, map_, patterns_, player_, pathParent_, pathPoint_;
  Refs<Node> marks_;
  Vec3 at_{0};
  bool showsPath_ = false;
};
