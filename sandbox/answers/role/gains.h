#pragma once  // To write what a thing gives into its "AddPropRec", and read it: SetGains, GainsOf
#include <string_view>
#include <vector>

#include "records/equipment.h"
#include "tables/property_texts.h"

namespace sandbox {
class Thing;

// What things give, as tables pack it: 500 is 5.00 % of a property that counts in percent.
std::vector<PropInfo> Unpack(const std::vector<int64_t>& packed);
int64_t Pack(const PropInfo& gain);
float UnitOf(int property);  // what tables that have 5 % as 0.05 are multiplied by
int NumberOf(std::string_view property);  // 0: there is none of that name

// The same in a thing's own record: in the order of the list, each under its property's key. There 5 % are 0.05.
void SetGains(Thing& thing, const std::vector<PropInfo>& gains, std::string_view record = AddedProperties::Record);
std::vector<PropInfo> GainsOf(Thing& thing, std::string_view record = AddedProperties::Record);

}  // namespace sandbox
