/*
 * Decides whether the player can wear a piece and what it would replace, and puts it on by sending
 * move requests. Wear stops at the first check that fails. If properties are missing, AskForPoints
 * offers to spend free points; PointsForPiece then sends them, waits until PropPoint changes and
 * offers the piece again. If nothing is missing, Replace moves the piece, after a question when a
 * suit piece would give way. All these moves go through Move.
 */
#include "things/equip_check.h"

#include "core/texts/language.h"
#include "net/server_time_manager.h"
#include "net/subscriptions.h"
#include "net/things_in.h"
#include "platform/scene/manager.h"
#include "records/role.h"
#include "records/things.h"
#include "tables/equipment.h"
#include "tables/mounts.h"
#include "tables/properties.h"
#include "tables/property_texts.h"
#include "tables/transfers.h"
#include "things/gear_values.h"
#include "things/things.h"
#include "things/worn_things.h"

using GameItemUtil::GetLanguage;
using GameItemUtil::GetLanguageThenFormat;

static Row<EquipMainCfg> RowOf(const Ref<NetObject>& piece) { return piece ? FindPiece(piece->ConfigID()) : nullptr; }
static Ref<NetObject> Worn(int place) { return NetObjectManager::GetNetObject(VIEW_ID_EQUIP, place); }
static bool IsForPlayer(const EquipMainCfg& row) { return IsForProfession(row.Prof, MainPlayer()->Get(prop::Prof)); }
constexpr int weaponPlace = 1;

// ---- missing properties

static std::string PropertyOf(int need) {
  auto row = ConfigManager::Get<RolePropCfgLoader>()->GetConfigInfo(GameItemUtil::GetPropertyType(need));
  return row ? row->Property : "";
}
// A need holds a property and its value in one number. The property counts together with its "Add"
// part, into which Spend puts points. With 120 needed, 80 in the property and 30 in "Add", 120 -
// 80 - 30 leaves 10 missing. A need of 0 or an unknown property gives 0, and so does a surplus.
int EquipCheck::Missing(int need) {
  const std::string property = need > 0 ? PropertyOf(need) : "";
  if (property.empty()) return 0;
  return std::max(0,
      GameItemUtil::GetPropertyValue(need) - MainPlayer()->GetPropInt(property) -
          MainPlayer()->GetPropInt(property + "Add"));
}
int EquipCheck::MissingPoints(const Ref<NetObject>& piece) {
  auto row = RowOf(piece);
  return row ? Missing(row->NeedProp0) + Missing(row->NeedProp1) : 0;
}

bool EquipCheck::CanWear(const Ref<NetObject>& piece) {
  auto row = RowOf(piece);
  if (!row || !IsForPlayer(*row) || MainPlayer()->Get(prop::TransferProfessionLevel) < row->ProfRank) return false;
  // Missing properties don't rule a piece out if the free points cover them: with 10 missing and
  // 12 free it passes, though Wear will first ask to spend them.
  if (MainPlayer()->Get(prop::PropPoint) < MissingPoints(piece)) return false;
  const int64_t end = row->IsAddTime > 0 ? piece->Get(prop::EnableTime) : 0;
  return (end <= 0 || end >= ServerTimeManager::GetServerTime()) && MainPlayer()->Get(prop::Level) >= row->NeedLevel;
}

static bool IsOtherWeapon(const Ref<NetObject>& piece) {  // true if the player holds another kind of weapon
  // With an empty hand the result is false, so PutOn moves the weapon into the hand and not into
  // the weapon box.
  Ref<NetObject> worn = Worn(weaponPlace);
  return PlaceToWear(piece) == weaponPlace && worn && WeaponTypeOf(worn) != WeaponTypeOf(piece);
}
Ref<NetObject> EquipCheck::WornRival(const Ref<NetObject>& piece) {
  return IsOtherWeapon(piece) ? NetObjectManager::GetNetObject(VIEW_ID_WEAPON_BOX, WeaponTypeOf(piece))
                              : Worn(PlaceToWear(piece));
}

Ref<NetObject> EquipCheck::WornLike(const Ref<NetObject>& piece, std::initializer_list<E_VIEW_ID_DEF> containers) {
  const auto kindOf = [](const Ref<NetObject>& one) {
    const int place = PlaceToWear(one);
    // Only weapons carry their type in the pair. The 0 lets other pieces match by place alone.
    return std::pair(place, place == weaponPlace ? WeaponTypeOf(one) : 0);
  };
  for (auto& worn : ThingsIn(containers))
    if (kindOf(worn) == kindOf(piece)) return worn;
  return nullptr;
}


static void Move(const Ref<NetObject>& piece, E_VIEW_ID_DEF view, int place) {
  Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
  // Question windows get here later, when the piece may have left the bag, so its place is looked
  // up just before sending. Less than 1 means that it isn't there.
  if (!bag || bag->IndexOf(piece) < 1) return;
  Send(MoveThing{.from = VIEW_ID_EQUIP_BAG, .thing = piece, .to = view, .place = place});
}
static void MoveToPlace(const Ref<NetObject>& piece) { Move(piece, VIEW_ID_EQUIP, PlaceToWear(piece)); }
static void MoveToBox(const Ref<NetObject>& weapon) { Move(weapon, VIEW_ID_WEAPON_BOX, WeaponTypeOf(weapon)); }
void EquipCheck::PutOn(const Ref<NetObject>& piece) {
  if (IsOtherWeapon(piece)) {
    MoveToBox(piece);
  } else {
    MoveToPlace(piece);
  }
}

static bool IsOfSuit(const Ref<NetObject>& worn) {
  return worn && worn->Get(prop::SuitID) > 0 && worn->Get(prop::ForgingID) > 0 && worn->Get(prop::SuitLevel) > 0;
}
static void CloseTips() { ClosePanel("EquipContrastPanel"); }

static void Replace(const Ref<NetObject>& piece, EquipCheck::From from) {
  const bool fromBag = from == EquipCheck::From::Bag;
  // The piece that would give way depends on the caller: for the bag it is the one in the worn
  // place, for the prompt it is WornRival, which may lie in the weapon box.
  if (IsOfSuit(fromBag ? Worn(PlaceToWear(piece)) : EquipCheck::WornRival(piece)))
    return GameItemUtil::CommonMessage({piece.get(),
                                           [piece, fromBag] {
      // After a yes, a weapon from the bag goes straight into the hand, in place of the suit piece
      // just asked about. Without a question it goes into the weapon box, see below.
      if (fromBag) {
        MoveToPlace(piece);
      } else {
        EquipCheck::PutOn(piece);
      }
      CloseTips();
    }},
        GetLanguage("text_suitchange"));
  if (fromBag && PlaceToWear(piece) == weaponPlace) return MoveToBox(piece);  // the tips stay open
  EquipCheck::PutOn(piece);
  CloseTips();
}

// ---- spending points

// Spends points for a piece, waits for the server, and then offers the piece again.
class PointsForPiece : public ManagerTemplate<PointsForPiece> {
 public:
  void Spend(const Ref<NetObject>& piece, const EquipMainCfg& row) {
    std::vector<PointsInto> points;
    for (int need : {row.NeedProp0, row.NeedProp1})
      if (const int missing = EquipCheck::Missing(need)) points.push_back({PropertyOf(need) + "Add", missing});
    if (points.empty()) return;
    piece_ = piece;
    // Only one piece waits at a time: a second Spend drops the listener of the first. Listening
    // begins before the request is sent, so that the change can't be missed.
    changes_.EndAll();
    changes_.Listen(MainPlayer(), prop::PropPoint, {this, &PointsForPiece::Offer});
    Send(SpendPoints{points});
  }

 private:
  void Offer() {
    // Listening ends first, or later changes of the free points would ask again. piece_ is
    // emptied, and the copy in the callback holds the piece until the answer.
    changes_.EndAll();
    Ref<NetObject> piece = std::exchange(piece_, nullptr);
    GameItemUtil::CommonMessage({piece.get(), [piece] { MoveToPlace(piece); }}, GetLanguage("PanelTextTools_116"));
    CloseTips();
  }
  Ref<NetObject> piece_;
  Subscriptions changes_;
};
REGISTER(PointsForPiece);

static std::string Colored(std::string_view color, const Variant& text) {
  return Format("<color={0}>{1}</color>", {GetLanguage(color), text});
}
static std::string PropertyText(int need) { return GameItemUtil::GetPropertyLanguage(need).value_or(""); }
static std::string NeedText(int need, bool whole) {  // `whole`: the full requirement; otherwise what the player lacks
  const int missing = EquipCheck::Missing(need);
  if (missing < 1) return "";
  return GetLanguageThenFormat(
      "PanelTextTools_110", {whole ? Variant(GameItemUtil::GetProStr(need)) : Variant(missing), PropertyText(need)});
}
static std::string LackText(int need) {
  const int missing = EquipCheck::Missing(need);
  return missing == 0
      ? ""
      : Colored("words_color_2", GetLanguageThenFormat("PanelTextTools_111", {missing, PropertyText(need)}));
}
static int LevelsFor(int points) {  // the number of levels that give this many free points
  const int stage = MainPlayer()->Get(prop::TransferProfessionLevel);
  if (stage < 0 || stage > 2) return 0;
  // Stages 0 to 2 give 5, 6 or 7 points for each level, and the division rounds up: 11 points at
  // stage 1 need (11 + 6 - 1) / 6 = 2 levels.
  const int each = 5 + stage;
  return (points + each - 1) / each;
}

static void AskForPoints(const Ref<NetObject>& piece, const EquipMainCfg& row) {
  // What would still be missing after spending all free points. With 10 missing and 4 free it is
  // 6, and the window only names the levels needed for them. At 0 or less the player can choose to
  // spend.
  const int lacking = EquipCheck::MissingPoints(piece) - MainPlayer()->Get(prop::PropPoint);
  if (lacking > 0) {
    GameItemUtil::TellInWindow(GetLanguage("PanelTextTools_109") + NeedText(row.NeedProp0, true) +
        NeedText(row.NeedProp1, true) + LackText(row.NeedProp0) + LackText(row.NeedProp1) +
        GetLanguageThenFormat("PanelTextTools_112", {Colored("words_color_1", LevelsFor(lacking))}));
    return CloseTips();
  }
  const auto colored = [](const std::string& text) { return text.empty() ? text : Colored("words_color_1", text); };
  const std::string needs = colored(NeedText(row.NeedProp0, false)) + colored(NeedText(row.NeedProp1, false));
  GameItemUtil::CommonMessage({piece.get(), [piece, &row] { PointsForPiece::Instance()->Spend(piece, row); }}, {},
      GetLanguage("PanelTextTools_113") + needs + GetLanguage("PanelTextTools_114") + needs +
          GetLanguage("PanelTextTools_115"));
}

// ---- conditions

// Pieces of mounts and companions have their own screens. Returns true if it has opened one of these.
static bool OpenOtherScreen(std::string_view kind) {
  // The kind alone decides the result: it is true even if the mount's rank is too low or there is
  // no mount. Otherwise Wear would go on to treat it as a piece for the player himself.
  if (kind == "MountNecklace" || kind == "MountCloth" || kind == "MountSaddle" || kind == "MountFoot") {
    constexpr int least = 4;
    const Ref<NetObject> mount = NetObjectManager::GetNetObject(VIEW_ID_MOUNT_BOX, 1);
    const auto row = mount ? ConfigManager::Get<MountAttributeCfgLoader>()->GetConfig(mount->ConfigID()) : nullptr;
    if (row && row->RankLevel >= least) OpenPanel("RidingEquipPanel");
    else if (row) GameItemUtil::ShowSystemMessageByLanguage("RidingPanel_text_16");
    return true;
  }
  if (kind != "BeautyCloth" && kind != "BeautyHat" && kind != "BeautyTrousers" && kind != "BeautyShoe") return false;
  Ref<NetObject> ally = NetObjectManager::GetNetObject(VIEW_ID_PET_BAG, 2);
  if (!ally) ally = NetObjectManager::GetNetObject(VIEW_ID_PET_BOX, 1);  // the player's first ally
  if (ally) OpenPanel("BeautyEquipPanel", UILAYER::NORMAL, {ally});
  return true;
}

static void TellStage(const EquipMainCfg& row) {
  auto stage = ConfigManager::Get<TransferProfessionCfgLoader>()->GetTransferProfessionCfg(row.ProfRank);
  if (!stage) return;
  const std::string profession = GetLanguage(Format("profession_{0}_{1}", {row.Prof, row.ProfRank}));
  GameItemUtil::TellInWindow(GetLanguageThenFormat("PanelTextTools_117",
      {Colored("words_color_5", stage->NeedLevel), Colored("words_color_5", row.ProfRank),
          Colored("words_color_5", profession)}));
}

void EquipCheck::Wear(const Ref<NetObject>& piece, From from) {
  auto row = RowOf(piece);
  if (!row) return;
  using namespace GameItemUtil;
  if (row->IsAddTime == 1 && piece->Get(prop::EnableTime) <= ServerTimeManager::GetServerTime())
    return ShowSystemMessageByLanguage("text_ui_wing_equip");
  if (from == From::Bag && OpenOtherScreen(row->EquipType)) return;
  if (!IsForPlayer(*row)) return ShowSystemMessageByLanguage("system_91000013");
  if (MainPlayer()->Get(prop::Level) < row->NeedLevel)
    return ShowSystemMessageByLanguage("PanelTextTools_131", {row->NeedLevel});
  // From the prompt, pieces with Prof 99 skip the check of the stage; from the bag no piece does.
  const bool asksStage = from == From::Bag || row->Prof != 99;
  if (asksStage && MainPlayer()->Get(prop::TransferProfessionLevel) < row->ProfRank) return TellStage(*row);
  // A single missing point leads to the question, even if the free points are enough. Replace is
  // only reached once both needs are met.
  if (MissingPoints(piece) > 0) {
    AskForPoints(piece, *row);
  } else {
    Replace(piece, from);
  }
}
