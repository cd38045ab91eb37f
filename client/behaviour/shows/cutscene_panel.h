#pragma once
#include "figures/ui_model.h"
#include "ui/panel.h"

// The overlay of a cut-scene: title, speaker, subtitles and the skip button. The events of the cut-scene call its
// functions.

struct CutscenePanelManifest {
  WIDGET(TriggerListener, skipBtnListener);
  WIDGET(Rect, conversationToggle);  // the box around a conversation
  WIDGET(Text, nameLabel);
  WIDGET(UIModel, uiModel);
  WIDGET(Text, conversation);
  WIDGET(Rect, subtitleToggle);
  WIDGET(Text, subtitle);
  WIDGET(Rect, titleToggle);
  WIDGET(Text, title);
  WIDGET(Text, titleTwo);
};

class CutscenePanel : public UIBase {
 public:
  static constexpr Vec3 Default_Position{0.1f, 0.2f, -2.26f};  // the camera that shows a speaker
  static constexpr float Default_Size = 1;
  FIELD(std::vector<Vec2>, m_pos);  // positions of subtitles: in the middle, and the default

  void ShowTitle(const std::string& text, const std::string& second);
  void HideTitle() { SetTitle(false); }
  void ShowConversation(int speaker, const std::string& text);  // `speaker` is a config ID; 0: the player
  void HideConversation() { SetActive(ui.conversationToggle, false); }
  void ShowSubTitle(const std::string& text, bool middle, bool clear);
  void HideSubTitle() { SetActive(ui.subtitleToggle, false); }
  void SetConPos(bool middle);
  void SetSkipState(bool visible) { SetActive(ui.skipBtnListener, visible); }

 private:
  void Init() override;
  void OnStart() override;
  void OnClose() override;
  void OnClickSkipBtn();
  void SetTitle(bool shown) {
    SetActive(ui.titleToggle, shown);
    SetActive(ui.title, shown);
    SetActive(ui.titleTwo, shown);
  }

  CutscenePanelManifest ui;
};
