/*
 * Describes widgets from the live tree. DescribeWidgets walks the active nodes and calls
 * DescribeWidget for each, which picks the most telling component, measures the visible area and
 * then looks for an obstacle. The area must be set before Obstacle runs, because the tap is tried
 * at its middle.
 */
#include "platform/widgets/describe.h"

#include "platform/widgets/canvas.h"
#include "platform/widgets/canvas_group.h"
#include "platform/widgets/selectable.h"

std::string PathTo(const Node& node, const Node* root) {
  std::string path;
  // Builds the path from the end and leaves out `root` and nodes without a name. If `node` is
  // `root`, the path is empty.
  for (const Node* at = &node; at && at != root; at = at->Parent().get())
    if (!at->name.empty()) path = path.empty() ? at->name : at->name + '/' + path;
  return path;
}

static Box2 SeenArea(const Node& node) {
  if (!node.GetRect()) return {};
  Box2 area = ScreenArea(*node.GetRect());
  Ref<Canvas> canvas = Canvas::Of(node);
  if (Ref<Camera> camera = canvas ? canvas->GetCamera() : nullptr)
    area = Common(area, {0, 0, camera->PixelSize().x, camera->PixelSize().y});
  // Starts at the parent, because a mask on the node itself has the same rectangle.
  for (Ref<Node> above = node.Parent(); above; above = above->Parent())
    if (Ref<RectMask> mask = above->Get<RectMask>(); mask && mask->IsRunning())
      area = Common(area, ScreenArea(*above->GetRect()));
  return area;
}

static std::string CaptionBelow(const Ref<Node>& node) {
  for (auto& graphic : node->GetAllBelow<Graphic>(false))
    if (std::string caption = graphic->Caption(); !caption.empty()) return caption;
  return "";
}

static std::string Obstacle(const WidgetNote& note) {
  const Ref<Node>& node = note.node;
  if (!node->IsActive()) return "hidden";
  if (note.area.width <= 0 || note.area.height <= 0) return "outside the picture";
  Ref<Node> hit = Pointers::At(note.Middle());
  Ref<Node> wanted = Pointers::Receiver(node, PointerKind::Click);
  if (!hit) return "nothing there meets pointers";
  // A hit elsewhere also counts if its click goes to the same receiver, such as a tap on the text
  // of a button.
  bool reached = hit->IsBelow(node.get()) || (wanted && Pointers::Receiver(hit, PointerKind::Click) == wanted);
  if (!reached) return "covered by " + PathTo(*hit);
  Ref<Selectable> selectable = (wanted ? wanted : node)->Get<Selectable>();
  return selectable && !selectable->interactable ? "switched off" : "";
}

WidgetNote DescribeWidget(const Ref<Node>& node) {
  WidgetNote note;
  note.node = node;
  note.path = node->name;
  Ref<Component> telling;  // prefers components that can be pressed, because they tell more than pictures
  for (auto& component : node->Components()) {
    bool receives = dynamic_cast<PointerReceiver*>(component.get()),
         had = dynamic_cast<PointerReceiver*>(telling.get());
    // A receiver replaces a picture found earlier, but not another receiver. A picture followed by
    // a button gives the button, in either order.
    if (receives ? !had : !telling && component.As<Graphic>()) telling = component;
  }
  if (telling) {
    const Component& known = *telling;
    if (const ClassInfo* info = FindClass(typeid(known))) note.kind = info->name;
    if (Ref<Selectable> selectable = telling.As<Selectable>()) note.value = selectable->Value();
    Ref<Graphic> graphic = telling.As<Graphic>();
    note.text = graphic ? graphic->Caption() : CaptionBelow(node);
  }
  note.area = SeenArea(*node);
  note.obstacle = Obstacle(note);
  return note;
}

std::vector<WidgetNote> DescribeWidgets(const Ref<Node>& root) {
  std::vector<WidgetNote> notes;
  auto visit = [&](auto& self, const Ref<Node>& node) -> void {
    // Ends the walk for everything below this node, too.
    if (!node->IsActiveSelf()) return;
    WidgetNote note = DescribeWidget(node);
    note.path = PathTo(*node, root.get());
    // Nodes without a telling component get no note, but their children are still visited.
    if (!note.kind.empty()) notes.push_back(std::move(note));
    for (auto& child : node->Children()) self(self, child);
  };
  visit(visit, root);
  return notes;
}
