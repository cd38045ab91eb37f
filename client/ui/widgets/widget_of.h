#pragma once
#include "platform/scene/node.h"

// Returns the widget on a node, or the first one below, because some parts put theirs on a background. T::On may define
// what to do if it is missing.
template <class T>
Ref<T> WidgetOn(const Ref<Node>& node) {
  if constexpr (requires { T::On(node); }) return T::On(node);
  else return node->GetBelow<T>();
}

// A parameter for a widget: the widget itself, a node with it, or a node and the path to another node with it. None if
// any of these is missing.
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

// For nodes: a widget gives its own node.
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
