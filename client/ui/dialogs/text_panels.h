#pragma once  // To explain something in a window, such as the rules of an activity: Explain, ExplainOnClick
#include "ui/panel.h"

struct GuildDescriptionUIPanelManifest {
  WIDGET(Text, descriptionText);
};

// A window with one text, such as the rules of an activity or the purpose of a screen.
class GuildDescriptionUIPanel : public UIBase {
 public:
  void SetGuildText(const std::string& text) { SetText(ui.descriptionText, text); }

 private:
  HANDLER(ClosePanel);
  GuildDescriptionUIPanelManifest ui;
  void Init() override { ReadManifest(ui); }
  void ClosePanel() { Close(); }
};

struct HintMainPanelManifest {
  WIDGET(Rect, helpText);  // the text, with its background if it has one
  WIDGET(Rect, content);  // the text is put into it
};

void Explain(const std::string& text);
void ExplainOnClick(const Ref<TriggerListener>& button, const char* key);  // `key` is the key of the text

// The window that a panel's help button opens.
class HintMainPanel : public UIBase {
 public:
  void ShowHelpMessage(const std::string& key);

 private:
  HANDLER(OnclickEvent);
  void OnclickEvent(int, Ref<Node> button) {
    if (button->name == "confirm" || button->name == "Exit") Close();
  }
  HintMainPanelManifest ui;
  void Init() override { ReadManifest(ui); }

  OPERATION(ShowHelp);
  void ShowHelp(const std::string& text) { ShowHelpMessage(text); }
};

// A line of such a text, in a list.
class GuildDescriptionCell : public LoopViewPoolCell {
 public:
  FIELD(Ref<Text>, msgText);
  void SetText(const std::string& text) { ::SetText(msgText, text); }
};
