#pragma once  // To adapt a screen to narrow displays: NarrowLayout, IsNarrow
#include "base/callback.h"
#include "platform/scene/rect.h"

// Returns true for screens narrower than 16:9. The UI is 1080 units high, so the width tells the shape: 1440 for 4:3,
// 1728 for 16:10, 1800 for 5:3, and at least 1912 for what is sold as 16:9. Narrower than 4:3, it is higher instead.
inline bool IsNarrow(const Rect& screen) { return screen.Width() < 1890; }

// Changes fields of components and nodes while the screen is narrow, also in list cells. The packer creates it from the
// "narrow." values of a sheet.
class NarrowLayout : public Component {
 public:
  FIELD(Refs<Node>, nodes);
  // Three texts per node: what to change, the normal value, and the value for narrow screens. The first is a field,
  // "Rect.sizeDelta", a component to enable or disable, "Image.", or "." to show or hide the node.
  FIELD(std::vector<std::string>, changes);

  // Copies a node of the sheet, next to it or into another node. The copy changes with the screen, too. If the original
  // has a size of its own, the copy gets the same size, also in a row or column.
  static Ref<Node> CopyBeside(Ref<Node> like);
  static Ref<Node> CopyInto(Ref<Node> parent, Ref<Node> like);

 protected:
  void OnCreate() override { Adapt(); }
  void OnEnable() override { Adapt(); }  // the screen may have changed in between
  void OnSizeChanged() override { Adapt(); }

 private:
  void Adapt();
  void Follow(const Ref<Node>& like, const Ref<Node>& copy);
  void Change(const Ref<Node>& changed, std::string_view what, const std::string& value);
  bool narrow_ = false;
};

// Limits the width of a rectangle that fills its parent.
class WidthLimit : public Component {
 public:
  FIELD(float, most, 10000.0f);
  FIELD(float, room);  // space at the left and right together

 protected:
  void OnEnable() override { Fit(); }
  void OnSizeChanged() override { Fit(); }

 private:
  void Fit();
};
