#pragma once  // To know how his mount may look: MountSkins; to say what becomes of it, and how it looks: RaiseMount, ShowMountAs, WearMountSkin
#include "net/wire/said.h"
#include "records/rows.h"

// There is one mount, in the first place of its bag.

struct RaiseMount {
  int32_t bag = 15, place = 1;
  bool goesOn = false;  // he raises it until he stops
  COMMAND(CLIENT_CUSTOMMSG_UPDATE_MOUNT, bag, place, goesOn);
};
struct MountRaised {
  int32_t result = 0;  // 0 nothing, 1 experience, 2 the next level, 3 the next rank
  MESSAGE(SERVER_CUSTOMMSG_MOUNT_UPGRADE_RESULT, result);
};
struct TeachMount {
  int32_t skill = 0;  // as it is known, or the first level of a new one
  COMMAND(CLIENT_CUSTOMMSG_LEARN_MOUNT_SKILL, skill);
};

struct MountSkins : RecordOf<MountSkins> {
  int32_t skin = 0;
  int64_t activated = 0;  // of the server's time: some last for days
  RECORD("ActiveSkinRec", skin, activated);
};
struct MountSkinGains : RecordOf<MountSkinGains> {  // of all of them together, as AddedProperties
  std::string property;
  float value = 0;
  RECORD("mount_skin_prop_rec", property, value);
};

struct ShowMountAs {  // as it looked at a lower rank
  int32_t bag = 15, place = 1;
  int32_t mount = 0;
  COMMAND(CLIENT_CUSTOMMSG_SWITCH_MOUNT, bag, place, mount);
};
struct WakeMountSkin {
  int32_t skin = 0;
  COMMAND(CLIENT_CUSTOMMSG_ACTIVE_MOUNT_SKIN_ID, skin);
};
struct WearMountSkin {
  int32_t skin = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQ_USE_MOUNT_SKIN, skin);
};
struct TakeOffMountSkin {
  COMMAND(CLIENT_CUSTOMMSG_REQ_CANCEL_USE_MOUNT_SKIN);
};
