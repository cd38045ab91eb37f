#pragma once
#include <map>
#include <string>

#include "platform/scene/rect.h"

// The pages, cards, rows and boards of a panel, and what stands on each of them: so one can tell what hangs out.
class Grounds {
 public:
  Grounds(const Ref<Node>& panel, float unit);  // in pixels

  // What a picture or text at that place should lie on, and doesn't; none: all is well.
  Ref<Node> LeftBy(const Ref<Node>& node, const Box2& area) const;
  // What a text at that place lies on up to its very side.
  Ref<Node> FilledBy(const Ref<Node>& node, const Box2& area) const;

  static std::string SpriteOf(const Node& node);  // "": it shows none
  static bool LiesOnPages(const Node& node);      // a leaf or a board of its own, for a moment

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
  std::map<const Node*, Ref<Node>> grounds_;  // by what stands on them
};
