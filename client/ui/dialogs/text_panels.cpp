#include "ui/dialogs/text_panels.h"

REGISTER(GuildDescriptionUIPanel);
REGISTER(HintMainPanel);
REGISTER(GuildDescriptionCell);

void Explain(const std::string& text) {
  if (auto panel = PanelManager::OpenPanel<GuildDescriptionUIPanel>("GuildDescriptionUIPanel"))
    panel->SetGuildText(text);
}
void ExplainOnClick(const Ref<TriggerListener>& button, const char* key) {
  SetBtnClick(button, {button.get(), [key](int, Ref<Node>) { Explain(GameItemUtil::GetLanguage(key)); }});
}
