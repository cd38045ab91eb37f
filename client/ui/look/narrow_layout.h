#pragma once
#include "platform/scene/rect.h"

// What a screen changes where it has little room, and with it its cells: values that components and nodes have while
// the screen is narrower than `below`. The packer writes it from the "narrow." values of a sheet.
class NarrowLayout : public Component {
 public:
  FIELD(float, below, 1700.0f);
  FIELD(std::vector<Ref<Node>>, nodes);
  // For each node: what, its value otherwise, and its value then. What is a field, "Rect.sizeDelta", whether a
  // component is on, "Image.", or whether the node is shown, ".".
  FIELD(std::vector<std::string>, changes);

 protected:
  void OnCreate() override { Adapt(); }
  void OnEnable() override { Adapt(); }  // the screen may have changed meanwhile
  void OnSizeChanged() override { Adapt(); }

 private:
  void Adapt();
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
