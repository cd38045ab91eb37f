#include "ui/openings/messages.h"
#include "ui/panel.h"

// Destroys its node after `seconds`, unless it is hidden by then, like the message that others are copied from.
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
      // The message that others are copied from; each of the copies removes itself later.
      Rect, MessageText, "MessageText");
};

// Shows messages one above the other. When it is opened with ErrorMessagePanelEnumMessage and a text, it shows that
// text.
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
