/*
 * Calls `go` at once outside the forbidden area; inside, a confirmation message receives it.
 */
#include "play/state/travel.h"

#include "core/texts/language.h"
#include "play/state/scene_data_manager.h"

void LeaveAreaThen(Callback<void()> go) {
  if (!SceneDataManager::ForArea()) return go();
  GameItemUtil::CommonMessage(go, {}, GameItemUtil::GetLanguage("system_91000190"));
}
