#pragma once
#include "entity/base/base_entity.h"

// What a great beast has kept, and leaves for a while to whoever wants to open it.
namespace KeptChest {
int BossOf(const Ref<BaseEntity>& chest);  // when it is one, beside the player, and he may open one today; else 0
bool IsThere(int boss);                    // the same, later
int64_t EndOf(int boss);                   // when it is gone, by the server's clock
void Open(int boss);
}  // namespace KeptChest
