#pragma once  // To know what kind of item something is by its Type: a potion, a title, several that are used at once

// What `Type` of an item is, where more than one place asks for it. It tells what a tap does: whether something is
// food, a remedy or a box, its ItemBaseTips says, as "kind_food".
namespace ItemKinds {
inline constexpr int Batch = 2030;  // several are used at once
inline constexpr int AnyPotion = 2040, HealthPotion = 2041, EnergyPotion = 2042;
inline constexpr int Money = 2081, Manual = 2100, Title = 3200;
inline bool IsPotion(int type) { return type == HealthPotion || type == EnergyPotion; }
}  // namespace ItemKinds
