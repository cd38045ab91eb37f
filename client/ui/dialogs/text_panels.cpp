/*
 * Puts explanatory texts into windows, either in a panel's own help text or in a separate window
 * opened for them.
 */
#include "ui/dialogs/text_panels.h"

REGISTER(GuildDescriptionUIPanel);
REGISTER(HintMainPanel);
REGISTER(GuildDescriptionCell);

void HintMainPanel::ShowHelpMessage(const std::string& key) {
  if (!ui.helpText) return;
  const Ref<Node> words = ui.helpText->node;
  // Keep::World leaves the text where it is drawn while its parent changes.
  if (ui.content) words->SetParent(ui.content->node, Node::Keep::World);
  SetText(words, GetLanguageText(key));
}

void Explain(const std::string& text) {
  if (auto panel = PanelManager::OpenPanel<GuildDescriptionUIPanel>("GuildDescriptionUIPanel"))
    panel->SetGuildText(text);
}
// The handler keeps the pointer `key` itself and reads it at each click, so the characters must
// outlive the button.
void ExplainOnClick(const Ref<TriggerListener>& button, const char* key) {
  SetBtnClick(button, {button.get(), [key] { Explain(GameItemUtil::GetLanguage(key)); }});
}
