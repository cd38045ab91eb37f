/*
 * Holds an icon ready in the middle, then plays the tween that carries it to its target. SetUp
 * comes first, then Wait for each function, which aims the tween, then Fly, which starts it.
 */
#include "hud/new_functions/function_flight.h"

#include "effects/sounds/audio_manager.h"
#include "ui/effects/ui_effect.h"
#include "ui/widgets/shortcuts.h"

REGISTER(FunctionFlight);

static constexpr const char* ground = "bg/bg1";  // the background while the icon waits

void FunctionFlight::SetUp(WidgetOf<SimpleTween> icon, WidgetOf<SImage> image, WidgetOf<Node> effect) {
  icon_ = icon;
  image_ = image;
  effect_ = effect;
}

void FunctionFlight::Wait(const FunctionHintCfg& function, Vec3 target) {
  constexpr int shine = 8000041, sound = 30000099;
  node->SetActive(true);
  const Vec3 goal = node->ToLocal(target);
  // The icon may still lie where the last flight ended, so it goes back to the middle.
  icon_->node->GetRect()->SetAnchoredPosition(Vec2(0));
  SetPhoto(image_, function.Photo);
  SetActive({node, ground}, true);
  SetActive(effect_, true);
  PlayUIEffect(shine, effect_, SortTypeEnum::FRONT, true);
  AudioManager::PlayAudio(sound, Ref<Node>(node));
  icon_->SetTweenPosition({Vec2(0), Vec2(goal)});
}

bool FunctionFlight::Fly() {
  if (icon_->IsRun()) return false;
  SetActive({node, ground}, false);
  icon_->Reset();
  icon_->Play();
  SetActive(effect_, false);
  return true;
}
