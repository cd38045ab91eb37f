#pragma once  // To know the pieces of fashion, and which the player wears: Fashion
#include <array>

#include "records/wardrobe.h"
#include "tables/equipment.h"
#include "ui/widgets/widget_of.h"

// Clothes, weapons, trails and wings that are worn for their looks, over everything else. The four words are the kinds
// of the pieces, and the player's properties with what he wears of each.
namespace Fashion {
constexpr std::array<const char*, 4> Places{"FashionCloth", "FashionWeapon", "FashionFoot", "FashionWing"};
std::string TitleOf(std::string_view place);                        // "" for another word
std::vector<Row<EquipMainCfg>> Catalogue(std::string_view place);  // all that the player could wear there

int TimesOf(int fashion);                  // that he has given it to his wardrobe, up to Fashions::Most
bool IsWorn(int fashion);
bool MayResolve(const Ref<NetObject>& thing);  // his wardrobe has no more use for it
void ShowTimes(const std::array<Ref<Rect>, 3>& gems, int fashion);  // the part fashion_gems
}  // namespace Fashion
