/*
 * Decides at the first frame whether the opening film plays or is skipped, by a flag in the
 * preferences. The video player's events drive the rest: its start shows the skip button, and its
 * end runs the same steps as a click on that button, which save the flag, hide the film and
 * activate the updater. The player's events are heard from OnEnable to OnDisable.
 */
#include "core/start/cg_play_control.h"

#include "platform/device/host_bridge.h"
#include "platform/device/preferences.h"
#include "platform/widgets/event_trigger.h"

REGISTER(CGPlayControl);

// Saved on players' devices under this spelling; with another one, the film would play again for
// those who have seen it.
static constexpr const char* seen = "FinshCGPlay";

void CGPlayControl::OnCreate() {
  EventTriggerListener::Get(SkipButton)
      ->AddEventListener(PointerKind::Click, {this, [this](PointerKind, PointerEvent&) { StopCGPlay(); }});
}
void CGPlayControl::OnEnable() {
  mediaPlayer->events.Add({this, &CGPlayControl::OnMediaPlayerEvent});
  video->texture = mediaPlayer->texture;
}
void CGPlayControl::OnDisable() { mediaPlayer->events.RemoveAll(); }

void CGPlayControl::OnFirstFrame() {
  node->survivesLevels = true;
  if (Preferences::GetInt(seen) == 0) return;  // the film starts on its own
  mediaPlayer->startsByItself = false;
  if (gameUpdater) gameUpdater->SetActive(true);
  video->node->SetActive(false);
}

// The film fills the screen. Its edges are cut off if the proportions differ.
void CGPlayControl::OnUpdate() {
  const Box2 screen = video->node->GetRect()->Area();
  // Above 1 if the screen is wider than the film. A screen of 2000 x 1000 and a film of 1600 x
  // 1000 give 1.25, so the cut is (0, 0.1): a tenth of the height is lost at each end.
  const float wider =
      screen.width / screen.height * float(mediaPlayer->texture->height) / float(mediaPlayer->texture->width);
  const Vec2 cut = (Vec2(1) - glm::min(Vec2(wider, 1 / wider), Vec2(1))) / 2.0f;
  video->part = Vec4(cut, Vec2(1) - cut);
}

void CGPlayControl::RePlayCGPlay() {
  video->node->SetActive(true);
  mediaPlayer->Rewind();
  mediaPlayer->Play();
  OnMediaPlayerStarted();
}

void CGPlayControl::OnMediaPlayerEvent(Ref<VideoPlayer>, VideoEvent event, int) {
  if (event == VideoEvent::Started) OnMediaPlayerStarted();
  if (event == VideoEvent::FinishedPlaying) OnMediaPlayerFinished();
}
void CGPlayControl::OnMediaPlayerStarted() {
  if (gameUpdater) HostBridge::Call("HideSplash");
  SkipButton->SetActive(true);
}
void CGPlayControl::OnMediaPlayerFinished() {
  Preferences::SetInt(seen, 1);
  Preferences::Flush();  // saved before the updater starts, so that the film never repeats, even after a crash
  SkipButton->SetActive(false);
  mediaPlayer->Stop();
  mediaPlayer->Rewind();
  video->node->SetActive(false);
  if (gameUpdater) gameUpdater->SetActive(true);
}
