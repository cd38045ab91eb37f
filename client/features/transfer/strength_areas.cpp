/*
 * Works out how far the main player has come in each area of growth, what to aim for next and how
 * much fight power the area gives. GoalOf hands areas with special goals to functions of their
 * own; for the others it walks the area's goals and joins Count, Needed and Advice for the first
 * unmet one. AlreadyGet tells whether an area has nothing left to reach. A goal is a bare list of
 * numbers whose places differ by area, so those three functions must agree on them. Nothing is
 * cached: each call reads the player's present state.
 */
#include "features/transfer/strength_areas.h"

#include "core/texts/language.h"
#include "net/net_object_manager.h"
#include "net/things_in.h"
#include "records/equipment.h"
#include "records/god_weapons.h"
#include "records/skills.h"
#include "tables/companions.h"
#include "tables/equipment.h"
#include "tables/growth.h"
#include "tables/honours.h"
#include "tables/items.h"
#include "tables/mounts.h"
#include "tables/property_texts.h"
#include "tables/tricks.h"

namespace {
using Goal = std::vector<int>;
// A goal shorter than expected reads as 0 in its last places, so those conditions ask for nothing
// instead of reading past the end.
int At(const Goal& goal, size_t place) { return place < goal.size() ? goal[place] : 0; }

int64_t CountThings(E_VIEW_ID_DEF view, const FitsThing& fits) { return int64_t(ThingsIn(view, fits).size()); }
Row<EquipMainCfg> PieceOf(const Ref<NetObject>& thing) { return FindPiece(thing->ConfigID()); }
bool IsWing(const Ref<NetObject>& thing) { return thing->Get(prop::EquipType) == "Wing"; }

// The bonus in `base`, plus the one that `more` adds.
int64_t Raised(const Ref<NetObject>& thing, const char* base, const char* more) {
  // The base stays packed with its property type; of the second property only the value is added.
  return thing->GetPropLong(base) + GameItemUtil::GetPropertyValue(thing->GetPropLong(more));
}
template <class... Names>
void AddProps(std::vector<int64_t>& props, const Ref<NetObject>& thing, Names... names) {
  (props.push_back(thing->GetPropLong(names)), ...);
}
std::string Words(const std::string& key, int number) {
  return GameItemUtil::GetLanguage(key + std::to_string(number));
}

// ---- the progress towards a goal

int64_t EquipmentLike(const Goal& goal) {  // a goal is: number of pieces, colour, stars
  return CountThings(VIEW_ID_EQUIP, [&](const Ref<NetObject>& thing) {
    const int color = thing->Get(prop::Color);
    // A better colour counts whatever its stars. For the goal 8, 4, 2, a piece of colour 5 without
    // stars counts, one of colour 4 needs two stars. Wings never count.
    return !IsWing(thing) && (color > At(goal, 1) || (color == At(goal, 1) && thing->Get(prop::Star) >= At(goal, 2)));
  });
}
int64_t SuitsLike(const Goal& goal) {
  return CountThings(VIEW_ID_EQUIP, [&](auto& thing) { return thing->Get(prop::SuitLevel) >= At(goal, 1); });
}
int64_t RunesLike(const Goal& goal) {
  // The colour comes first in a goal for runes, unlike in the other areas, where the first place
  // is the number to reach.
  return CountThings(VIEW_ID_STAMP_BOX, [&](auto& thing) { return thing->Get(prop::Color) >= At(goal, 0); });
}
int64_t Enhancement() {
  int64_t levels = 0;
  // The levels belong to the parts recorded for the player, not to the pieces worn there.
  for (const PartLevels& part : PartLevels::Of(MainPlayer())) levels += part.level;
  return levels;
}
int MountColor() {
  Ref<NetView> box = NetObjectManager::GetView(VIEW_ID_MOUNT_BOX);
  Ref<NetObject> mount = box ? box->GetViewObject(1) : nullptr;
  // The colour comes from the table, by the type of the mount in place 1. Without a mount or a row
  // it is 0.
  auto row = mount ? ConfigManager::Get<MountAttributeCfgLoader>()->GetConfig(mount->ConfigID()) : nullptr;
  return row ? row->Color : 0;
}

// The sum of the levels of all gems in worn pieces. Gems in the fourth socket count twice.
int64_t Gems(std::vector<int64_t>* props = nullptr) {
  int64_t levels = 0;
  for (auto& thing : ThingsIn(VIEW_ID_EQUIP)) {
    auto piece = PieceOf(thing);
    if (!piece) continue;
    // Jewel3 is read whatever GemGroove says. With 2 sockets the places are Jewel3, Jewel0 and
    // Jewel1; with 4, Jewel3 is listed twice, for levels and properties alike.
    std::vector<std::string> places{"Jewel3"};
    for (int place = 0; place < piece->GemGroove; ++place) places.push_back("Jewel" + std::to_string(place));
    for (const std::string& place : places) {
      auto gem = GameItemUtil::GetItemMainCfg(thing->GetPropInt(place));
      if (!gem) continue;
      levels += gem->JewelLevel;
      // PowerFrom passes a list to collect the properties; Count only wants the levels.
      if (props) props->insert(props->end(), {gem->AddProp0, gem->AddProp1, gem->AddProp2});
    }
  }
  return levels;
}

Ref<NetObject> Companion(int id) {
  // The box is searched before the bag; null means that the player has this ally in neither.
  for (auto box : {VIEW_ID_PET_BOX, VIEW_ID_PET_BAG})
    if (Ref<NetView> view = NetObjectManager::GetView(box))
      if (Ref<NetObject> found = view->GetViewObjectByID(id)) return found;
  return nullptr;
}
int StageOf(const CommonModelCfg& beauty, const Ref<NetObject>& companion) {
  // A level of 0 is looked up as level 1. Without a row for it the stage is 0.
  auto level = ConfigManager::Get<CommonGrowthUpgradeCfgLoader>()->GetConfig(
      beauty.ActiveID, std::max(1, companion->Get(prop::Level)));
  return level ? level->JieNum : 0;
}
struct BeautyGoal {
  int stage = 0, beauty = 0;
  bool isMet = true;
};
BeautyGoal Beauties(int stage) {  // the first ally below the wanted stage
  BeautyGoal goal;
  for (Row<CommonModelCfg> beauty : ConfigManager::Get<CommonModelCfgLoader>()->GetBeauty()) {
    goal.beauty = beauty->ID;
    Ref<NetObject> companion = Companion(beauty->ID);
    // Allies that the player doesn't have are passed over and leave the stage as it was. With 3
    // wanted and stages 4 and 2, the search ends at the second ally with stage 2. If none is
    // below, the result names the table's last ally.
    if (companion && (goal.stage = StageOf(*beauty, companion)) < stage) return goal.isMet = false, goal;
  }
  return goal;
}

int64_t Count(StrengthArea area, const Goal& goal) {
  switch (area) {
    case StrengthArea::Equipment: return EquipmentLike(goal);
    case StrengthArea::Suits: return SuitsLike(goal);
    case StrengthArea::Enhancement: return Enhancement();
    case StrengthArea::Runes: return RunesLike(goal);
    case StrengthArea::Beauties: return Beauties(At(goal, 0)).stage;
    case StrengthArea::Mount: return MountColor();
    case StrengthArea::Gems: return Gems();
    default: return KnownStyles::Of(MainPlayer()).Count();
  }
}
// Runes keep the wanted number in the second place: 4, 6 means six runes of colour 4 or better.
int64_t Needed(StrengthArea area, const Goal& goal) { return At(goal, area == StrengthArea::Runes ? 1 : 0); }
// The arguments for the area's advice text, in the order it expects. Colours, suits and names
// become words: for equipment, 8, 4, 2 gives 8, the text of equip_color_4, and 2.
std::vector<Variant> Advice(StrengthArea area, const Goal& goal) {
  switch (area) {
    case StrengthArea::Equipment: return {At(goal, 0), Words("equip_color_", At(goal, 1)), At(goal, 2)};
    case StrengthArea::Suits: return {At(goal, 0), Words("equip_suit_", At(goal, 1))};
    case StrengthArea::Runes: return {Words("equip_color_", At(goal, 0)), At(goal, 1)};
    case StrengthArea::Beauties: return {Words("name_", Beauties(At(goal, 0)).beauty), At(goal, 0)};
    default: return {At(goal, 0)};
  }
}

// ---- the fight power so far

int64_t PowerFrom(StrengthArea area) {
  // There are two ways to the result: areas whose things carry a power of their own add it up and
  // return, while the others collect packed properties, which are converted together at the end.
  int64_t power = 0;
  std::vector<int64_t> props;
  switch (area) {
    case StrengthArea::Equipment:
      for (auto& thing : ThingsIn(VIEW_ID_EQUIP))
        if (auto piece = PieceOf(thing); piece && piece->EquipType != "Wing") power += thing->Get(prop::Grade);
      return power;
    case StrengthArea::Suits:
      // The whole grade of a suit piece counts, which the equipment area counts too, so the powers
      // of the areas don't add up to a total.
      for (auto& thing : ThingsIn(VIEW_ID_EQUIP))
        if (auto piece = PieceOf(thing); piece && piece->SuitID > 0 && thing->Get(prop::SuitLevel) > 0)
          power += thing->Get(prop::Grade);
      return power;
    case StrengthArea::Beauties:
      for (auto& ally : ThingsIn({VIEW_ID_PET_BOX, VIEW_ID_PET_BAG})) power += ally->Get(prop::FightPower);
      return power;
    case StrengthArea::Enhancement:
      for (auto& thing : ThingsIn(VIEW_ID_EQUIP)) AddProps(props, thing, "AddProp6", "AddProp7", "AddProp8");
      break;
    case StrengthArea::Runes:
      // Each of a rune's three properties has its raise three places further on; for mounts below
      // it is four.
      for (auto& rune : ThingsIn(VIEW_ID_STAMP_BOX))
        props.insert(props.end(),
            {Raised(rune, "AddProp0", "AddProp3"), Raised(rune, "AddProp1", "AddProp4"),
                Raised(rune, "AddProp2", "AddProp5")});
      break;
    case StrengthArea::Mount:
      if (Ref<NetView> box = NetObjectManager::GetView(VIEW_ID_MOUNT_BOX))
        if (Ref<NetObject> mount = box->GetViewObject(1)) {
          props = {Raised(mount, "AddProp0", "AddProp4"), Raised(mount, "AddProp1", "AddProp5"),
              Raised(mount, "AddProp2", "AddProp6")};
        }
      break;
    // Only the collected properties matter here; the sum of levels is dropped.
    case StrengthArea::Gems: Gems(&props); break;
    default: break;
  }
  return power + GameItemUtil::GetFightPowerByPropList(props);
}

// ---- areas with special goals

StrengthGoal GradeGoal() {
  auto grades = ConfigManager::Get<GradeMainCfgLoader>();
  auto now = grades->GetConfig(MainPlayer()->Get(prop::GradeID));
  // A player without a grade aims for the table's first one. No next grade means that the highest
  // is reached.
  auto next = now                 ? grades->GetConfig(now->NextGradeID)
      : grades->GetData().empty() ? nullptr
                                  : &grades->GetData().front().row;
  // Here `has` is a mere yes or no. The advice names the next grade, or the present one at the
  // top.
  StrengthGoal goal{.has = next ? 0 : 1, .advice = {Words("grade_", next ? next->GradeID : now ? now->GradeID : 0)}};
  auto gains = now ? ConfigManager::Get<GradePropCfgLoader>()->GetConfig(now->GradePropID) : nullptr;
  if (gains) goal.power = GameItemUtil::GetFightPowerByPropList(gains->PropList);
  return goal;
}

Row<EquipMainCfg> WingOfRank(int rank) {
  constexpr int anybody = 99;
  return ConfigManager::Get<EquipMainCfgLoader>()->GetWingCfgByRankAndProf(rank, anybody);
}
Ref<NetObject> WornWing() {
  constexpr int place = 11;
  const Ref<NetView> worn = NetObjectManager::GetView(VIEW_ID_EQUIP);
  return worn ? worn->GetViewObject(place) : nullptr;
}
StrengthGoal WingGoal() {
  const Ref<NetObject> wing = WornWing();
  // The aim is one rank above the worn wings, or rank 1 without any. If the table has none of that
  // rank, the goal is met and the advice names the worn rank: with 5 as the highest, 6 isn't found
  // and 5 is shown.
  const int rank = wing ? wing->Get(prop::Rank) + 1 : 1;
  const bool hasNext = bool(WingOfRank(rank));
  return {.has = hasNext ? 0 : 1,
      .advice = {Words("public_num_", hasNext ? rank : rank - 1)},
      .power = wing ? wing->Get(prop::FightPower) : 0};
}

StrengthGoal GodWeaponGoal() {
  const auto weapons = GodWeapons::Of(MainPlayer());
  // Picks the first weapon that isn't open. If all are, IndexOf gives a negative number and the
  // first weapon is shown, whose open state makes the goal met.
  const GodWeapons shown = weapons[std::max(0, weapons.IndexOf(&GodWeapons::open, 0))];
  std::vector<int64_t> props;
  for (const GodWeapons& weapon : weapons)
    if (weapon.open) props.insert(props.end(), weapon.property.begin(), weapon.property.end());
  return {.has = shown.open,
      .advice = {Words("GodWeaponPanel_", shown.weapon)},
      .power = GameItemUtil::GetFightPowerByPropList(props)};
}

StrengthGoal StyleGoal(const TobestrongCfg& area) {  // knowing one more style is always the next goal
  const int known = KnownStyles::Of(MainPlayer()).Count();
  StrengthGoal goal{.has = known,
      .needs =
          std::max(known + 1, area.typeList.empty() || area.typeList.back().empty() ? 0 : area.typeList.back().back()),
      .advice = {known}};
  for (const KnownStyles& own : KnownStyles::Of(MainPlayer()))
    if (auto style = ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(own.style))
      goal.power += ParseInt(style->Initial);
  return goal;
}
}  // namespace

StrengthGoal GoalOf(const TobestrongCfg& area) {
  // These four don't walk the list of goals, so they are sorted out before the loop.
  const StrengthArea kind{area.BeStrongType};
  if (kind == StrengthArea::Grade) return GradeGoal();
  if (kind == StrengthArea::Wings) return WingGoal();
  if (kind == StrengthArea::GodWeapons) return GodWeaponGoal();
  if (kind == StrengthArea::Styles) return StyleGoal(area);
  StrengthGoal goal;
  for (const Goal& next : area.typeList) {
    // Each goal overwrites the one before, so the first unmet one remains, or the last if all are
    // met.
    goal = {.has = Count(kind, next), .needs = Needed(kind, next), .advice = Advice(kind, next)};
    if (!goal.IsMet()) break;
  }
  goal.power = PowerFrom(kind);
  return goal;
}

bool AlreadyGet(const TobestrongCfg& area) {
  const StrengthArea kind{area.BeStrongType};
  // Areas without a name and the two rings count as done, whatever the player has.
  if (NameOf(kind).empty() || kind == StrengthArea::KingRing || kind == StrengthArea::SpeedRing) return true;
  // A met goal isn't enough: the player must also have a grade, and wings on in the next case.
  if (kind == StrengthArea::Grade) return GradeGoal().IsMet() && MainPlayer()->Get(prop::GradeID) > 0;
  if (kind == StrengthArea::Wings) return WornWing() && WingGoal().IsMet();
  // A negative index means that no weapon is still closed.
  if (kind == StrengthArea::GodWeapons) return GodWeapons::Of(MainPlayer()).IndexOf(&GodWeapons::open, 0) < 0;
  if (area.typeList.empty()) return true;
  const Goal& last = area.typeList.back();
  // The last goal alone decides. Beauties go by isMet, because their count is the stage of a
  // single ally. Styles can be done here, though StyleGoal keeps asking for one more.
  return kind == StrengthArea::Beauties ? Beauties(At(last, 0)).isMet : Count(kind, last) >= Needed(kind, last);
}
