#pragma once
#include "platform/widgets/pointer.h"

class FreeCamThirdPersonController;
class PlayerEntity;

// The part of the screen on which a drag turns the player's camera, until the finger leaves. While he is led
// somewhere, and nobody has turned it for two seconds, the camera swings behind him by itself.
class ThirdRotateRole : public Component, public PointerReceiver {
 public:
  static inline bool reset = false;  // asks for one turn behind the player
  void ResetCam();                   // the same at once

  PointerKinds Receives() const override { return {PointerKind::Drag, PointerKind::EndDrag}; }
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 private:
  void OnFirstFrame() override { ResetCam(); }
  void OnUpdate() override;
  void OnDisable() override;
  Routine EndDrag();
  static bool IsLed(PlayerEntity& player);

  bool isDrag_ = false, lastNeedReset_ = false;
  float distance_ = 0;  // as it was when the camera began to turn by itself
};
