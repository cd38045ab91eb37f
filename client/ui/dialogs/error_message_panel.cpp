#include "ui/panel.h"

ENUM(ErrorMessagePanelEnum, ErrorMessagePanelEnumNone = 0, ErrorMessagePanelEnumTeamEffect,
    ErrorMessagePanelEnumMessage);

struct ErrorMessagePanelManifest {
  WIDGET(Rect, MessageText);  // the pattern of all messages, with a text in it
};

// Messages that add up, each for a while; one that says the same as an older one takes its place. Opened with
// ErrorMessagePanelEnumMessage and a text, it shows it.
class ErrorMessagePanel : public UIBase {
  FIELD(float, shownFor, 2.0f);  // seconds
  ErrorMessagePanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    SetActive(ui.MessageText, false);
  }
  void OnStart() override {
    const auto [kind, text] = Given<ErrorMessagePanelEnum, std::string>();
    if (kind == ErrorMessagePanelEnum::ErrorMessagePanelEnumMessage && !text.empty()) ShowSystemMessage(text);
  }

  OPERATION(ShowSystemMessage);
  void ShowSystemMessage(const std::string& text) {
    if (!ui.MessageText) return;
    Scene::Destroy(std::exchange(shown_[text], nullptr));
    Ref<Node> message = shown_[text] = Scene::Copy(ui.MessageText->node, ui.MessageText->node->Parent());
    SetCaption(message, text);
    message->SetActive(true);
    CallLater(shownFor, {&*message->GetRect(), [this, text, message] {
      if (shown_[text] == message) shown_.erase(text);
      Scene::Destroy(message);
    }});
  }
  std::map<std::string, Ref<Node>> shown_;
};
REGISTER(ErrorMessagePanel);
