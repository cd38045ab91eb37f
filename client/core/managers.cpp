#include "core/managers.h"

#include "core/panels.h"
#include "platform/scene/scene.h"

static Ref<Node> NodeOf(std::string_view className) {
  for (auto& node : Scene::TopNodes())
    if (node->name.size() == className.size() + 1 && node->name[0] == '_' && node->name.ends_with(className))
      return node;
  return nullptr;
}

bool CreateManager(std::string_view className) {
  if (!FindClass(className) || NodeOf(className)) return false;
  Ref<Node> node = Scene::Add("_" + std::string(className));
  node->survivesLevels = true;
  return bool(node->AddByName(className));
}

bool CallManager(std::string_view className, std::string_view operation, const PooledList& args) {
  Ref<Node> node = NodeOf(className);
  Ref<Component> manager = node ? node->GetByName(className) : nullptr;
  return manager && CallOperation(manager, operation, args);
}
