#pragma once
#include "platform/video/video_player.h"
#include "platform/widgets/image.h"

// Plays the opening film at the first start, then activates the updater. Later starts skip the film: the preference
// "FinshCGPlay" is set when it ends or is skipped. Without `gameUpdater`, it only replays the film on request.
class CGPlayControl : public Component {
 public:
  FIELD(Ref<VideoPlayer>, mediaPlayer);
  FIELD(Ref<RawImage>, video);  // shows the film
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
