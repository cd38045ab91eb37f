#pragma once
#include "platform/scene/component.h"

// The point from which sounds are heard. Of several, the last one shown counts. If none is shown, the point stays where
// it was.
class AudioListener : public Component {
 public:
  static Ref<AudioListener> Current();

 private:
  void OnEnable() override;
  void OnDisable() override;
};
