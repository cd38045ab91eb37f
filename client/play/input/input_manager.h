#pragma once
#include "core/game_event_manager.h"
#include "platform/input/virtual_input.h"

class BaseEntity;

// What the player does to the world. Joysticks, touch surfaces and keys write their state into named axes
// and buttons; the camera, the main player and his skills read it from there. A tap on the world goes to
// whatever stands there: the player walks to the ground, means an enemy, or goes up to somebody and talks.
class InputManager : public ManagerTemplate<InputManager> {
 public:
  static constexpr std::string_view touchXAxisName = "Touch X", touchYAxisName = "Touch Y", zoomAxisName = "Zoom",
                                    horizontalAxisName = "Horizontal", verticalAxisName = "Vertical",
                                    skillHorizontalAxisName = "Skill Horizontal",
                                    skillVerticalAxisName = "Skill Vertical", jumpButtonName = "Jump",
                                    clickButtonName = "click", touchScreenName = "Touch Screen";

  // ---- names that nobody knows read as 0 or false, with a line in the log
  static void UpdateAxis(std::string_view name, float value);
  static float GetAxis(std::string_view name);
  static void Pressed(std::string_view name);
  static void Released(std::string_view name);
  static bool GetButton(std::string_view name);      // held
  static bool GetButtonDown(std::string_view name);  // pressed in the frame before
  static bool GetButtonUp(std::string_view name);  // lasting
  static Ref<VirtualAxis> GetVirtualAxis(std::string_view name) { return VirtualInput::FindAxis(name); }  // lasting
  // lasting
  static Ref<VirtualButton> GetVirtualButton(std::string_view name) { return VirtualInput::FindButton(name); }

  // ---- taps on the world
  static inline Vec2 lastScreenTouchPosition{0};  // pixels from the lower left corner
  static inline bool IsMoveByClickScreen = false;  // he walks because the ground was tapped, not because he is led
  static inline bool CantClickNpc = false;         // taps mean nothing, but on people of this config id:
  static inline int igConfigID = 0;

  static void Continue(Ref<BaseEntity> picked, Ref<BaseEntity> self);  // none: the ground
  static void MainPlayerMoveByRay();

 private:
  void InitManager() override;
  void OnUpdate() override;
  void OnExitScene(GameEventTypes, QuickVarList&);
};
