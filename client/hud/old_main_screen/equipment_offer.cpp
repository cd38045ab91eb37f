/*
 * Finds pieces in the bag that beat what the player wears and offers them in one frame, in the
 * order they were found. New pieces arrive in OnBag without a grade and wait in waiting_ until
 * OnUpdate sees the grade and passes them to Consider, which puts the winners into offered_. The
 * frame shows offered_[0], so code that may change the front of that list has to call Show
 * afterwards. buttons_ runs beside offered_ and is keyed by the raw pointer of the piece.
 */
#include "hud/old_main_screen/equipment_offer.h"

#include "core/panels.h"
#include "hud/prompts/better_equipment.h"
#include "records/things.h"
#include "things/equip_check.h"
#include "things/gear_values.h"
#include "ui/items/tips_util.h"
#include "things/worn_things.h"
#include "ui/items/quality.h"
#include "ui/motion/on_show.h"

REGISTER(EquipmentOffer);

// Remembers that the bag has been searched. That happens once per run of the game.
class FirstEquipmentSearch : public ManagerTemplate<FirstEquipmentSearch> {
 public:
  bool isDone = false;
};
REGISTER(FirstEquipmentSearch);

using BetterEquipment::IsForPlayer;
using BetterEquipment::RowOf;

// Wear if the player may put the piece on now, otherwise See
static Equip_Type ButtonFor(const Ref<NetObject>& piece) {
  // The rank counts only for a piece whose Prof equals the player's; with any other value ProfRank
  // isn't looked at.
  const bool isOwn = piece->GetPropInt("Prof") == MainPlayer()->Get(prop::Prof);
  const bool isTooHigh = isOwn && piece->GetPropInt("ProfRank") > MainPlayer()->Get(prop::TransferProfessionLevel);
  const auto lacks = [&](const char* need) { return EquipCheck::Missing(piece->GetPropInt(need)) >= 1; };
  return lacks("NeedProp0") || lacks("NeedProp1") || isTooHigh ? Equip_Type::See : Equip_Type::Wear;
}

void EquipmentOffer::SetUp(const Manifest& widgets) {
  ui = widgets;
  SetBtnClick(ui.m_equipBtn, {this, &EquipmentOffer::Wear});
  SetBtnClick(ui.m_equipExit, {this, &EquipmentOffer::ShowNext});
}
void EquipmentOffer::Follow() {
  Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG), worn = NetObjectManager::GetView(VIEW_ID_EQUIP);
  // Ends the earlier subscriptions first, otherwise a second call would handle each change twice.
  views_.EndAll();
  if (bag && worn) {
    // exchange reads the flag and sets it in one step. It is reached only when both views exist,
    // so a call that comes too early leaves the search for the next one.
    if (!std::exchange(FirstEquipmentSearch::Instance()->isDone, true))
      bag->EnumerateOcuppied([&](int, Ref<NetObject> piece) {
        if (IsForPlayer(piece)) Consider(piece);
        return true;
      });
    views_.Listen(bag, {this, &EquipmentOffer::OnBag});
    views_.Listen(worn, {this, &EquipmentOffer::OnWorn});
  }
  Show();
}

void EquipmentOffer::OnUpdate() {
  const size_t before = waiting_.size();
  // The predicate also does the work: once the grade is there it calls Consider, then returns true
  // to drop the piece. Consider must therefore never change waiting_, which is being walked here.
  std::erase_if(waiting_,
      [&](const Ref<NetObject>& piece) { return piece->Get(prop::Grade) > 0 ? Consider(piece), true : false; });
  if (waiting_.size() != before) Show();
}

void EquipmentOffer::Consider(const Ref<NetObject>& piece) {
  Row<EquipMainCfg> row = RowOf(piece);
  if (!row) return;
  const Ref<NetObject> worn = NetObjectManager::GetNetObject(VIEW_ID_EQUIP, PlaceToWear(piece));
  // An empty slot counts as grade 0, and a tie isn't an improvement: against a worn 300, a piece
  // of 300 is refused and one of 301 goes on.
  if ((worn ? GradeOf(worn) : 0) >= GradeOf(piece)) return;
  auto rival =
      std::ranges::find_if(offered_, [&](auto& other) { return other->Get(prop::EquipType) == row->EquipType; });
  if (rival == offered_.end()) {
    offered_.push_back(piece);
  } else if (GradeOf(*rival) < GradeOf(piece)) {
    // The entry must go before the Ref is replaced, as its key is the old piece's address. The
    // better piece then takes over the place in the queue.
    buttons_.erase(rival->get());
    *rival = piece;
  } else {
    return;
  }
  buttons_.emplace(piece.get(), ButtonFor(piece));
}

void EquipmentOffer::Show() {
  SetActive(ui.m_equipReplace, !offered_.empty());
  // ShowNext and OnWorn remove pieces from offered_ alone; entries they leave in buttons_ are
  // cleared here once no offer remains.
  if (offered_.empty()) return buttons_.clear();
  const Ref<NetObject>& piece = offered_[0];
  FillSlot({ui.m_equipIcon, {}, ui.m_equipFrame, {}, {}, ui.m_equipStar}, piece);
  SetTextForColor(
      ui.m_equipName, GameItemUtil::GetLanguage(Format("name_{0}", {piece->ConfigID()})), piece->Get(prop::Color));
  SetText(
      ui.m_equipBtnName, GameItemUtil::GetLanguage(buttons_[piece.get()] == Equip_Type::Wear ? "Tips_9" : "Tips_10"));
}
void EquipmentOffer::ShowNext() {
  if (!offered_.empty()) offered_.erase(offered_.begin());
  Show();
}
void EquipmentOffer::Wear() {
  if (offered_.empty()) return;
  // A copy, not a reference, because ShowNext erases the element at the end of this method.
  const Ref<NetObject> piece = offered_[0];
  Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
  if (buttons_[piece.get()] == Equip_Type::See) OpenPanel("BackSelectPanel");
  else if (bag && bag->IndexOf(piece) > 0)
    Send(MoveThing{.from = VIEW_ID_EQUIP_BAG,
        .thing = piece,
        .to = VIEW_ID_EQUIP,
        .place = GameItemUtil::GetIDforEquipType(piece->Get(prop::EquipType))});
  ShowNext();
}
void EquipmentOffer::ShowTips() {
  if (!offered_.empty()) TipsUtil::OnlyShowTipsByNetObj(offered_[0]);
}

void EquipmentOffer::OnBag(Ref<NetView>, NetViewChangeTypes change, int, int, Ref<NetObject> thing) {
  if (change == NetViewChangeTypes::Add && IsForPlayer(thing) && thing->Get(prop::Grade) <= 0)
    waiting_.push_back(thing);
  if (change != NetViewChangeTypes::Remove) return;
  // The piece may leave the bag before its grade has come, so it is taken out of the waiting list
  // as well as the offers.
  std::erase(waiting_, thing);
  buttons_.erase(thing.get());
  if (std::erase(offered_, thing) > 0) Show();
}
void EquipmentOffer::OnWorn(Ref<NetView>, NetViewChangeTypes change, int, int, Ref<NetObject> thing) {
  Row<EquipMainCfg> row = RowOf(thing);
  if (change == NetViewChangeTypes::Move || !row) return;
  if (const int sound = change == NetViewChangeTypes::Add ? row->WearSound : row->UnloadSound; sound > 0)
    PlayAudio(sound);
  if (change != NetViewChangeTypes::Add) return;
  // Compared by ConfigID, not by object, so the offer also ends when the player puts on another
  // piece of the same kind.
  auto same = std::ranges::find(offered_, thing->ConfigID(), [](auto& piece) { return piece->ConfigID(); });
  if (same != offered_.end()) {
    offered_.erase(same);
    Show();
  }
}
