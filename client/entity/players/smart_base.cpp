#include "entity/players/smart_base.h"

REGISTER(SmartCfgLoader);

Ref<SmartBase> SmartCfgLoader::GetSmart(int id) const {
  auto found = trees_.find(id);
  return found == trees_.end() ? nullptr : found->second;
}
