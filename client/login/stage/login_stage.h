#pragma once
#include "entity/players/player_entity.h"

// The wanderers who stand ready where one is chosen or made: one for each role of the game, hidden
// until a screen shows it. They go with the scene.
class LoginStage : public ManagerTemplate<LoginStage> {
 public:
  static constexpr Vec3 Front{0, -2.17f, 15.36f};  // where the chosen one stands
  static constexpr Vec3 ToCamera{0, 0, -1};        // where all of them look

  static void PreLoadLoginEntitys();
  static bool PreLoadisDone();  // hides those who are ready
  static void ClearPreLoadLoginEntity();
  static Ref<PlayerEntity> GetPreLoadEntity(int roleKey);  // none when there is none
  static Ref<PlayerEntity> GetPreLoadEntityByController(std::string_view controller);

  static void Show(const Ref<PlayerEntity>& entity);
  static void Hide(const Ref<PlayerEntity>& entity);  // none is fine
  static void HideAll() {
    for (auto& entity : Instance()->m_loginEntitys) Hide(entity);
  }

 private:
  static Ref<PlayerEntity> Find(const auto& fits);
  std::vector<Ref<PlayerEntity>> m_loginEntitys;
};
