#pragma once  // To show a map of a battlefield with marks; a tap moves the player there: BattleMap
#include "play/maps/walk_map.h"
#include "ui/panel.h"

// A panel whose sheet contains the part battle_map: the map of the scene, with the player and the player's path.
// Derived classes add the marks of their battle, using nodes of their sheet:
//
//   // called at the start; the panel also calls it after changes
//   void ShowMarks() override { for (auto& flag : ...) Mark("flag_red", flag.place); }
class BattleMap : public UIBase, public PointerReceiver {
 public:
  PointerKinds Receives() const override { return {PointerKind::Click}; }
  void OnPointer(PointerKind, PointerEvent& tap) override { map_.OnTap(tap); }

 protected:
  void Init() override;
  void OnStart() override;
  void OnUpdate() override { map_.Update(); }
  virtual void ShowMarks() = 0;
  Ref<Node> Mark(std::string_view pattern, Vec3 place);  // shows a copy of this node; none if the sheet doesn't have it
  Ref<Node> Place(std::string_view mark, Vec3 place);  // moves the node itself, for marks that exist only once
  void ClearMarks();

 private:
  Ref<Node> ShowAt(const Ref<Node>& mark, Vec3 place) const;
  WalkMap map_;
  Ref<Node> picture_, sheetMarks_;
  Refs<Node> marks_;
};
