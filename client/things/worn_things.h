#pragma once  // To know the kind of a piece of equipment: GameItemUtil::IsPlayerEquip
// To know where a piece of equipment is worn: GameItemUtil::GetIDforEquipType
// To take off a piece of equipment: GameItemUtil::PutDownEquip
#include "net/net_object.h"

// The kinds of equipment, and taking it off.
namespace GameItemUtil {
bool IsPlayerEquip(int equipment);  // true if players wear it, not mounts or companions
bool IsFashion(int equipment);
// Materials for fashion or beasts; the player can only look at them in the bag.
bool IsLooseMaterial(int equipment);
int GetBeastEquipPos(int equipment);          // the place on a beast, 1 to 5; 0: not for beasts
int GetIDforEquipType(std::string_view type);  // the place in the view of worn equipment; 0: unknown type
int GetActiveNumByFashionId(int fashion);  // lasting

bool EquipJudge(const Ref<NetObject>& equipment);                 // true if it has a gem
// true if it can be used up: it has no gems, no rerolled properties and no suit level
bool CanEquipEat(const Ref<NetObject>& equipment);
// moves a worn piece or a weapon of the box into the bag; returns false if the bag is full
bool PutDownEquip(const Ref<NetObject>& equipment);
}  // namespace GameItemUtil
