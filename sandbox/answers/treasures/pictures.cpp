/*
 * Turns picture pieces from the bag into bits of a mask, one mask for each picture. PlaceOf reads
 * from the item's table row where a piece belongs, and With builds the picture as it would be with
 * that piece, without storing it. The red points, the offers and the request to set a piece all
 * ask With, so they agree on what is still missing. Only the request stores the result, and then
 * calls Grow.
 */
#include "tables/named.h"
#include "tables/pictures.h"

#include "records/pictures.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/worn.h"
#include "sandbox/answers/red_points.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/world/errors.h"
#include "sandbox/world/needs.h"
#include "tables/items.h"

namespace sandbox {

// Pictures of the valley in pieces. Each piece makes the player stronger, and a complete picture adds a bonus.

static int PlaceOf(int thing) {  // returns the picture's number × 1000 plus the piece; 0 if `thing` is no piece
  auto row = GameItemUtil::GetItemMainCfg(thing);
  // CustomArgs holds both numbers in one: 3005 is piece 5 of picture 3. Pieces count from 1, so a
  // remainder of 0 is no piece.
  const int place = row && row->Script == "Qmsht" ? ParseInt(row->CustomArgs) : 0, piece = place % 1000;
  const bool isPiece =
      piece > 0 && ConfigManager::Get<QmshtPropCfgLoader>()->GetDebrisConfigByPageAndIndex(place / 1000, piece);
  return isPiece ? place : 0;
}
// Returns the picture with that piece. None if `thing` is no piece, or the picture has it already.
static std::optional<::Pictures> With(Player& p, int thing) {
  const int place = PlaceOf(thing), page = place / 1000, piece = place % 1000;
  if (place == 0) return {};
  const auto picture = *::Pictures::Find(p, page);
  // Piece 1 is the lowest bit, so piece 5 is 1 << 4, which is 16.
  const int bit = 1 << (piece - 1);
  if (picture.pieces & bit) return {};
  return ::Pictures{.page = page, .pieces = picture.pieces | bit};
}

static Parts PagesThatGrow(Player& p) {
  Parts pages;
  // A picture is listed once for each piece in the bag that fits it, so its number may come up
  // more than once.
  for (auto& [slot, thing] : p.Bag(Pictures).Items())
    if (auto picture = With(p, thing->configId)) pages.push_back(picture->page);
  return pages;
}
template <int colour>
static Parts InAlbum(Player& p) {
  Parts pages = PagesThatGrow(p);
  const auto album = ConfigManager::Get<QmshtPropCfgLoader>()->GetPagesByColor(colour);
  std::erase_if(pages, [&](int page) { return std::ranges::count(album, page) == 0; });
  return pages;
}

ANSWERS {
  constexpr int onPages = 17003, onPieces = 17004, onMenu = 17013, onLoose = 17025, function = 25;
  constexpr int onAlbums[] = {17021, 17022, 17023, 17024};
  LightFor({onPages, onMenu, onLoose}, function, PagesThatGrow);
  LightFor(onAlbums[0], function, InAlbum<1>);
  LightFor(onAlbums[1], function, InAlbum<2>);
  LightFor(onAlbums[2], function, InAlbum<3>);
  LightFor(onAlbums[3], function, InAlbum<4>);
  LightFor(onPieces, function, [](Player& p) {
    Parts pieces;
    for (auto& [slot, thing] : p.Bag(Pictures).Items())
      if (With(p, thing->configId)) pieces.push_back(thing->configId);
    return pieces;
  });
  When(ThingOffered, [](Player& p, int thing, Need& need) {
    if (thing == Named::TornPage) need.Takes(function, 0);
    // PlaceOf is asked first, so that a piece which is set already is still known as a picture
    // piece, with a need of 0.
    if (PlaceOf(thing) > 0) need.Takes(function, With(p, thing) ? 1 : 0);
  });
  When(Growing, [](Player& p, Gains& gains) {
    for (const ::Pictures& picture : ::Pictures::Of(p))
      gains.Add(ConfigManager::Get<QmshtPropCfgLoader>()->GainsOf(picture.page, picture.pieces));
  });
  On<SetPicturePiece>([](Player& p, const SetPicturePiece& wish) {
    Ref<Item> thing = wish.bag == Pictures ? p.Bag(Pictures).SeenAt(wish.piece) : nullptr;
    if (thing && PlaceOf(thing->configId) == 0) return;  // torn pages, which the client sends with "all"
    // This is worked out before the piece leaves the bag, so a piece that the picture has already
    // is refused and not used up.
    const auto picture = thing ? With(p, thing->configId) : std::nullopt;
    if (!picture) return p.Error(NotPossibleNow);
    p.Bag(Pictures).Take(wish.piece);
    ::Pictures::Of(p).Put(*picture);
    Gets(p, "a piece of the picture");
    Grow(p);
  });
}

}  // namespace sandbox
