#include "hud/icons/function_icon.h"

REGISTER(FunctionIcon);

void FunctionIcon::PlaceAt(Vec3 place) {
  StopAllRoutines();
  onAction_ = {};
  if (Ref<ClipPlayer> anim = node->Get<ClipPlayer>()) anim->Stop();
  if (Ref<Node> face = node->FindChild("face")) face->SetLocalScale(Vec3(1));
  node->SetLocalPosition(place);
}

void FunctionIcon::PlayAnmation(const Ref<AnimationClip>& clip, const Callback<void()>& onFinish) {
  StopAllRoutines();
  Ref<ClipPlayer> anim = node->GetOrAdd<ClipPlayer>();
  anim->Stop();
  anim->AddClip(clip);
  anim->Play(clip->name);
  onAction_ = onFinish;
  if (node->IsActive()) StartRoutine(AnimPlay());
}

Routine FunctionIcon::AnimPlay() {
  for (Ref<ClipPlayer> anim = node->Get<ClipPlayer>(); anim->IsPlaying();) co_await NextFrame();
  Finish();
}

void FunctionIcon::OnDisable() {
  // A clip that is cut short jumps to its end, so that the icon reaches its place.
  if (Ref<ClipPlayer> anim = node->Get<ClipPlayer>(); anim && anim->IsPlaying()) anim->Step(1000);
  Finish();
}

// The action may hide the icon, or play another clip.
void FunctionIcon::Finish() {
  if (Callback<void()> action = std::exchange(onAction_, {})) action();
}
