#include "hud/new_functions/function_flight.h"

#include "effects/sounds/audio_manager.h"
#include "ui/effects/ui_effect.h"
#include "ui/widgets/shortcuts.h"

REGISTER(FunctionFlight);

void FunctionFlight::Wait(const FunctionHintCfg& function, Vec3 target) {
  constexpr int shine = 8000041, sound = 30000099;
  node->SetActive(true);
  const Vec3 goal = node->ToLocal(target);
  icon->node->GetRect()->SetAnchoredPosition(Vec2(0));
  SetPhoto(Ref<Node>(icon->node), function.Photo);
  SetActive(ground, true);
  SetActive(effect, true);
  PlayUIEffect(shine, effect, SortTypeEnum::FRONT, true);
  AudioManager::PlayAudio(sound, Ref<Node>(node));
  icon->SetTweenPosition({Vec2(0), Vec2(goal)});
}

bool FunctionFlight::Fly() {
  if (icon->IsRun()) return false;
  SetActive(ground, false);
  icon->Reset();
  icon->Play();
  SetActive(effect, false);
  return true;
}
