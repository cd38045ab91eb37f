#pragma once  // To keep names over heads from running through a text or button on the open world: + KeepsClear in the sheet
#include <functional>

#include "platform/scene/rect.h"

// On what is read over the open world without a ground of its own, such as the buttons of the main screen: names that
// float over heads give way to its rectangle. Of a text only as much counts as its words take.
class KeepsClear : public Component {
 public:
  static bool Meets(const Box2& area);  // in the world of the interface
  static const std::vector<Box2>& Taken();  // there, too
  static std::vector<Box2> TakenBeside(const Node* own);  // by others than it and what is in it
  static bool IsTaken(const Box2& area, const std::function<bool(const Node&)>& counts);
  static Box2 AreaOf(const Node& node);     // in that world: what a text or a ground takes
  bool HoldsSomething() const;  // else its place is free

 protected:
  void OnEnable() override { all_.push_back(this); }
  void OnDisable() override { std::erase(all_, this); }

 private:
  static inline std::vector<KeepsClear*> all_;  // that are shown
};

bool IsClear(const Node& node);  // a group that it stands in makes it so
Box2 WorldAreaOf(const Node& node, const Box2& area);  // a part of the node's own space
bool Overlap(const Box2& one, const Box2& other);
