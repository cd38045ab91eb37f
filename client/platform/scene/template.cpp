/*
 * Copies node trees and builds the pattern of a Template from stored data. Both work in two
 * passes: first all nodes and components are made, then the fields are filled, so a field may
 * refer to a node that comes later in the tree. Template::Copy hands its finished pattern to
 * Scene::Copy, which attaches the copy to the scene and only then lets its components start.
 */
#include "platform/scene/template.h"

#include "platform/scene/layers.h"
#include "platform/scene/world.h"

// Copies nodes before components, because fields may refer to any node.
class NodeCopy {
 public:
  static Ref<Node> Of(const Ref<Node>& original) {
    NodeCopy copy;
    Ref<Node> root = copy.Nodes(*original);
    for (const Pair& each : copy.components_) copy.Fields(each);
    return root;
  }

 private:
  // Makes the tree without fields and records each original with its copy in `copied_`. Members
  // are set directly instead of through setters, so nothing is notified while the tree is half
  // built.
  Ref<Node> Nodes(const Node& from) {
    Ref<Node> to = New<Node>(from.name);
    copied_[&from] = to;
    to->tag = from.tag;
    to->layer = from.layer;
    to->active_ = from.active_;
    // With a rectangle this value may be out of date. That does no harm, because a new node has
    // `moved_` set and computes its position when asked.
    to->localPosition_ = from.localPosition_;
    to->localRotation_ = from.localRotation_;
    to->localScale_ = from.localScale_;
    for (auto& component : from.components_)
      if (component) Component_(*component, *to);
    for (auto& child : from.children_) {
      Ref<Node> made = Nodes(*child);
      made->parent_ = to.get();
      to->children_.push_back(std::move(made));
    }
    return to;
  }

  void Component_(Component& from, Node& node) {
    // typeid gives the class of the actual object, not Component. If that class is not registered,
    // only this component is left out and the rest is still copied.
    const ClassInfo* info = FindClass(typeid(from));
    if (!info)
      return LogError(std::string("a component that is not registered cannot be copied: ") + typeid(from).name());
    Ref<Component> to(static_cast<Component*>(info->Make().get()));  // an object of the same class
    to->node = &node;
    to->enabled_ = from.enabled_;
    // `rect_` is a plain pointer beside the component list, so it must be set to the new rectangle
    // separately.
    if (from.node->rect_ == &from) node.rect_ = static_cast<Rect*>(to.get());
    node.components_.push_back(to);
    copied_[&from] = to;
    components_.push_back({&from, to.get(), info});
  }

  struct Pair {
    Component *from, *to;
    const ClassInfo* info;
  };
  void Fields(const Pair& each) {
    for (const Field& field : each.info->Declared().fields)
      field.type->copy(field.In(*each.from), field.In(*each.to), copied_);
  }

  Copied copied_;
  std::vector<Pair> components_;
};

Ref<Node> Scene::Copy(Ref<Node> original, Ref<Node> parent) {
  if (!original) return nullptr;
  // The copy is complete before it is attached, so `parent` may even lie inside `original` without
  // endless copying.
  Ref<Node> copy = NodeCopy::Of(original);
  copy->parent_ = parent ? parent.get() : world.root.get();
  copy->parent_->children_.push_back(copy);
  copy->parent_->MarkTree();
  // This comes last, because components may look at their parents and fields as soon as they
  // start.
  copy->Follow();
  return copy;
}

// ---- building a pattern from data

Ref<Node> Template::Above(const Ref<Node>& node) { return node->parent_; }

namespace {
struct Pending {  // a component whose fields have not been read yet
  Ref<Node> node;
  Ref<Component> component;
  // Points into the NodeData given to the constructor, so it is valid only while that data exists.
  const ComponentData* data;
};

// Any count other than three gives `otherwise`, so a list of two numbers is ignored as a whole.
Vec3 ToVec3(const std::vector<float>& numbers, Vec3 otherwise) {
  return numbers.size() == 3 ? Vec3(numbers[0], numbers[1], numbers[2]) : otherwise;
}

Ref<Node> BuildNode(const NodeData& data, Ref<Node> parent, int layer, std::vector<Pending>& pending) {
  Ref<Node> node = New<Node>(data.Name);
  node->tag = data.Tag;
  // Without a layer of its own, the node takes its parent's, and the top node takes 0. A negative
  // LayerNumber also becomes 0.
  node->layer = data.Layer.empty() ? layer : std::max(0, LayerNumber(data.Layer));
  if (parent) Template::Join(node, parent);
  node->SetActive(data.Active);
  for (const ComponentData& each : data.Components) {
    Ref<Component> component = node->AddByName(each.Class);
    if (!component) continue;
    component->SetEnabled(each.Enabled);
    pending.push_back({node, component, &each});
  }
  node->SetLocalRotation(FromEuler(ToVec3(data.Turn, Vec3(0))));
  node->SetLocalScale(ToVec3(data.Scale, Vec3(1)));
  // This follows the components, because once a Rect exists the position goes into its
  // anchoredPosition. Fields read later can still replace it. Without a position, the value of the
  // Rect stays.
  if (!data.Position.empty()) node->SetLocalPosition(ToVec3(data.Position, Vec3(0)));
  for (const NodeData& child : data.Children) BuildNode(child, node, node->layer, pending);
  return node;
}

void ReadFields(const Pending& pending) {
  auto& texts = pending.data->Fields;
  if (texts.empty()) return;
  const Members& members = FindClass(typeid(*pending.component))->Declared();
  // Names and values alternate, so five texts make two pairs and the last one is ignored.
  for (size_t i = 0; i + 1 < texts.size(); i += 2) {
    const Field* field = members.FindField(texts[i]);
    if (field) field->type->parse(texts[i + 1], field->In(*pending.component));
    else LogError(pending.data->Class + " on " + pending.node->name + " has no field " + texts[i]);
  }
}
}  // namespace

// Only links the two nodes. Unlike Scene::Add it does not call MarkTree.
void Template::Join(const Ref<Node>& node, const Ref<Node>& parent) {
  node->parent_ = parent.get();
  parent->children_.push_back(node);
}

// The nodes of a pattern may refer to each other, so they must be destroyed explicitly. A loading thread may release
// the last reference, but nodes may only be destroyed in a frame. So the pattern waits for the end of the frame.
Template::~Template() {
  std::scoped_lock hold(world.droppedLock);
  world.dropped.push_back(std::move(pattern_));
}

Ref<Node> Template::Copy(Ref<Node> parent) const { return Scene::Copy(pattern_, std::move(parent)); }

// Finds a node by child numbers: "#2/0" is the first child of the third child. Names can't hide it.
static Ref<Node> NodeAt(Ref<Node> top, std::string_view numbers) {
  // Once a child is missing, `top` stays none for the remaining numbers.
  for (std::string_view number : Split(numbers, '/')) top = top ? top->Child(ParseInt(number)) : nullptr;
  return top;
}

Template::Template(const NodeData& data) {
  std::vector<Pending> pending;
  Ref<Node> root = pattern_ = BuildNode(data, nullptr, 0, pending);
  Ref<Node> own;
  // Parsers call this through the scope while ReadFields runs. It captures `own` by reference, so
  // "@" means whichever node is being read at that moment.
  ReferenceScope scope([&](std::string_view text, ReferenceScope::Fits fits) -> Ref<Object> {
    // The bar is looked for first, so "ui|button" is asset "button" in bundle "ui" and never a
    // path.
    if (size_t bar = text.find('|'); bar != text.npos)
      return assetFinder ? assetFinder(text.substr(0, bar), text.substr(bar + 1), fits) : nullptr;
    Ref<Node> node = text == ownNode ? own
        : text == "."                ? root
        : text[0] == '#'             ? NodeAt(root, text.substr(1))
                                     : root->Find(text);
    if (!node) {
      LogError("nothing in " + root->name + " is called " + std::string(text));
      return nullptr;
    }
    // The node itself is tried before its components, so a field that needs a component can simply
    // name the node that has it.
    if (fits(*node)) return node;
    for (auto& component : node->Components())
      if (fits(*component)) return component;
    return nullptr;
  });
  for (const Pending& each : pending) {
    own = each.node;
    ReadFields(each);
  }
}
