#pragma once  // To know the kinds of equipment and where it is worn; to take it off
#include "net/net_object.h"

// Equipment: which kind a piece is, where it is worn, and how it comes off.
namespace GameItemUtil {
bool IsPlayerEquip(int equipment);  // worn by players themselves
bool IsFashion(int equipment);
bool IsLooseMaterial(int equipment);          // for fashion or beasts: in the bag it can only be looked at
int GetBeastEquipPos(int equipment);          // 1 to 5 on a beast; 0: not for beasts
int GetIDforEquipType(std::string_view type);  // its place in the box of what is worn; 0: unknown
int GetActiveNumByFashionId(int fashion);  // lasting

bool EquipJudge(const Ref<NetObject>& equipment);                 // has a gem
// nothing holds it to its owner: no gem, no washing, no set
bool CanEquipEat(const Ref<NetObject>& equipment);
// worn or in the weapon box: asks to have it back in the bag; false when that is full
bool PutDownEquip(const Ref<NetObject>& equipment);
}  // namespace GameItemUtil
