/*
 * On a cross server, marks the buttons that the table names for a panel, hides a node or shows a
 * message. Elsewhere each function returns before it touches anything.
 */
#include "net/cross_controller.h"

#include "core/texts/language.h"
#include "net/cross_manager.h"

REGISTER(CrossControllerLoader);
REGISTER(CrossControllerManager);

void CrossControllerManager::CheckCrossController(Ref<Node> panel) {
  if (!CrossManager::isCross()) return;
  for (auto& [id, row] : ConfigManager::Get<CrossControllerLoader>()->GetCrossControllerCfgs().Entries()) {
    if (row.Type != 1 || row.Panel != panel->name) continue;
    Ref<Node> node = panel->Find(row.Button);
    // A row is skipped if its path leads to no node or the node lacks this component.
    if (Ref<Component> button = node ? node->GetByName("TriggerListener") : nullptr) {
      SetField(*button, "crossDisabled", "true");
    }
  }
}

bool CrossControllerManager::CrossHide(Ref<Node> node) {
  if (!CrossManager::isCross()) return false;
  node->SetActive(false);
  return true;
}

bool CrossControllerManager::CrossDisabled() {
  if (!CrossManager::isCross()) return false;
  GameItemUtil::ShowSystemMessageByLanguage("system_91000276");
  return true;
}
