/*
 * Connects the timeline of a cut-scene with its overlay, a black screen and sounds: an item acts
 * when its span begins and, except for the opening title, undoes or ends this when the span ends.
 * Conversations and subtitles look the overlay up at each step and do nothing if it isn't there.
 */
#include "behaviour/shows/cutscene_panel.h"
#include "core/helpers/convert.h"
#include "effects/sounds/audio_manager.h"
#include "platform/sequencer/sequence_item.h"
#include "ui/openings/world.h"

// The events of cut-scenes. Texts in content/cutscenes name the events and their fields:
//
//   3-6: subtitle subTitleText=lantern_night_1

namespace {
Ref<CutscenePanel> Overlay() { return PanelManager::GetPanel<CutscenePanel>("CutscenePanel"); }
std::string TextOf(const std::string& key) { return key.empty() ? "" : GameItemUtil::GetLanguage(key); }

class BeginEvent : public SequenceItem {
  FIELD(std::string, titleText);
  FIELD(std::string, titleTextTwo);
  // The two texts travel with the opening, and CutscenePanel reads them in OnStart.
  void Begin() override { OpenPanel(ShowSceneTitle{.title = TextOf(titleText), .below = TextOf(titleTextTwo)}); }
};

class ConversationEvent : public SequenceItem {
  FIELD(std::string, speakerName);  // a config ID; 0: the player
  FIELD(std::string, conversationText);
  void Begin() override {
    if (auto panel = Overlay()) panel->ShowConversation(ParseInt(speakerName), TextOf(conversationText));
  }
  void End() override {
    if (auto panel = Overlay()) panel->HideConversation();
  }
};

class SubtitleEvent : public SequenceItem {
  FIELD(std::string, subTitleText);
  FIELD(bool, middle);  // in the middle of the screen, each below the one before; they stay visible
  FIELD(bool, clear);   // removes the earlier ones first
  void Begin() override {
    Ref<CutscenePanel> panel = Overlay();
    if (!panel) return;
    panel->ShowSubTitle(TextOf(subTitleText), middle, clear);
    panel->SetConPos(middle);
  }
  void End() override {
    // A subtitle in the middle is left alone here, so that the next one can be added below it.
    if (auto panel = middle ? nullptr : Overlay()) panel->HideSubTitle();
  }
};

class BlackScreenEvent : public SequenceItem {
  void Begin() override { OpenPanel("BlackPanel", UILAYER::LOW); }
  void End() override { ClosePanel("BlackPanel"); }
};

class SoundEvent : public SequenceItem {
  FIELD(int, AudioID);
  void Begin() override {
    // Without a main camera no sound starts, and End then has nothing to stop.
    if (Ref<Camera> camera = Camera::Main()) sound_ = AudioManager::PlayAudio(AudioID, camera->node);
  }
  void End() override {
    // The exchange empties the field first, so a second End does nothing.
    if (Ref<AudioObject> sound = std::exchange(sound_, nullptr)) sound->Stop();
  }
  Ref<AudioObject> sound_;
};
}  // namespace

// The short names are the words that the texts of cut-scenes use, such as "subtitle" in the
// example above. Renaming one here breaks the texts that contain it.
REGISTER_AS(BeginEvent, "begin");
REGISTER_AS(ConversationEvent, "conversation");
REGISTER_AS(SubtitleEvent, "subtitle");
REGISTER_AS(BlackScreenEvent, "black");
REGISTER_AS(SoundEvent, "sound");
