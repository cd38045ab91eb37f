#pragma once  // To write what an item gives into its "AddPropRec", and to read it: SetGains, GainsOf
#include <string_view>
#include <vector>

#include "records/equipment.h"
#include "tables/property_texts.h"

namespace sandbox {
class ServerObject;

// Unpacks gains from tables, where 500 means 5.00% of a percentage property.
std::vector<PropInfo> Unpack(const std::vector<int64_t>& packed);
int64_t Pack(const PropInfo& gain);
float UnitOf(int property);  // factor for tables that write 5% as 0.05
int NumberOf(std::string_view property);  // the property's number; 0 if it doesn't exist

// The same in an item's own record, in the order of the list. There 5% is 0.05.
void SetGains(
    ServerObject& object, const std::vector<PropInfo>& gains, std::string_view record = AddedProperties::Record);
std::vector<PropInfo> GainsOf(ServerObject& object, std::string_view record = AddedProperties::Record);

}  // namespace sandbox
