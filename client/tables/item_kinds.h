#pragma once  // To know the kind of an item by its Type, such as a potion or a title: ItemKinds

// Values of an item's `Type` that several places need. The Type decides what a tap does. Whether the item is food, a
// remedy or a box is in its ItemBaseTips, such as "kind_food".
namespace ItemKinds {
inline constexpr int Batch = 2030;  // the player can use several at once
inline constexpr int AnyPotion = 2040, HealthPotion = 2041, EnergyPotion = 2042;
inline constexpr int Money = 2081, Manual = 2100, Title = 3200;
inline bool IsPotion(int type) { return type == HealthPotion || type == EnergyPotion; }
}  // namespace ItemKinds
