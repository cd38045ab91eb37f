#pragma once
#include "platform/scene/node.h"

// The widgets that a panel or cell uses, bound by name from the text of its template:
//
//   struct GiftPanelManifest {
//     WIDGET(Text, title);                              // {"title": {"path": "Top/Title", "name": "Text"},
//     WIDGETS(TriggerListener, tabs);                   //  "tabs": [{...}, {...}], ...}
//     WIDGET(LoopVerticalScrollView, list, GiftCell);   // a list names the class of its cells
//   };
//
// "inside": "1" says that the sheet calls the node around the widget's own so; SetActive then hides both.
//
// A manifest fills itself while it is made, so no list of its fields is needed anywhere. What the
// text lacks, or names wrongly, is none. The packer finds the widgets of a class in
// ClassInfo::Declared().
Ref<Component> BoundWidget(const Widget& widget);
std::vector<Ref<Component>> BoundWidgets(const Widget& widget);

struct WidgetByName {
  Widget widget;
  template <class T>
  operator Ref<T>() const {
    return BoundWidget(widget).As<T>();
  }
  template <class T>
  operator Refs<T>() const {
    Refs<T> widgets;
    for (auto& bound : BoundWidgets(widget)) widgets.push_back(bound.As<T>());
    return widgets;
  }
};
#define WIDGET(Kind, name, ...)    \
  Ref<Kind> name = WidgetByName {  \
    { #name, #Kind, #__VA_ARGS__ } \
  }
#define WIDGETS(Kind, name)        \
  Refs<Kind> name = WidgetByName { \
    { #name, #Kind, "", true }     \
  }

// While one lives, manifests that are made bind to the widgets below `root`. What a text says is kept until
// Forget. Throws std::runtime_error when it is no JSON object.
class ManifestScope {
 public:
  ManifestScope(const std::string& text, const Node& root);
  ~ManifestScope();
  static void Forget();  // by the panel manager, when a scene is left
};

template <class Manifest>
void ReadManifest(Manifest& manifest, const std::string& text, const Node& root) {
  ManifestScope scope(text, root);
  manifest = Manifest();
}
