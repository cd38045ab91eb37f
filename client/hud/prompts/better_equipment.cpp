#include "hud/prompts/better_equipment.h"

#include "core/texts/language.h"
#include "core/texts/markup.h"
#include "hud/prompts/known_gear.h"
#include "net/net_object_manager.h"
#include "tables/forge.h"
#include "tables/items.h"
#include "tables/property_texts.h"
#include "tables/suits.h"
#include "things/equip_check.h"
#include "things/things.h"
#include "things/worn_things.h"

Row<EquipMainCfg> BetterEquipment::RowOf(const Ref<NetObject>& piece) {
  return piece ? FindPiece(piece->ConfigID()) : nullptr;
}

bool BetterEquipment::IsForPlayer(const Ref<NetObject>& piece) {
  constexpr int forAll = 99;
  Row<EquipMainCfg> row = RowOf(piece);
  return row && (row->Prof == forAll || row->Prof == MainPlayer()->GetPropInt("Prof"));
}

Equip_Type BetterEquipment::TypeOf(const Ref<NetObject>& piece) {
  Row<EquipMainCfg> row = RowOf(piece);
  const bool mayWear = EquipCheck::MissingPoints(piece) == 0 &&
      MainPlayer()->GetPropInt("TransferProfessionLevel") >= piece->GetPropInt("ProfRank") && row &&
      MainPlayer()->GetPropInt("Level") >= row->NeedLevel;
  return mayWear ? Equip_Type::Wear : Equip_Type::See;
}

static int64_t PowerInIt(const Ref<NetObject>& worn) {  // of its washed lines and gems, which would stay behind
  Row<EquipMainCfg> row = BetterEquipment::RowOf(worn);
  std::vector<int64_t> gems;
  for (const char* place : {"Jewel0", "Jewel1", "Jewel2", "Jewel3"})
    if (auto gem = GameItemUtil::GetItemMainCfg(worn->GetPropInt(place)))
      for (int64_t packed : {gem->AddProp0, gem->AddProp1, gem->AddProp2}) if (packed > 0) gems.push_back(packed);
  const int64_t washed = row ? worn->GetPropLong("FightPower") - row->EquipScore : 0;
  return std::max<int64_t>(0, washed) + GameItemUtil::GetFightPowerByPropList(gems);
}
static int64_t PowerOfSuit(const Ref<NetObject>& worn) {  // that ends without it
  Row<EquipMainCfg> row = BetterEquipment::RowOf(worn);
  const int level = worn->GetPropInt("SuitLevel");
  auto bonuses =
      row && row->SuitID > 0 ? ConfigManager::Get<EquipSuitCfgLoader>()->GetConfig(row->SuitID, level) : nullptr;
  Ref<NetView> all = NetObjectManager::GetView(VIEW_ID_EQUIP);
  if (!bonuses || !all) return 0;
  int pieces = 0;
  all->EnumerateOcuppied([&](int, const Ref<NetObject>& other) {
    Row<EquipMainCfg> its = BetterEquipment::RowOf(other);
    pieces += its && its->SuitID == row->SuitID && other->GetPropInt("SuitLevel") == level;
    return true;
  });
  int64_t power = 0;
  for (const EquipSuit& bonus : *bonuses)
    if (bonus.SuitCount == pieces) power += GameItemUtil::GetFightPowerByPropList(bonus.Props());
  return power;
}
int BetterEquipment::GradeAsWorn(const Ref<NetObject>& worn) {
  constexpr int hand = 1;
  const int grade = worn->GetPropInt("Grade"),
            place = GameItemUtil::GetIDforEquipType(worn->GetPropString("EquipType"));
  const double share =
      place == hand ? 0 : SmithyShare(place, worn->GetPropInt("godw_lvl"), worn->GetPropInt("insp_level"));
  return int(grade * (1 + share)) + int(PowerInIt(worn) + PowerOfSuit(worn));
}

bool BetterEquipment::WouldWeaken(const Ref<NetObject>& piece) {
  const int grade = piece->GetPropInt("Grade");
  return std::ranges::any_of(
      EquipCheck::Rivals(piece), [grade](const Ref<NetObject>& rival) { return GradeAsWorn(rival) >= grade; });
}

// ---- the bag

static bool IsListed(const std::vector<IetmPrompt>& prompts, const Ref<NetObject>& piece) {
  return std::ranges::count(prompts, piece, &IetmPrompt::equip) > 0;
}
static bool IsForSamePlace(const Ref<NetObject>& piece, const Ref<NetObject>& other) {
  return piece->GetPropString("EquipType") == other->GetPropString("EquipType");
}

static void Offer(std::vector<IetmPrompt>& prompts, const Ref<NetObject>& piece) {
  if (BetterEquipment::WouldWeaken(piece)) return;
  const Equip_Type type = BetterEquipment::TypeOf(piece);
  if (EquipCheck::WornRival(piece)) {
    // What he can't wear yet keeps nobody from wearing something now.
    auto listed = std::ranges::find_if(prompts, [&](auto& prompt) {
      return prompt.promitType == PromitType::Equip && prompt.equip && prompt.equipType == type &&
          IsForSamePlace(prompt.equip, piece);
    });
    if (listed != prompts.end()) {
      if (listed->equip->GetPropInt("Grade") >= piece->GetPropInt("Grade")) return;
      prompts.erase(listed);
    }
  }
  prompts.push_back({PromitType::Equip, piece->ConfigID(), piece, type});
}

template <class Visit> static void ForEachIn(E_VIEW_ID_DEF id, Visit visit) {
  if (Ref<NetView> view = NetObjectManager::GetView(id)) view->EnumerateOcuppied([&](int, const Ref<NetObject>& piece) {
    visit(piece);
    return true;
  });
}
static void TellWhatRanOut() {  // whatever he has for that place counts as new
  ForEachIn(VIEW_ID_EQUIP, [](const Ref<NetObject>& worn) {
    if (!EquipCheck::HasRunOut(worn) || KnownGear::Has(worn)) return;
    GameItemUtil::ShowSystemMessageByLanguage("lent_ran_out", {Markup(GameItemUtil::GetItemName(worn->ConfigID()))});
    ForEachIn(VIEW_ID_EQUIP_BAG, [&](const Ref<NetObject>& own) {
      if (IsForSamePlace(own, worn) && EquipCheck::CanWear(own)) KnownGear::Forget(own);
    });
  });
}

void BetterEquipment::OfferRestFor(const Ref<NetObject>& gone) {
  if (!GameItemUtil::IsPlayerEquip(gone->ConfigID()) || EquipCheck::WornRival(gone)) return;
  ForEachIn(VIEW_ID_EQUIP_BAG, [&](const Ref<NetObject>& own) {
    const bool isLesser = own->GetPropInt("Grade") < gone->GetPropInt("Grade");
    if (isLesser && IsForSamePlace(own, gone) && EquipCheck::CanWear(own)) KnownGear::Forget(own);
  });
}

void BetterEquipment::LookThroughBag(std::vector<IetmPrompt>& prompts) {
  TellWhatRanOut();
  KnownGear::AddWorn();
  for (IetmPrompt& prompt : prompts)
    if (prompt.promitType == PromitType::Equip && prompt.equip) prompt.equipType = TypeOf(prompt.equip);
  std::vector<Ref<NetObject>> fresh;
  ForEachIn(VIEW_ID_EQUIP_BAG, [&](const Ref<NetObject>& piece) {
    if (IsForPlayer(piece) && GameItemUtil::IsPlayerEquip(piece->ConfigID()) && !EquipCheck::HasRunOut(piece) &&
        !KnownGear::Has(piece) && !IsListed(prompts, piece))
      fresh.push_back(piece);
  });
  std::ranges::stable_sort(
      fresh, std::greater(), [](const Ref<NetObject>& piece) { return piece->GetPropInt("Grade"); });
  for (auto& piece : fresh) {
    Offer(prompts, piece);
    const bool isWeighed = piece->GetPropInt("Grade") > 0;  // the server tells its grade a little later
    if (isWeighed && !IsListed(prompts, piece)) KnownGear::Add(piece);
  }
}
