/*
 * Each bonus works on the integer that the step before it left.
 */
#include "net/fight_property.h"

#include <algorithm>

static int Raised(int value, float by) {
  // 2147483520 is the largest float below 2^31; anything above it wouldn't fit an int. Example: 15
  // raised by 0.25 is 18.75, cut to 18.
  return int(std::clamp(float(value) * (1 + by), -2147483648.0f, 2147483520.0f));
}

int GameTools::GetFightPropertyInt(Ref<NetObject> object, std::string_view base, std::string_view add,
    std::string_view mul, std::string_view totalAdd, std::string_view totalMul) {
  int value = object->GetPropertyUnsafe(base).GetInt();
  if (object->HasProperty(add)) value += object->GetProp(add).GetInt();
  if (object->HasProperty(mul)) value = Raised(value, object->GetProp(mul).GetFloat());
  if (object->HasProperty(totalAdd)) value += object->GetProp(totalAdd).GetInt();
  if (object->HasProperty(totalMul)) value = Raised(value, object->GetProp(totalMul).GetFloat());
  return value;
}
