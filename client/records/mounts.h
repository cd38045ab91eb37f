#pragma once  // To know the looks of a player's mount: MountSkins
// To raise the mount: RaiseMount
// To change the look of the mount: ShowMountAs, WearMountSkin
#include "net/wire/said.h"
#include "records/rows.h"

// A player has one mount. It is in the first place of its bag.

struct RaiseMount {
  int32_t bag = 15, place = 1;
  bool goesOn = false;  // true: continues until the player stops it
  COMMAND(CLIENT_CUSTOMMSG_UPDATE_MOUNT, bag, place, goesOn);
};
struct MountRaised {
  int32_t result = 0;  // 0 nothing, 1 experience, 2 the next level, 3 the next rank
  MESSAGE(SERVER_CUSTOMMSG_MOUNT_UPGRADE_RESULT, result);
};
struct TeachMount {
  int32_t skill = 0;  // the level that it knows, or the first level of a new skill
  COMMAND(CLIENT_CUSTOMMSG_LEARN_MOUNT_SKILL, skill);
};

struct MountSkins : RecordOf<MountSkins> {
  int32_t skin = 0;
  int64_t activated = 0;  // in the server's time; some looks expire after some days
  RECORD("ActiveSkinRec", skin, activated);
};
struct MountSkinGains : RecordOf<MountSkinGains> {  // the bonuses of all looks together, as in AddedProperties
  std::string property;
  float value = 0;
  RECORD("mount_skin_prop_rec", property, value);
};

struct ShowMountAs {  // uses the looks of a lower rank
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
