/*
 * Compares the typed text with deleteName_, which comes from the data the panel was opened with. A
 * match leads to a question, and Delete runs as the callback of that question. A mismatch shows a
 * message and leaves the panel open.
 */
#include "net/network_manager.h"
#include "platform/text/input_field.h"
#include "ui/openings/roles.h"
#include "ui/panel.h"

// To delete a character, the player must type its name, and confirm again.

struct DeleteRoleUIPanelManifest {
  WIDGET(TriggerListener, okBtn);
  WIDGET(TriggerListener, noBtn);
  WIDGET(InputField, m_roleNameInput);
  WIDGET(Text, m_title);
  WIDGET(Text, m_des);
};

class DeleteRoleUIPanel : public UIBase {
  DeleteRoleUIPanelManifest ui;
  std::string deleteName_;

  void Init() override {
    ReadManifest(ui);
    SetText(ui.m_title, GetLanguageText("DeleteRoleUIPanel_1"));
    SetText(ui.m_des, GetLanguageText("DeleteRoleUIPanel_2"));
    SetBtnClick(ui.okBtn, {this, &DeleteRoleUIPanel::OnOkBtnClick});
    SetBtnClick(ui.noBtn, {this, &DeleteRoleUIPanel::OnNoBtnClick});
    SetBtnClick(node->FindBelow("Exit"), {this, &DeleteRoleUIPanel::OnNoBtnClick});
  }
  void OnStart() override {
    // The field starts with a text from the language table, which the player has to replace with
    // the name.
    ui.m_roleNameInput->SetText(GetLanguageText("DeleteRoleUIPanel_3"));
    if (const auto name = Given<ConfirmDeletion>().name) deleteName_ = *name;
  }

  void OnOkBtnClick() {
    // The comparison is exact, so upper and lower case and spaces count.
    if (ui.m_roleNameInput->text.Get() != deleteName_)
      return GameItemUtil::ShowSystemMessageByLanguage("DeleteRoleUIPanel_4");
    // The panel isn't closed here, so it stays open behind the question until Delete closes it.
    GameItemUtil::CommonMessage({this, &DeleteRoleUIPanel::Delete}, GetLanguageText("DeleteRoleUIPanel_5"));
  }
  void OnNoBtnClick() { Close(); }
  void Delete() {
    // Sends the stored name, not the text of the field, so later typing has no effect.
    NetworkManager::DeleteRole(deleteName_);
    Close();
  }
};
REGISTER(DeleteRoleUIPanel);
