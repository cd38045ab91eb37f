#pragma once
#include "net/net_object_manager.h"
#include "records/vessels.h"
#include "tables/vessels.h"

// A charm of the player. Its enchantments are in thousandths: `value`, in the columns 2 to 5 of the record.
// Column 2 is a bonus on all of the charm's stats.
struct Vessel {
  Row<HorcruxCfg> row;  // none for an unknown charm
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
  std::string Written(int column) const;       // the bonus as a text, such as "15%" or "12"
  std::string WrittenShare(int column) const;  // the share of the maximum, such as "30%"
};

// Shows the four enchantments in "Attribute_0" to "Attribute_3", each with "prop_value" and "prop_value_rate". `name`
// is the node for the enchantment's name.
void ShowWriting(const Ref<Node>& lines, const char* name, const Vessel& vessel, Color plain, Color written);
int AtLevel(const std::string& formula, int level);  // calculates a formula that contains "HorLevel"
