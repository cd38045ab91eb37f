#pragma once
#include "platform/scene/scene.h"
#include "platform/widgets/image.h"
#include "platform/widgets/pointer.h"

using EndDragDelegate = Callback<void(Ref<Node> dragged, Ref<Node> under)>;

// An icon that the player can drag. A copy of `m_dragedIcon` with the icon's picture follows the finger.
class Dragme : public Component, public PointerReceiver {
 public:
  FIELD(Ref<Node>, m_dragedIcon);
  FIELD(Ref<Rect>, range);  // the copy stays inside
  FIELD(bool, allowDrag, true);
  EndDragDelegate OnEndDragHandler;

  PointerKinds Receives() const override { return {PointerKind::BeginDrag, PointerKind::Drag, PointerKind::EndDrag}; }
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 protected:
  void OnDisable() override { Scene::Destroy(std::exchange(copy_, nullptr)); }

 private:
  void Follow(const PointerEvent& event);
  Ref<Node> copy_;
};

// A place where such icons can be dropped. Its handler is called before the icon's.
class Dropme : public Component, public PointerReceiver {
 public:
  EndDragDelegate OnDropHandler;
  PointerKinds Receives() const override { return {PointerKind::Drop}; }
  void OnPointer(PointerKind, PointerEvent& event) override { OnDropHandler(event.dragged, event.under); }
};

// Lets the player move a window within the screen.
class GUIDrag : public Component, public PointerReceiver {
 public:
  FIELD(Ref<Rect>, Target);
  PointerKinds Receives() const override { return {PointerKind::Drag}; }
  void OnPointer(PointerKind, PointerEvent& event) override;

 protected:
  void OnFirstFrame() override;
};

// An invisible button with the shape of a polygon, such as a region of a map.
class PolygonClick : public Graphic {
 public:
  FIELD(std::vector<Vec2>, points);  // in the node's space
  void Build(GraphicMesh&) override {}
  bool Meets(Vec2 localPoint) override;
};
