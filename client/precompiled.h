// What nearly every file needs, read once by the compiler. Keep out what is heavy or changes daily;
// files still include what they use.
#include <algorithm>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>
#include "base/registry.h"
#include "base/variant.h"
#include "platform/scene/scene.h"
#include "platform/scene/manager.h"
