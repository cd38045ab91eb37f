#pragma once
#include "platform/widgets/pointer.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/motion/simple_tween.h"
#include "ui/widgets/shortcuts.h"

ENUM(MapMoves, Both, OnlyHorizontal, OnlyVertical);

// A map that the player drags within an area.
class MoveMap : public Component, public PointerReceiver {
 public:
  FIELD(Ref<Rect>, move);
  FIELD(Ref<Rect>, range);  // the map may move by half the difference of both sizes
  FIELD(MapMoves, m_moveType);
  Callback<void(Ref<Node> dragged, Ref<Node> under)> OnMoveMapHander;  // called when a drag begins

  PointerKinds Receives() const override { return {PointerKind::BeginDrag, PointerKind::Drag}; }
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 private:
  std::optional<Vec3> PlaceOf(const PointerEvent& event) const;
  Vec3 start_{0}, position_{0};  // world positions at the start of the drag
  Vec2 anchored_{0};
};

ENUM(CloudWay, UP = 1, Dowm, Left, Right);

// A cloud over a closed place. It moves away when the place opens.
class MoveYun : public Component {
 public:
  FIELD(CloudWay, m_moveType, CloudWay::UP);
  FIELD(Ref<Rect>, m_myPos);  // where it starts
  void TweenPlay();

 private:
  void OnDisable() override {
    if (auto tween = node->Get<SimpleTween>()) tween->finished.RemoveLatest({this, &MoveYun::OnTweenComplete});
  }
  void OnTweenComplete() { node->SetActive(false); }
};

// A hunting ground in the list beside the map.
struct MapItemCellManifest {
  WIDGET(TriggerListener, monsterTran);
  WIDGET(SImage, equipIcon);
  WIDGET(Text, nameText);
  WIDGET(Text, levelText);
};
class MapItemCell : public LoopViewPoolCell {
 public:
  MapItemCellManifest cellmanifest;
  void Init() override { ReadManifest(cellmanifest); }
  void Reset() override;
};
