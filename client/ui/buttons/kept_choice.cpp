#include "ui/buttons/kept_choice.h"

#include <map>

#include "platform/scene/manager.h"
#include "platform/scene/rect.h"

class KeptChoices : public ManagerTemplate<KeptChoices> {
 public:
  std::map<std::string, bool> all;
};
REGISTER(KeptChoices);

bool& KeptChoice(const std::string& name, bool first) {
  return KeptChoices::Instance()->all.try_emplace(name, first).first->second;
}

// In a sheet whose class keeps a choice and has no mark for it: that stands on a node while the choice holds.
class KeptMark : public Component {
  FIELD(std::string, choice);  // its name
  FIELD(Ref<Node>, mark);

  void OnEnable() override { OnUpdate(); }
  void OnUpdate() override {
    if (mark) mark->SetActive(KeptChoice(choice));
  }
};
REGISTER(KeptMark);
