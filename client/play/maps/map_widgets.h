#pragma once
#include "platform/widgets/pointer.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/motion/simple_tween.h"
#include "ui/widgets/shortcuts.h"

ENUM(MapMoves, Both, OnlyHorizontal, OnlyVertical);

// A map that is dragged about within an area.
class MoveMap : public Component, public PointerReceiver {
 public:
  FIELD(Ref<Rect>, move);
  FIELD(Ref<Rect>, range);  // as much larger as it may go to either side
  FIELD(MapMoves, m_moveType);
  Callback<void(Ref<Node> dragged, Ref<Node> under)> OnMoveMapHander;  // a drag begins

  PointerKinds Receives() const override { return {PointerKind::BeginDrag, PointerKind::Drag}; }
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 private:
  std::optional<Vec3> PlaceOf(const PointerEvent& event) const;
  Vec3 start_{0}, position_{0};  // in the world, when the drag began
  Vec2 anchored_{0};
};

ENUM(CloudWay, UP = 1, Dowm, Left, Right);

// A cloud over a place that is closed yet: it drifts away when the place opens.
class MoveYun : public Component {
 public:
  FIELD(CloudWay, m_moveType, CloudWay::UP);
  FIELD(Ref<Rect>, m_myPos);  // where it begins
  void TweenPlay();

 private:
  void OnDisable() override {
    if (auto tween = node->Get<SimpleTween>()) tween->finished.RemoveLatest({this, &MoveYun::OnTweenComplete});
  }
  void OnTweenComplete() { node->SetActive(false); }
};

// A place to hunt at, in the list beside the map.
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
