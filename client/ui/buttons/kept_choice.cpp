#include "ui/buttons/kept_choice.h"

#include <map>

#include "platform/scene/manager.h"
#include "platform/scene/rect.h"

class KeptChoices : public ManagerTemplate<KeptChoices> {
  OPERATION(BeginFor);
  void BeginFor(const std::string& account) {
    if (std::exchange(account_, account) != account) all.clear();
  }
  std::string account_;

 public:
  std::map<std::string, bool> all;
};
REGISTER(KeptChoices);

bool& KeptChoice(const std::string& name, bool first) {
  return KeptChoices::Instance()->all.try_emplace(name, first).first->second;
}

// In the sheet of a panel that keeps a choice but has no widget for its mark: shows the node `mark` while the choice is
// on.
class KeptMark : public Component {
  FIELD(std::string, choice);  // the name given to KeptChoice
  FIELD(Ref<Node>, mark);

  void OnEnable() override { OnUpdate(); }
  void OnUpdate() override {
    if (mark) mark->SetActive(KeptChoice(choice));
  }
};
REGISTER(KeptMark);
