// Tells the kind of the current scene or of another one.
#include <algorithm>

#include "core/config/system_cfg.h"
#include "net/net_object_manager.h"
#include "play/state/scene_data_manager.h"
#include "tables/named.h"
#include "tables/scene_kind.h"

// Compares config IDs, so a place that borrows the config ID of another map counts as that map. A
// current scene must exist, since it is dereferenced here.
static bool IsOneOf(std::initializer_list<int> scenes) {
  return std::ranges::find(scenes, NetObjectManager::Scene()->ConfigID()) != scenes.end();
}

bool SceneDataManager::IsCreateRole() { return IsOneOf({Named::RoleMaking}); }
bool SceneDataManager::IsBossScene() { return IsOneOf({510, 527, 549}); }
bool SceneDataManager::IsBossHomeScene() { return IsOneOf({500, 501, 502, 503}); }
bool SceneDataManager::IsXuwu() { return IsOneOf({505}); }
bool SceneDataManager::IsFBOrBoss() { return IsFBScene() || IsBossScene() || IsBossHomeScene(); }
// The property only has to be present; its value isn't read.
bool SceneDataManager::IsPrepareScene(const Ref<NetObject>& scene) { return scene->HasProperty(prop::_PrepareScene); }

static bool IsInArea(std::string_view domain, int scene) {
  // The setting holds scene IDs separated by semicolons. Whole entries are compared as text: with
  // "501;502", scene 501 matches, but scene 50 doesn't.
  const std::string scenes = SystemValue(domain, "SceneID"), id = std::to_string(scene);
  return std::ranges::any_of(Split(scenes, ';'), [&](std::string_view entry) { return entry == id; });
}
bool SceneDataManager::ForArea(int scene) { return IsInArea("ForbiddenArea", scene); }
bool SceneDataManager::AreaDeal(std::string_view domain) {
  return IsInArea(domain, NetObjectManager::Scene()->ConfigID());
}
