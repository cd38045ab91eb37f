#pragma once
#include "core/game_event_manager.h"
#include "platform/input/virtual_input.h"

class BaseEntity;

// Handles the player's input for the world. Joysticks, touch areas and keys set named axes and buttons. The camera,
// the main player and the skills read them. A tap selects an enemy, walks to an NPC to talk, or walks to the tapped
// place on the ground.
class InputManager : public ManagerTemplate<InputManager> {
 public:
  static constexpr std::string_view touchXAxisName = "Touch X", touchYAxisName = "Touch Y", zoomAxisName = "Zoom",
                                    horizontalAxisName = "Horizontal", verticalAxisName = "Vertical",
                                    skillHorizontalAxisName = "Skill Horizontal",
                                    skillVerticalAxisName = "Skill Vertical", jumpButtonName = "Jump",
                                    clickButtonName = "click", touchScreenName = "Touch Screen";

  // ---- axes and buttons; unknown names are logged and read as 0 or false
  static void UpdateAxis(std::string_view name, float value);
  static float GetAxis(std::string_view name);
  static void Pressed(std::string_view name);
  static void Released(std::string_view name);
  static bool GetButton(std::string_view name);      // true while it is held
  static bool GetButtonDown(std::string_view name);  // true in the frame after the press
  static bool GetButtonUp(std::string_view name);  // lasting
  static Ref<VirtualAxis> GetVirtualAxis(std::string_view name) { return VirtualInput::FindAxis(name); }  // lasting
  // lasting
  static Ref<VirtualButton> GetVirtualButton(std::string_view name) { return VirtualInput::FindButton(name); }

  // ---- taps on the world
  static inline Vec2 lastScreenTouchPosition{0};  // in pixels from the lower left corner
  // True if the player walks to a tapped place, false for automatic walks.
  static inline bool IsMoveByClickScreen = false;
  static inline bool CantClickNpc = false;  // ignores taps, except on the NPC with this config ID:
  static inline int igConfigID = 0;

  static void Continue(Ref<BaseEntity> picked, Ref<BaseEntity> self);  // `picked` is none for the ground
  static void MainPlayerMoveByRay();

 private:
  void InitManager() override;
  void OnUpdate() override;
  void OnExitScene(GameEventTypes, QuickVarList&);
};
