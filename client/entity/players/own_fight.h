#pragma once  // To know whether the player may begin to fight by himself, or has switched that off: OwnFight
#include <optional>

#include "core/game_event_manager.h"
#include "net/for_role.h"

// Tasks and events begin it for him. Whoever has switched it off for a fight isn't switched on again by the same task,
// or by anything else that happens in the same event: only by a tap of his own, which leads him somewhere or begins it.
// The next task or event may begin it again.
class OwnFight : public ManagerTemplate<OwnFight> {
 public:
  static bool MayBegin(int hunts = 0);  // whom, see PlayerEntity::hunted
  static void SwitchOff(int hunts);
  static void Forget() { Instance()->off_->reset(); }

 private:
  struct Fight {
    int scene, event, hunts;
    bool operator==(const Fight&) const = default;
  };
  void InitManager() override;
  static Fight Now(int hunts);
  ForRole<std::optional<Fight>> off_;
};
