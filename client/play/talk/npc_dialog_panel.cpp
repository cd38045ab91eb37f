/*
 * Fills the dialog with its texts and links the buttons to the two answers. The description comes
 * from the guild league rules, whoever opens the panel.
 */
#include "play/talk/npc_dialog_panel.h"

#include "combat/rules/league_dialog.h"

REGISTER(NpcDialogPanel);

void NpcDialogPanel::Init() {
  ReadManifest(ui);
  SetText({ui.m_cancel->node, "Text"}, GetLanguageText("SmallTakl_3003820_2"));
  SetText({ui.m_sure->node, "Text"}, GetLanguageText("SmallTakl_3003820_1"));
  SetText(ui.m_dialogName, GetLanguageText("NpcDialogPanel_1"));
  SetText({ui.m_dialogName->node, "Text"}, GetLanguageText("NpcDialogPanel_2"));
  SetText(ui.m_dialogDescribe, GetLanguageText(RuleUtils::GuildLeagueDialogContent()));
  // Closing the dialog counts as declining.
  for (auto& button : {ui.m_cancel, ui.m_exit}) SetBtnClick(button, {this, &NpcDialogPanel::DoExit});
  SetBtnClick(ui.m_sure, {this, &NpcDialogPanel::DoClick});
}

void NpcDialogPanel::Answer(Action action) {
  // Runs before Close, so the action still finds the panel open.
  action();
  Close();
}
