#pragma once
#include "platform/scene/node.h"

// To use widgets of a panel or cell in its class, declare them. Each member is found by its name in the template's
// text:
//
//   struct GiftPanelManifest {
//     WIDGET(Text, title);                              // {"title": {"path": "Top/Title", "name": "Text"},
//     WIDGETS(TriggerListener, tabs);                   //  "tabs": [{...}, {...}], ...}
//     WIDGET(LoopVerticalScrollView, list, GiftCell);   // a list names the class of its cells
//   };
//
// Some sheets give the name to a node around the widget. "inside": "1" says so, and SetActive then hides both.
//
// Each member looks up its widget when the manifest is constructed. It is none if the text doesn't list the widget, or
// if the listed node isn't there. The packer reads the declared widgets from ClassInfo::Declared().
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

// While it exists, new manifests bind to the widgets below `root`. Parsed texts are cached until Forget. Throws
// std::runtime_error if `text` isn't a JSON object.
class ManifestScope {
 public:
  ManifestScope(const std::string& text, const Node& root);
  ~ManifestScope();
  static void Forget();  // empties the cache; PanelManager calls it between scenes
};

template <class Manifest>
void ReadManifest(Manifest& manifest, const std::string& text, const Node& root) {
  ManifestScope scope(text, root);
  manifest = Manifest();
}
