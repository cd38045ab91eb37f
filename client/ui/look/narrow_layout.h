#pragma once  // To fit a screen to the room it has: NarrowLayout, IsNarrow
#include "base/callback.h"
#include "platform/scene/rect.h"

// Whether a screen has little room: all that are narrower than 16:9. The interface is always 1080 units high, so its
// width tells the shape: 1440 for 4:3, 1728 for 16:10, 1800 for 5:3, from 1912 for what is called 16:9.
inline bool IsNarrow(const Rect& screen) { return screen.Width() < 1890; }

// What a screen changes where it has little room, and with it its cells: values that components and nodes have while
// the screen is narrow. The packer writes it from the "narrow." values of a sheet.
class NarrowLayout : public Component {
 public:
  FIELD(Refs<Node>, nodes);
  // For each node: what, its value otherwise, and its value then. What is a field, "Rect.sizeDelta", whether a
  // component is on, "Image.", or whether the node is shown, ".".
  FIELD(std::vector<std::string>, changes);

  // One more like a node of the sheet, which changes as that one does: beside it, or in another node. There it is as
  // large as the pattern, where that has a size of its own, also in a row or column.
  static Ref<Node> CopyBeside(Ref<Node> like);
  static Ref<Node> CopyInto(Ref<Node> parent, Ref<Node> like);

 protected:
  void OnCreate() override { Adapt(); }
  void OnEnable() override { Adapt(); }  // the screen may have changed meanwhile
  void OnSizeChanged() override { Adapt(); }

 private:
  void Adapt();
  void Follow(const Ref<Node>& like, const Ref<Node>& copy);
  void Change(const Ref<Node>& changed, std::string_view what, const std::string& value);
  bool narrow_ = false;
};

// Keeps a rectangle that fills the width of the one above to a greatest width.
class WidthLimit : public Component {
 public:
  FIELD(float, most, 10000.0f);
  FIELD(float, room);  // beside it, both sides together

 protected:
  void OnEnable() override { Fit(); }
  void OnSizeChanged() override { Fit(); }

 private:
  void Fit();
};
