/*
 * Finds managers by searching the scene's top nodes for a component of the given class, so no list
 * of managers has to be kept. CreateManager puts each one on a top node of its own, where
 * ManagerOf can find it again.
 */
#include "core/managers.h"

#include "core/panels.h"
#include "platform/scene/scene.h"

static Ref<Component> ManagerOf(std::string_view className) {
  for (auto& node : Scene::TopNodes())
    if (Ref<Component> manager = node->GetByName(className)) return manager;
  return nullptr;
}

bool CreateManager(std::string_view className) {
  if (!FindClass(className) || ManagerOf(className)) return false;
  Ref<Node> node = Scene::Add("_" + std::string(className));
  node->survivesLevels = true;
  return bool(node->AddByName(className));
}

bool CallManager(std::string_view className, std::string_view operation, const PooledList& args) {
  Ref<Component> manager = ManagerOf(className);
  return manager && CallOperation(manager, operation, args);
}
