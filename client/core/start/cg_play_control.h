#pragma once
#include "platform/video/video_player.h"
#include "platform/widgets/image.h"

// Plays the opening film at the very first start, then switches the updater on. Later starts go there
// at once: the preference "FinshCGPlay" is set as soon as the film ends or is skipped. One without an
// updater shows the film again whenever it is asked to.
class CGPlayControl : public Component {
 public:
  FIELD(Ref<VideoPlayer>, mediaPlayer);
  FIELD(Ref<RawImage>, video);   // shows it
  FIELD(Ref<Node>, SkipButton);
  FIELD(Ref<Node>, gameUpdater);

  void StartCGPlay() { mediaPlayer->Play(); }  // lasting
  void StopCGPlay() { OnMediaPlayerFinished(); }
  HANDLER(RePlayCGPlay);
  void RePlayCGPlay();

 private:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnFirstFrame() override;
  void OnUpdate() override;
  void OnMediaPlayerEvent(Ref<VideoPlayer> player, VideoEvent event, int error);
  void OnMediaPlayerStarted();
  void OnMediaPlayerFinished();
};
