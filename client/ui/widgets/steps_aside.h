#pragma once  // To have a part of the main screen make room while others need its place: + StepsAside to=TargetInfoPanel
#include <string>
#include <vector>

#include "platform/scene/component.h"

// It isn't seen as long as anything of those panels that keeps its place clear lies on its own.
class StepsAside : public Component {
 public:
  FIELD(std::vector<std::string>, to);

 protected:
  void OnLateUpdate() override;

 private:
  bool IsInTheWay() const;
  bool isAside_ = false;
};
