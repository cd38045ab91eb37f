#pragma once
#include "platform/widgets/pointer.h"

class FreeCamThirdPersonController;
class PlayerEntity;

// The area of the screen where a drag turns the camera. During automatic walks, the camera turns behind the player on
// its own if it wasn't dragged for two seconds.
class ThirdRotateRole : public Component, public PointerReceiver {
 public:
  static inline bool reset = false;  // set to turn the camera behind the player once
  void ResetCam();                   // the same, at once

  PointerKinds Receives() const override { return {PointerKind::Drag, PointerKind::EndDrag}; }
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 private:
  void OnFirstFrame() override { ResetCam(); }
  void OnUpdate() override;
  void OnDisable() override;
  Routine EndDrag();
  static bool IsLed(PlayerEntity& player);

  bool isDrag_ = false, lastNeedReset_ = false;
  float distance_ = 0;  // the distance when the automatic turn began
};
