#pragma once
#include "platform/scene/node.h"

// The owner of an effect, as far as effects need it. Entities derive from it; the component is on their node.
class EffectSender : public Component {
 public:
  virtual bool IsMainPlayer() const { return false; }   // some effects of the main player ignore all limits
  // True for a copy in a panel; its effects belong to the panel as well.
  virtual bool IsFacadeClone() const { return false; }
  // returns a place on the figure by name, including those that only the entity knows
  virtual Ref<Node> FindBindPoint(std::string_view) { return nullptr; }
};
