#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/drops.h"
#include "sandbox/answers/forge/luck.h"
#include "sandbox/world/tables.h"
#include "tables/npcs.h"

namespace sandbox {

// What beasts have swallowed: whoever fells one that is about as strong as he is finds a treasure beside it now and then,
// of a kind that he has a use for already.

namespace {
struct Hoard { int level; std::vector<int> things; int home = 0; };  // home: the place where beasts have swallowed little else
std::vector<int> Pieces(int first, int last) {  // of pictures, and now and then torn pages
  std::vector<int> things(10, 2181000);
  for (int page = first; page <= last; ++page) for (int piece = 1; piece <= 10; ++piece) things.push_back(20291000 + page * 100 + piece);
  return things;
}
constexpr int terraces = 1034;
const std::vector<Hoard>& Hoards() {
  static const std::vector<Hoard> hoards{
      {12, {20320091, 20320091, 20320003, 20320004, 20320005}},                                  // souls, and their dust
      {19, {20330011, 20330021, 20330031, 20330041, 20330052, 20330062, 20339001, 20339001}},    // runes
      {26, {20224012, 20224013, 20224013, 20224014}},  // for relics
      {27, {20294001, 20294001, 20294011, 20294011, 20294011, 20294012, 20294013}},               // parts of shields
      {26, {20216001, 20216001, 20216001, 20210065}},                                           // for wings
      {27, {20298001, 20298011, 20298011, 20298011, 20298012, 20298012, 20298013}},               // for dragons
      {28, {20320092, 20330012, 20330022, 20330032, 20330073, 20330083, 20330113, 20339002}},
      {32, Pieces(1, 5)},
      {34, {20296113, 20296123, 20296133, 20296143, 20296153, 20296114, 20296124, 20296134, 20296144, 20296154, 20296091, 20296091, 20296091, 20296011}, terraces},  // for great beasts
      {36, {20298002, 20298012, 20298012, 20298013}},
      {36, Pieces(6, 10)},
      {36, {20295001, 20295001, 20295001, 20295002, 20295010}},  // for weapons with names
      {38, {20320093, 20330014, 20330024, 20330094, 20330104, 20330123, 20330133, 20339003}},
      {38, {20296114, 20296124, 20296134, 20296144, 20296154, 20296115, 20296125, 20296135, 20296145, 20296155, 20296092, 20296011}},
      {38, {20293001, 20293002, 20293002, 20293011, 20293011, 20293012, 20293013, 20293014}}};
  return hoards;
}
}  // namespace

ANSWERS {
  When(Killed, [](SceneObject& who, SceneObject* by) {
    constexpr double usual = 0.08, atHome = 0.2;
    constexpr int tooWeak = 10;  // levels below him
    auto* killer = dynamic_cast<Player*>(by);
    Ref<Scene> here = who.scene.Get();
    if (!killer || !killer->client || !here || who.configId == 0 || who.Int("Level") + tooWeak < killer->Int("Level")) return;
    std::vector<const Hoard*> fits;
    for (const Hoard& hoard : Hoards()) if (killer->Int("Level") >= hoard.level) fits.push_back(&hoard);
    auto home = std::ranges::find_if(fits, [&](const Hoard* hoard) { return hoard->home == here->row.id; });
    const double rate = home == fits.end() ? usual : atHome;
    if (home != fits.end()) fits = {*home};
    if (fits.empty() || Roll(1, 1000) > int(rate * 1000)) return;
    const auto& things = fits[size_t(Roll(0, int(fits.size()) - 1))]->things;
    Drop(*here, here->place.OnGround(who.at.x, who.at.z), things[size_t(Roll(0, int(things.size()) - 1))], 1, killer->guid);
  });
}

}  // namespace sandbox
