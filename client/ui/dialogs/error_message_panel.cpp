#include "ui/openings/messages.h"
#include "ui/panel.h"

// Takes its node away after a while; a pattern that was hidden meanwhile stays.
class GoesAfter : public Component {
  FIELD(float, seconds, 2);
  void OnEnable() override {
    CallLater(seconds, {this, [this] {
      if (node->IsActiveSelf()) Scene::Destroy(Ref<Node>(node));
    }});
  }
};
REGISTER(GoesAfter);

struct ErrorMessagePanelManifest {
  WIDGET(
      Rect, MessageText, "MessageText");  // the pattern of all messages, with a text in it; their end is its own affair
};

// Messages that add up. Opened with ErrorMessagePanelEnumMessage and a text, it shows it.
class ErrorMessagePanel : public UIBase {
  ErrorMessagePanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    SetActive(ui.MessageText, false);
  }
  void OnStart() override {
    const auto given = Given<Alert>();
    if (given.kind == ErrorMessagePanelEnum::ErrorMessagePanelEnumMessage && given.text) ShowSystemMessage(*given.text);
  }

  OPERATION(ShowSystemMessage);
  OPERATION(PlayTempEffect);
  void ShowSystemMessage(const std::string& text) {
    if (!ui.MessageText) return;
    Ref<Node> message = Scene::Copy(ui.MessageText->node, ui.MessageText->node->Parent());
    SetCaption(message, text);
    message->SetActive(true);
  }
  void PlayTempEffect() {}
};
REGISTER(ErrorMessagePanel);
