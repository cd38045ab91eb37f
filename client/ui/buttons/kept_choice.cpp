#include "ui/buttons/kept_choice.h"

#include <map>

#include "platform/scene/manager.h"

class KeptChoices : public ManagerTemplate<KeptChoices> {
 public:
  std::map<std::string, bool> all;
};
REGISTER(KeptChoices);

bool& KeptChoice(const std::string& name, bool first) {
  return KeptChoices::Instance()->all.try_emplace(name, first).first->second;
}
