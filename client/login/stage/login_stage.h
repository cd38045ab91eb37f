#pragma once
#include "entity/players/player_entity.h"

// The characters for choosing or creating one: one for each role of the game. They are hidden until a screen shows
// them, and removed with the scene.
class LoginStage : public ManagerTemplate<LoginStage> {
 public:
  static constexpr Vec3 Front{0, -2.17f, 15.36f};  // the place of the chosen one
  static constexpr Vec3 ToCamera{0, 0, -1};        // the direction that all of them face

  static void PreLoadLoginEntitys();
  static bool PreLoadisDone();  // also hides those that are ready
  static void ClearPreLoadLoginEntity();
  static Ref<PlayerEntity> GetPreLoadEntity(int roleKey);  // returns none if there is none
  static Ref<PlayerEntity> GetPreLoadEntityByController(std::string_view controller);

  static void Show(const Ref<PlayerEntity>& entity);
  static void Hide(const Ref<PlayerEntity>& entity);  // `entity` may be none
  static void HideAll() {
    for (auto& entity : Instance()->loginEntitys_) Hide(entity);
  }

 private:
  static Ref<PlayerEntity> Find(const auto& fits);
  std::vector<Ref<PlayerEntity>> loginEntitys_;
};
