#include "ui/buttons/kept_choice.h"

#include <map>

#include "net/net_object_manager.h"
#include "platform/scene/manager.h"

class KeptChoices : public ManagerTemplate<KeptChoices> {
 public:
  std::map<std::pair<int64_t, std::string>, bool> all;  // by the role and the name
  int64_t role = 0;  // on the way between scenes, the last one
};
REGISTER(KeptChoices);

bool& KeptChoice(const std::string& name, bool first) {
  auto& kept = *KeptChoices::Instance();
  if (MainPlayer()) kept.role = MainPlayer()->GetPropLong("RGuid");
  return kept.all.try_emplace({kept.role, name}, first).first->second;
}
