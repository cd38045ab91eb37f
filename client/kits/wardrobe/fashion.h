#pragma once  // To know the pieces of fashion, and which of them the player wears: Fashion
#include <array>

#include "records/wardrobe.h"
#include "tables/equipment.h"
#include "ui/widgets/widget_of.h"

// Clothes, weapons, trails and wings that players wear over their gear for the look. The four names are the kinds of
// pieces, and also the player's properties with the worn piece.
namespace Fashion {
constexpr std::array<const char*, 4> Places{"FashionCloth", "FashionWeapon", "FashionFoot", "FashionWing"};
std::string TitleOf(std::string_view place);                        // "" for an unknown place
std::vector<Row<EquipMainCfg>> Catalogue(std::string_view place);  // all pieces that the player could wear there

int TimesOf(int fashion);                  // how often the player has added it to the wardrobe, up to Fashions::Most
bool IsWorn(int fashion);
bool MayResolve(const Ref<NetObject>& thing);  // true if the wardrobe doesn't need it any more
void ShowTimes(const std::array<Ref<Rect>, 3>& gems, int fashion);  // for the part fashion_gems
}  // namespace Fashion
