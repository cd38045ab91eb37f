#pragma once
#include "platform/scene/node.h"

// Whose effect it is, as far as effects ask. Entities are such; the component stands on their node.
class EffectSender : public Component {
 public:
  virtual bool IsMainPlayer() const { return false; }   // some of its effects play whatever the limits are
  virtual bool IsFacadeClone() const { return false; }  // a copy that a panel shows: its effects too are for that panel
  // a place on the figure by its name, even one that only the entity knows
  virtual Ref<Node> FindBindPoint(std::string_view) { return nullptr; }
};
