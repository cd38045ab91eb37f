/*
 * Gathers short localized texts for what has been done to an object, read from its properties.
 * WorkIn collects the marks of the work itself, and MarksOf puts one for being worn in front of
 * them. Both yes-or-no questions only test these lists for emptiness, so a mark added to WorkIn
 * changes their answers too.
 */
#include "things/marks.h"

#include <algorithm>
#include <cmath>

#include "core/texts/language.h"
#include "net/net_view.h"
#include "records/equipment.h"
#include "records/piece_work.h"
#include "tables/equipment.h"
#include "things/worn_things.h"

using GameItemUtil::GetLanguage;
using GameItemUtil::GetLanguageThenFormat;

std::vector<std::string> SmithyMarks(const std::function<double(const char* property)>& valueOf) {
  std::vector<std::string> marks;
  for (const char* property : PieceWork) {
    const double value = valueOf(property);
    // The wing talent is multiplied by 100 before rounding: 0.25 is shown as 25, while 0.004
    // rounds to 0 and leaves no mark.
    const int shown = int(std::lround(std::string_view(property) == WingTalent ? 100 * value : value));
    if (shown > 0) marks.push_back(GetLanguageThenFormat(std::string("mark_") + property, {shown}));
  }
  return marks;
}

static std::vector<Mark> WorkIn(const Ref<NetObject>& thing) {
  static constexpr int64_t rising[] = {VIEW_ID_SOUL_BOX, VIEW_ID_SOUL_BAG, VIEW_ID_STAMP_BOX, VIEW_ID_STAMP_BAG};
  std::vector<Mark> marks;
  const bool hasLevel = std::ranges::count(rising, thing->ID()) > 0;
  const int level = hasLevel ? thing->GetPropInt("Level") : thing->GetProperty("GodBeastEquipmentLevel").GetInt();
  // In the four views listed above level 1 counts as untouched, so their mark begins at 2;
  // elsewhere it begins at 1.
  if (level > (hasLevel ? 1 : 0)) marks.push_back({GetLanguageThenFormat("parting_raised", {level})});
  const auto valueOf = [&](const char* property) { return thing->GetProperty(property).GetDouble(); };
  for (const std::string& mark : SmithyMarks(valueOf)) marks.push_back({mark});
  if (WashedLines::Of(thing).Count() > 0) marks.push_back({GetLanguage("parting_washed"), true});
  if (thing->GetProperty("SuitLevel").GetInt() > 0) {
    auto row = FindPiece(thing->ConfigID());
    // Any SuitLevel above 0 gives the mark, but it holds only if the table has a row with a SuitID
    // above 1.
    marks.push_back({GetLanguage("parting_epic"), row && row->SuitID > 1});
  }
  if (GameItemUtil::EquipJudge(thing)) marks.push_back({GetLanguage("parting_gems"), true});
  return marks;
}

std::vector<Mark> MarksOf(const Ref<NetObject>& thing) {
  static constexpr int64_t worn[] = {VIEW_ID_EQUIP, VIEW_ID_WEAPON_BOX, VIEW_ID_SOUL_BOX, VIEW_ID_STAMP_BOX,
      VIEW_ID_GODBEAST_EQUIP_BOX, VIEW_ID_MOUNT_EQUIP_BOX};
  std::vector<Mark> marks = WorkIn(thing);
  if (std::ranges::count(worn, thing->ID()) > 0) marks.insert(marks.begin(), Mark{GetLanguage("parting_worn")});
  return marks;
}
bool WouldBeMissed(const Ref<NetObject>& thing) { return !MarksOf(thing).empty(); }
bool HasWorkIn(const Ref<NetObject>& thing) { return !WorkIn(thing).empty(); }
