#include "core/start/state_controller_manager.h"
#include "net/surroundings.h"
#include "platform/engine/engine.h"

// Tells the connection whether the game is at the login or in the world, and returns to the login.
class TheGamesStages : public GameStages {
  GameStage Current() override {
    for (auto [state, stage] : {std::pair(StateEnum::VERSION, GameStage::Version), {StateEnum::LOGIN, GameStage::Login},
             {StateEnum::WORLD, GameStage::World}})
      if (StateControllerManager::IsIn(state)) return stage;
    return GameStage::Elsewhere;
  }
  void ReturnToLogin() override { StateControllerManager::ChangeState(StateEnum::LOGIN); }
  void Quit() override { Engine::Quit(); }
};
REGISTER(TheGamesStages);
