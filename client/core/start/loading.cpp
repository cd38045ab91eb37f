/*
 * Turns the loading progress into values for two bars and picks the picture and the tip.
 */
#include "core/start/loading.h"

#include "core/start/state_controller_manager.h"
#include "core/texts/language.h"
#include "platform/device/random.h"

LoadingProgress ShareOut(float progress) {
  // At 0.75 the first bar is full, the second stands at 0.5 and the text is "75%".
  const bool inSecond = progress > 0.5f;
  return {inSecond ? 1 : 2 * progress, inSecond ? 2 * progress - 1 : 0, inSecond,
      std::to_string(int(progress * 100)) + "%"};
}

std::string LoadingBackground() {
  return "Loading_" + std::to_string(StateControllerManager::IsIn(StateEnum::WORLD) ? Random::Game().Int(1, 7) : 3);
}
std::string LoadingTip() {
  return GameItemUtil::GetLanguage("LoadingTips_" + std::to_string(Random::Game().Int(1, 21)));
}
