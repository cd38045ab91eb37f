#pragma once
#include "net/net_object_manager.h"
#include "records/vessels.h"
#include "tables/vessels.h"

// A vessel of souls as the player has it.
struct Vessel {
  Row<HorcruxCfg> row;  // none for an unknown one
  Vessels own;
  explicit Vessel(int id)
      : row(ConfigManager::Get<HorcruxCfgLoader>()->GetConfig(id)),
        own(*Vessels::Find(MainPlayer(), id)) {}

  bool IsAwake() const { return own.level > 0; }
  int Power() const {
    return row ? GameItemUtil::GetFightPowerByPropList(HorcruxGains(*row, own.level, own.value)) : 0;
  }
  Row<HorcruxPropCfg> Levels() const {
    return row ? ConfigManager::Get<HorcruxPropCfgLoader>()->GetConfig(row->PropID) : nullptr;
  }
};

// The lines of its writing: what each is about, how much it gives, and how far it has come. `lines` are of the part
// `writing`.
void ShowWriting(const Ref<Node>& lines, const Vessel& vessel);
