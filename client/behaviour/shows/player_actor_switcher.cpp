#include "net/net_object_manager.h"
#include "platform/scene/scene.h"

namespace {
struct PlayerActorConfig {
  FIELD(int, roleKey);
  FIELD(Ref<Node>, actor);
};
void CopyField(const PlayerActorConfig& from, PlayerActorConfig& to, const Copied& copied) {
  to.roleKey = from.roleKey;
  CopyField(from.actor, to.actor, copied);
}

// Shows only the actor with the player's profession and sex, and names it "default".
class PlayerActorSwitcher : public Component {
 public:
  FIELD(std::vector<PlayerActorConfig>, configEntries);  // role key and node: "1001,Stage/heron;1002,Stage/moon"

 private:
  void OnCreate() override {
    const int role = MainPlayer() ? MainPlayer()->Get(prop::RoleKey) : -1;
    const bool isKnown = std::ranges::any_of(configEntries, [&](auto& entry) { return entry.roleKey == role; });
    for (auto& [roleKey, actor] : configEntries) {
      if (!actor) continue;
      const bool shown = isKnown ? roleKey == role : actor->name == "default";
      actor->name = shown ? "default" : "disabled_role";
      actor->SetActive(shown);
    }
  }
};
}  // namespace
REGISTER(PlayerActorSwitcher);
