// What pieces of equipment are good for: to be worn, for another style, for a suit, and for what is made of them.
#include "net/net_object_manager.h"
#include "net/server_time_manager.h"
#include "tables/equipment.h"
#include "tables/recipes.h"
#include "things/equip_check.h"
#include "things/gear_grade.h"
#include "things/gear_values.h"
#include "things/spare.h"
#include "things/worn_things.h"

namespace {
bool IsForPlayer(int profession) { return IsForProfession(profession, MainPlayer()->GetPropInt("Prof")); }
int64_t LastsUntil(const Ref<NetObject>& piece) {
  return LentUntil(piece) > 0 ? LentUntil(piece) : std::numeric_limits<int64_t>::max();
}

// ---- better than what he wears, once he has the smithy do as much for it; of a new piece that is known a moment later

class ToBeWorn : public UseOfThings {
  // Of all that are lent for a place he needs the one that stays for the longest.
  static bool IsLentForLess(const Ref<NetObject>& piece) {
    Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
    if (!bag || LentUntil(piece) <= 0) return false;
    const auto worth = [](const Ref<NetObject>& lent) { return std::pair(LentUntil(lent), GradeOf(lent)); };
    const auto [until, grade] = worth(piece);
    bool hasOther = false;
    bag->EnumerateOcuppied([&, until = until, grade = grade](int place, const Ref<NetObject>& other) {
      const auto [itsUntil, itsGrade] = worth(other);
      const bool isSame = itsUntil == until && itsGrade == grade;  // the first of these stays
      hasOther = other != piece && itsUntil >= until && itsGrade >= grade && (!isSame || place < bag->IndexOf(piece)) &&
          PlaceToWear(other) == PlaceToWear(piece) && WeaponTypeOf(other) == WeaponTypeOf(piece) &&
          EquipCheck::CanWear(other);
      return !hasOther;
    });
    return hasOther;
  }
  bool Wants(const Ref<NetObject>& piece) const override {
    auto row = FindPiece(piece->ConfigID());
    if (!row || GameItemUtil::IsForWardrobe(row->ID) || !IsForPlayer(row->Prof)) return false;
    if (EquipCheck::HasRunOut(piece) || IsLentForLess(piece)) return false;
    if (piece->GetPropInt("Grade") <= 0) return true;
    return std::ranges::none_of(EquipCheck::Rivals(piece), [&](const Ref<NetObject>& worn) {
      return LastsUntil(worn) >= LastsUntil(piece) && GradeOf(worn) >= GradeOf(piece);
    });
  }
};
REGISTER(ToBeWorn);

// ---- the only weapon of its kind, also for a style that he will learn

class ForOtherStyle : public UseOfThings {
  bool Wants(const Ref<NetObject>& piece) const override {
    auto row = FindPiece(piece->ConfigID());
    if (!row || row->EquipType != "Weapon" || !IsForPlayer(row->Prof) || EquipCheck::HasRunOut(piece)) return false;
    const auto isOfItsKind = [&](const Ref<NetObject>& other) { return WeaponTypeOf(other) == row->WeaponType; };
    if (std::ranges::any_of(EquipCheck::Rivals(piece), isOfItsKind)) return false;
    return IsAmongBest(piece, 1, [&](const Ref<NetObject>& other) {  // what he can't hold yet is no help today
      return isOfItsKind(other) && EquipCheck::CanWear(other) == EquipCheck::CanWear(piece);
    });
  }
};
REGISTER(ForOtherStyle);

// ---- the piece that a suit lacks

class ForSuit : public UseOfThings {
  static int SuitOf(const Ref<NetObject>& piece) {
    auto row = FindPiece(piece->ConfigID());
    return row ? row->SuitID : 0;
  }
  bool Wants(const Ref<NetObject>& piece) const override {
    auto row = FindPiece(piece->ConfigID());
    Ref<NetView> worn = NetObjectManager::GetView(VIEW_ID_EQUIP);
    if (!row || row->SuitID == 0 || !worn || !IsForPlayer(row->Prof) || EquipCheck::HasRunOut(piece)) return false;
    bool isBegun = false, isThere = false;
    worn->EnumerateOcuppied([&](int place, const Ref<NetObject>& other) {
      if (SuitOf(other) != row->SuitID) return true;
      isBegun |= other->GetPropInt("SuitLevel") > 0;
      isThere |= place == PlaceToWear(piece);
      return true;
    });
    return isBegun && !isThere && IsAmongBest(piece, 1, [&](const Ref<NetObject>& other) {
      return SuitOf(other) == row->SuitID && PlaceToWear(other) == PlaceToWear(piece);
    });
  }
};
REGISTER(ForSuit);

// ---- what is made of it

std::vector<UseInRecipe> RecipesWith(int thing) {
  return UsesInRecipes(thing, MainPlayer()->GetPropInt("Level"), MainPlayer()->GetPropInt("Prof"));
}

class ForRecipes : public UseOfThings {
  static bool Serves(int made) {  // a new one would: only gear can be too late
    auto row = FindPiece(made);
    if (!row) return true;
    return IsForPlayer(row->Prof) && std::ranges::none_of(EquipCheck::RivalsFor(row->EquipType), [&](auto& worn) {
      auto its = FindPiece(worn->ConfigID());
      return LentUntil(worn) <= 0 && its && its->EquipScore >= row->EquipScore;
    });
  }
  static bool LeadsOn(const UseInRecipe& first) {  // what is made of it goes into something that serves
    constexpr int most = 2;  // nobody gathers more of them for a single piece
    return std::ranges::any_of(RecipesWith(first.makes), [&](const UseInRecipe& next) {
      return first.takes * next.takes <= most && Serves(next.makes);
    });
  }
  bool Wants(const Ref<NetObject>& thing) const override {
    int count = 0;  // of gear enough for one of them; of souls for each
    auto piece = FindPiece(thing->ConfigID());
    for (const UseInRecipe& recipe : RecipesWith(thing->ConfigID()))
      if (Serves(recipe.makes) || LeadsOn(recipe))
        count = piece ? std::max(count, recipe.UsesUp()) : count + recipe.UsesUp();
    return count > 0 && IsAmongBest(thing, count, [&](const Ref<NetObject>& other) {
      auto its = FindPiece(other->ConfigID());
      return other->ConfigID() == thing->ConfigID() ||
          (piece && its && piece->EquipType == "Wing" && IsWingOf(*its, piece->Rank));
    });
  }
};
REGISTER(ForRecipes);
}  // namespace
