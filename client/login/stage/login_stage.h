#pragma once
#include "login/stage/login_figure.h"
#include "platform/scene/manager.h"

// The wanderers who stand ready where one is chosen or made: one for each role of the game, hidden
// until a screen shows it. They go with the scene.
class LoginStage : public ManagerTemplate<LoginStage> {
 public:
  static void PreLoadLoginEntitys();
  static void ClearPreLoadLoginEntity();
  static Ref<LoginFigure> GetPreLoadEntity(int roleKey);  // none when there is none
  static Ref<LoginFigure> GetPreLoadEntityByController(std::string_view controller);

 private:
  std::vector<Ref<LoginFigure>> m_loginEntitys;
};
