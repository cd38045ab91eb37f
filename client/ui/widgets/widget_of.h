#pragma once
#include "platform/scene/node.h"

// The widget of a node: its own or the first one in it, since parts of the look put theirs on a ground. A class that
// stands beside others says by its On what to do where it is missing.
template <class T>
Ref<T> WidgetOn(const Ref<Node>& node) {
  if constexpr (requires { T::On(node); }) return T::On(node);
  else return node->GetBelow<T>();
}

// A widget that an operation works on: the widget itself, the one of a node, or the one of a node at a
// path below another. None when any of it is missing.
//
//   SetText(ui.title, "Bag");  SetText(node, "Bag");  SetText({node, "Top/Title"}, "Bag");
template <class T>
class WidgetOf {
 public:
  WidgetOf() = default;  // none
  template <class U>
    requires std::derived_from<U, T>
  WidgetOf(const Ref<U>& widget) : widget_(widget) {}
  WidgetOf(const Ref<Node>& node) : widget_(node ? WidgetOn<T>(node) : nullptr) {}
  WidgetOf(const Ref<Node>& parent, std::string_view path) : WidgetOf(parent ? parent->Find(path) : nullptr) {}

  explicit operator bool() const { return bool(widget_); }
  T* operator->() const { return widget_.operator->(); }
  T& operator*() const { return *widget_; }
  operator const Ref<T>&() const { return widget_; }

 private:
  Ref<T> widget_;
};

// The same for nodes: of a widget its own.
template <>
class WidgetOf<Node> {
 public:
  WidgetOf() = default;
  template <class U>
    requires std::derived_from<U, Component>
  WidgetOf(const Ref<U>& widget) : node_(widget ? widget->node : nullptr) {}
  WidgetOf(const Ref<Node>& node) : node_(node) {}
  WidgetOf(const Ref<Node>& parent, std::string_view path) : node_(parent ? parent->Find(path) : nullptr) {}

  explicit operator bool() const { return bool(node_); }
  Node* operator->() const { return node_.operator->(); }
  operator const Ref<Node>&() const { return node_; }

 private:
  Ref<Node> node_;
};
