#pragma once  // To explain something in a window, such as the rules of an activity: Explain, ExplainOnClick
#include "ui/panel.h"

struct GuildDescriptionUIPanelManifest {
  WIDGET(Text, descriptionText);
};

// Explains something in one text: the rules of an activity, what a screen is for.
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
  WIDGET(Rect, helpText);  // the text, with its ground where it has one
  WIDGET(Rect, content);  // the text goes under it
};

void Explain(const std::string& text);
void ExplainOnClick(const Ref<TriggerListener>& button, const char* key);  // of a text

// What the help button of a panel tells.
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
