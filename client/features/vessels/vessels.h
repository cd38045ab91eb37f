#pragma once
#include "net/net_object_manager.h"
#include "records/vessels.h"
#include "tables/vessels.h"

// A vessel of souls as the player has it. Its writing is in thousandths: `value` of it, by the columns 2 to 5 of its
// record; the first of them is of all that the vessel gives.
struct Vessel {
  Row<HorcruxCfg> row;  // none for an unknown one
  Vessels own;
  explicit Vessel(int id)
      : row(ConfigManager::Get<HorcruxCfgLoader>()->GetConfig(id)),
        own(*Vessels::Find(MainPlayer(), id)) {}

  bool IsAwake() const { return own.level > 0; }
  int Power() const;
  Row<HorcruxPropCfg> Levels() const {
    return row ? ConfigManager::Get<HorcruxPropCfgLoader>()->GetConfig(row->PropID) : nullptr;
  }
  bool IsWritten(int column) const { return row && own.value[size_t(column - 2)] >= row->RPropInitial; }
  std::string Written(int column) const;       // what it gives: "15%", "12"
  std::string WrittenShare(int column) const;  // "30%" of the whole
};

// Its four lines, "Attribute_0" to "Attribute_3", each with "prop_value", "prop_value_rate" and its name at that place.
void ShowWriting(const Ref<Node>& lines, const char* name, const Vessel& vessel, Color plain, Color written);
int AtLevel(const std::string& formula, int level);  // of "HorLevel"
