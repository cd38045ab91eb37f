#pragma once
#include <map>
#include <string>

#include "platform/scene/rect.h"

// The backgrounds of a panel (pages, cards, rows) and their content, to find widgets outside their background.
class Grounds {
 public:
  Grounds(const Ref<Node>& panel, float unit);  // `unit` is in pixels

  // Returns the background that something in `area` should be on, but isn't. None if all is well.
  Ref<Node> LeftBy(const Ref<Node>& node, const Box2& area) const;
  // Returns the background that a text in `area` fills up to its edge.
  Ref<Node> FilledBy(const Ref<Node>& node, const Box2& area) const;

  static std::string SpriteOf(const Node& node);  // returns "" if it shows none
  static bool LiesOnPages(const Node& node);      // true for a sheet or board that is shown on top for a moment

 private:
  struct Ground {
    Ref<Node> node, owner;
  };
  Ground Under(const Ref<Node>& node) const;
  void Find(const Ref<Node>& node);
  Ref<Node> OwnerOf(const Ref<Node>& ground) const;
  static bool StandsBeside(const Ref<Node>& node, const Ref<Node>& owner, const Box2& ground);

  const Ref<Node> panel_;
  const float unit_;
  std::map<const Node*, Ref<Node>> grounds_;  // by the node of their content
};
