#include "ui/panel.h"

ENUM(ErrorMessagePanelEnum, ErrorMessagePanelEnumNone = 0, ErrorMessagePanelEnumTeamEffect, ErrorMessagePanelEnumMessage);

struct ErrorMessagePanelManifest {
  WIDGET(Text, MessageText);  // the pattern of all messages, within its own node
};

// Messages that add up, each for a while. Opened with ErrorMessagePanelEnumMessage and a text, it shows it.
class ErrorMessagePanel : public UIBase {
  FIELD(float, shownFor, 2.0f);  // seconds
  ErrorMessagePanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    if (ui.MessageText) Pattern()->SetActive(false);
  }
  void OnStart() override {
    if (Data().GetInt(0) == int(ErrorMessagePanelEnum::ErrorMessagePanelEnumMessage) && Data().Count() > 1) Show(Data().GetString(1));
  }

  HANDLER(ShowSystemMessage);
  void ShowSystemMessage(QuickVarList& args) { Show(args.GetString(0)); }
  void Show(const std::string& text) {
    if (!ui.MessageText) return;
    Ref<Node> message = Scene::Copy(Pattern(), Pattern()->Parent());
    SetText(message->GetBelow<Text>(), text);
    message->SetActive(true);
    CallLater(shownFor, {&*message->GetRect(), [message] { Scene::Destroy(message); }});
  }
  // A plate around the text goes with it.
  Ref<Node> Pattern() const {
    Ref<Node> text = ui.MessageText->node;
    return text->Parent()->ChildCount() == 1 && text->Parent() != node ? text->Parent() : text;
  }
};
REGISTER(ErrorMessagePanel);
