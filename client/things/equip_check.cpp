#include "things/equip_check.h"

#include "core/texts/language.h"
#include "core/texts/markup.h"
#include "net/server_time_manager.h"
#include "net/subscriptions.h"
#include "net/things_in.h"
#include "platform/scene/manager.h"
#include "records/role.h"
#include "records/skills.h"
#include "records/things.h"
#include "tables/equipment.h"
#include "tables/homes.h"
#include "tables/properties.h"
#include "tables/property_texts.h"
#include "tables/transfers.h"
#include "tables/tricks.h"
#include "things/gear_grade.h"
#include "things/gear_values.h"
#include "things/gold_in_words.h"
#include "things/marks.h"
#include "things/spare.h"
#include "things/things.h"
#include "things/worn_things.h"

using GameItemUtil::GetLanguage;
using GameItemUtil::GetLanguageThenFormat;

static Row<EquipMainCfg> RowOf(const Ref<NetObject>& piece) { return piece ? FindPiece(piece->ConfigID()) : nullptr; }
static Ref<NetObject> Worn(int place) { return NetObjectManager::GetNetObject(VIEW_ID_EQUIP, place); }
static bool IsForPlayer(const EquipMainCfg& row) {
  return row.Prof == 99 || row.Prof == MainPlayer()->GetPropInt("Prof");
}
constexpr int weaponPlace = 1;

// ---- what is missing

static std::string PropertyOf(int need) {
  auto row = ConfigManager::Get<RolePropCfgLoader>()->GetConfigInfo(GameItemUtil::GetPropertyType(need));
  return row ? row->Property : "";
}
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
  if (!row || !IsForPlayer(*row) || MainPlayer()->GetPropInt("TransferProfessionLevel") < row->ProfRank) return false;
  if (MainPlayer()->GetPropInt("PropPoint") < MissingPoints(piece)) return false;
  const int64_t end = row->IsAddTime > 0 ? piece->GetPropLong("EnableTime") : 0;
  return (end <= 0 || end >= ServerTimeManager::GetServerTime()) && MainPlayer()->GetPropInt("Level") >= row->NeedLevel;
}

bool EquipCheck::KnowsStyleFor(int weaponType) {
  const auto isFor = [&](int style) {
    auto row = ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(style);
    return row && row->WeaponType == weaponType;
  };
  for (const KnownStyles& known : KnownStyles::Of(MainPlayer())) if (isFor(known.style)) return true;
  return isFor(MainPlayer()->GetPropInt("Faction"));
}

bool EquipCheck::IsForHisStyles(const Ref<NetObject>& piece) {
  auto row = RowOf(piece);
  return !row || row->WeaponType == 0 || KnowsStyleFor(row->WeaponType);
}
std::string EquipCheck::Reservation(const Ref<NetObject>& piece) {
  auto row = RowOf(piece);
  if (!row || (!GameItemUtil::IsPlayerEquip(row->ID) && !GameItemUtil::IsFashion(row->ID))) return "";
  if (!IsForPlayer(*row)) return GetLanguage("system_91000013");
  if (MainPlayer()->GetPropInt("Level") < row->NeedLevel)
    return GetLanguageThenFormat("PanelTextTools_131", {row->NeedLevel});
  return IsForHisStyles(piece) ? "" : GetLanguage("weapon_needs_style");
}

std::string EquipCheck::ReservationToBuy(const Ref<NetObject>& piece) {
  if (const std::string reservation = Reservation(piece); !reservation.empty()) return reservation;
  if (GameItemUtil::IsPlayerEquip(piece->ConfigID())) {
    if (!WouldStrengthen(piece)) return GetLanguage("worn_as_good");
    return HasAsGoodUnworn(piece) ? GetLanguage("has_as_good") : "";
  }
  const E_VIEW_ID_DEF home = HomeOf(piece->ConfigID());
  const bool isSet = home == VIEW_ID_STAMP_BAG || home == VIEW_ID_SOUL_BAG;
  return isSet && IsSpare(piece) ? GetLanguage("set_as_good") : "";
}
std::string EquipCheck::QuestionToBuy(const std::string& question, int thing) {
  const std::string reservation = ReservationToBuy(NetObjectManager::CreateClientObject(thing));
  return reservation.empty() ? question : question + "\n" + reservation;
}
void EquipCheck::AskToBuy(int thing, const ThingCount& price, Callback<void()> buy, int grade) {
  Ref<NetObject> piece = New<NetObject>(0, thing);
  if (grade > 0) piece->SetPropInt("Grade", grade);
  const auto reason = grade == GradeUnknown ? &Reservation : &ReservationToBuy;
  if (price.thing == ThingOf(CapitalType::Silver) || reason(piece).empty()) return buy();
  GameItemUtil::CommonMessage(buy, {}, {piece.get(), [piece, price, reason] {
    const std::string reservation = reason(piece);
    const Variant name = Markup(GameItemUtil::GetItemName(piece->ConfigID()));
    const std::string question = GetLanguageThenFormat("gear_to_buy", {name, GoldInWords({price})});
    return reservation.empty() ? "" : question + "\n" + reservation;
  }, "question_changed"});
}

bool EquipCheck::HasRunOut(const Ref<NetObject>& piece) {
  return LentUntil(piece) > 0 && LentUntil(piece) <= ServerTimeManager::GetServerTime();
}

Ref<NetObject> EquipCheck::WornRival(const Ref<NetObject>& piece) {
  const int place = PlaceToWear(piece);
  Ref<NetObject> worn = Worn(place);
  if (place == weaponPlace && worn && WeaponTypeOf(worn) != WeaponTypeOf(piece))
    worn = NetObjectManager::GetNetObject(VIEW_ID_WEAPON_BOX, WeaponTypeOf(piece));
  return worn && !HasRunOut(worn) ? worn : nullptr;
}

std::vector<Ref<NetObject>> EquipCheck::RivalsFor(std::string_view equipType) {
  const int place = GameItemUtil::GetIDforEquipType(equipType);
  std::vector<Ref<NetObject>> rivals{Worn(place)};
  if (place == weaponPlace) for (auto& kept : ThingsIn(VIEW_ID_WEAPON_BOX)) rivals.push_back(kept);
  std::erase_if(rivals, [](const Ref<NetObject>& rival) { return !rival || HasRunOut(rival); });
  return rivals;
}
std::vector<Ref<NetObject>> EquipCheck::Rivals(const Ref<NetObject>& piece) {
  return RivalsFor(piece->GetPropString("EquipType"));
}

// ---- putting on

static void Move(const Ref<NetObject>& piece, E_VIEW_ID_DEF view, int place) {
  Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
  if (!bag || bag->IndexOf(piece) < 1) return;
  Send(MoveThing{.from = VIEW_ID_EQUIP_BAG, .thing = piece, .to = view, .place = place});
  if (Ref<NetObject> old = EquipCheck::WornRival(piece); old && HasWorkIn(old))
    GameItemUtil::ShowSystemMessageByLanguage(
        "worn_keeps_its_work", {Markup(GameItemUtil::GetItemName(old->ConfigID()))});
}
static void MoveToPlace(const Ref<NetObject>& piece) { Move(piece, VIEW_ID_EQUIP, PlaceToWear(piece)); }
static void MoveToBox(const Ref<NetObject>& weapon) { Move(weapon, VIEW_ID_WEAPON_BOX, WeaponTypeOf(weapon)); }
static bool IsOtherWeapon(const Ref<NetObject>& piece) {  // than the one in hand
  Ref<NetObject> worn = Worn(weaponPlace);
  return PlaceToWear(piece) == weaponPlace && worn && WeaponTypeOf(worn) != WeaponTypeOf(piece);
}
static void PutOn(const Ref<NetObject>& piece) {
  if (IsOtherWeapon(piece)) {
    MoveToBox(piece);
  } else {
    MoveToPlace(piece);
  }
}

static bool IsOfSuit(const Ref<NetObject>& worn) {
  return worn && worn->GetPropInt("SuitID") > 0 && worn->GetPropInt("ForgingID") > 0 &&
      worn->GetPropInt("SuitLevel") > 0;
}
static void CloseTips() { ClosePanel("EquipContrastPanel"); }

static void Replace(const Ref<NetObject>& piece, EquipCheck::From from) {
  const bool fromBag = from == EquipCheck::From::Bag;
  if (IsOfSuit(fromBag ? Worn(PlaceToWear(piece)) : EquipCheck::WornRival(piece)))
    return GameItemUtil::CommonMessage({piece.get(),
                                           [piece, fromBag] {
      if (fromBag) {
        MoveToPlace(piece);
      } else {
        PutOn(piece);
      }
      CloseTips();
    }},
        {piece.get(), [piece, from] {
      return IsOfSuit(from == EquipCheck::From::Bag ? Worn(PlaceToWear(piece)) : EquipCheck::WornRival(piece))
          ? GetLanguage("text_suitchange")
          : "";
    }});
  if (fromBag && PlaceToWear(piece) == weaponPlace) return MoveToBox(piece);  // its tips stay
  PutOn(piece);
  CloseTips();
}

// ---- points that are missing

// Waits until the server has spent the points, and then offers the piece that they were for.
class PointsForPiece : public ManagerTemplate<PointsForPiece> {
 public:
  void Spend(const Ref<NetObject>& piece, const EquipMainCfg& row) {
    std::vector<PointsInto> points;
    for (int need : {row.NeedProp0, row.NeedProp1})
      if (const int missing = EquipCheck::Missing(need)) points.push_back({PropertyOf(need) + "Add", missing});
    if (points.empty()) return;
    piece_ = piece;
    changes_.EndAll();
    changes_.Listen(MainPlayer(), {this, &PointsForPiece::OnPlayerChanged});
    Send(SpendPoints{points});
  }

 private:
  void OnPlayerChanged(Ref<NetObject>, const std::string& name, const Variant& before, const Variant& now) {
    if (name == "PropPoint" && now.GetInt() < before.GetInt()) Offer();  // a new level only brings more
  }
  void Offer() {
    changes_.EndAll();
    Ref<NetObject> piece = std::exchange(piece_, nullptr);
    GameItemUtil::CommonMessage({piece.get(), [piece] { MoveToPlace(piece); }},
        GameItemUtil::NothingToPay(GetLanguage("PanelTextTools_116")));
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
static std::string NeedText(int need, bool whole) {  // all that it asks for, or what the player lacks
  const int missing = EquipCheck::Missing(need);
  if (missing < 1) return "";
  return GetLanguageThenFormat(
      "PanelTextTools_110", {whole ? Variant(GameItemUtil::GetProStr(need)) : Variant(missing), PropertyText(need)});
}
static std::string Both(const std::string& one, const std::string& other) {  // or the only one
  return one + (one.empty() || other.empty() ? "" : GetLanguage("both_needs")) + other;
}
static std::string LackText(int need) {
  const int missing = EquipCheck::Missing(need);
  return missing == 0
      ? ""
      : Colored("words_color_1", GetLanguageThenFormat("PanelTextTools_111", {missing, PropertyText(need)}));
}
static int LevelsFor(int points) {  // as many levels give so many free points
  const int stage = MainPlayer()->GetPropInt("TransferProfessionLevel");
  if (stage < 0 || stage > 2) return 0;
  const int each = 5 + stage;
  return (points + each - 1) / each;
}

static void AskForPoints(const Ref<NetObject>& piece, const EquipMainCfg& row) {
  const int lacking = EquipCheck::MissingPoints(piece) - MainPlayer()->GetPropInt("PropPoint");
  if (lacking > 0) {
    GameItemUtil::TellInWindow(
        GetLanguage("PanelTextTools_109") + Both(NeedText(row.NeedProp0, true), NeedText(row.NeedProp1, true)) +
            LackText(row.NeedProp0) + LackText(row.NeedProp1) +
            GetLanguageThenFormat("PanelTextTools_112", {Markup(Colored("words_color_1", LevelsFor(lacking)))}));
    return CloseTips();
  }
  GameItemUtil::CommonMessage(
      {piece.get(), [piece, &row] { PointsForPiece::Instance()->Spend(piece, row); }}, {}, {piece.get(), [&row] {
    auto colored = [](const std::string& text) { return text.empty() ? text : Colored("words_color_1", text); };
    const std::string needs =
        Both(colored(NeedText(row.NeedProp0, false)), colored(NeedText(row.NeedProp1, false)));
    return GetLanguage("PanelTextTools_113") + needs + GetLanguage("PanelTextTools_114") + needs +
        GetLanguage("PanelTextTools_115");
  }});
}

// ---- whether it may be worn

// Pieces of mounts and companions have screens of their own. True when it is one of those.
static bool OpenOtherScreen(std::string_view kind) {
  if (kind == "MountNecklace" || kind == "MountCloth" || kind == "MountSaddle" || kind == "MountFoot") {
    if (NetObjectManager::GetNetObject(VIEW_ID_MOUNT_BOX, 1)) OpenPanel("RidingEquipPanel");
    return true;
  }
  if (kind != "BeautyCloth" && kind != "BeautyHat" && kind != "BeautyTrousers" && kind != "BeautyShoe") return false;
  Ref<NetObject> ally = NetObjectManager::GetNetObject(VIEW_ID_PET_BOX, 1);  // who goes along, or the first there is
  if (const auto others = ThingsIn(VIEW_ID_PET_BAG); !ally && !others.empty()) ally = others.front();
  if (ally) OpenPanel("BeautyEquipPanel", UILAYER::NORMAL, {ally});
  else GameItemUtil::ShowSystemMessageByLanguage("companion_not_met");
  return true;
}

static void TellStage(const EquipMainCfg& row) {
  auto stage = ConfigManager::Get<TransferProfessionCfgLoader>()->GetTransferProfessionCfg(row.ProfRank);
  if (!stage) return;
  const std::string profession = GetLanguage(Format("profession_{0}_{1}", {row.Prof, row.ProfRank}));
  GameItemUtil::TellInWindow(
      GetLanguageThenFormat("PanelTextTools_117",
          {Markup(Colored("words_color_5", stage->NeedLevel)), Markup(Colored("words_color_5", row.ProfRank)),
              Markup(Colored("words_color_5", profession))}));
}

void EquipCheck::Wear(const Ref<NetObject>& piece, From from) {
  auto row = RowOf(piece);
  if (!row) return;
  using namespace GameItemUtil;
  if (row->IsAddTime == 1 && piece->GetPropLong("EnableTime") <= ServerTimeManager::GetServerTime())
    return ShowSystemMessageByLanguage("text_ui_wing_equip");
  if (from == From::Bag && OpenOtherScreen(row->EquipType)) return;
  if (!IsForPlayer(*row)) return ShowSystemMessageByLanguage("system_91000013");
  if (MainPlayer()->GetPropInt("Level") < row->NeedLevel)
    return ShowSystemMessageByLanguage("PanelTextTools_131", {row->NeedLevel});
  const bool asksStage = from == From::Bag || row->Prof != 99;
  if (asksStage && MainPlayer()->GetPropInt("TransferProfessionLevel") < row->ProfRank) return TellStage(*row);
  if (MissingPoints(piece) > 0) {
    AskForPoints(piece, *row);
  } else {
    Replace(piece, from);
  }
}
