#pragma once  // To have a part of the main screen make room while others need its place: + StepsAside to=TargetInfoPanel; to have what stands in the open world be gone behind books: + StepsAside underBooks=yes
#include <string>
#include <vector>

#include "platform/scene/component.h"

// It isn't seen as long as anything of those panels that keeps its place clear lies on its own.
class StepsAside : public Component {
 public:
  FIELD(std::vector<std::string>, to);
  FIELD(bool, underBooks);  // nor while a book lies over its own panel

 protected:
  void OnLateUpdate() override;

 private:
  bool IsInTheWay() const;
  bool LiesUnderBook() const;
  bool isAside_ = false;
};
