#include "ui/dialogs/text_panels.h"

REGISTER(GuildDescriptionUIPanel);
REGISTER(HintMainPanel);
REGISTER(GuildDescriptionCell);

void HintMainPanel::ShowHelpMessage(const std::string& key) {
  if (ui.helpText && ui.content) ui.helpText->node->SetParent(ui.content->node, Node::Keep::World);
  SetText(ui.helpText, GetLanguageText(key));
}

void Explain(const std::string& text) {
  if (auto panel = PanelManager::OpenPanel<GuildDescriptionUIPanel>("GuildDescriptionUIPanel"))
    panel->SetGuildText(text);
}
void ExplainOnClick(const Ref<TriggerListener>& button, const char* key) {
  SetBtnClick(button, {button.get(), [key] { Explain(GameItemUtil::GetLanguage(key)); }});
}
