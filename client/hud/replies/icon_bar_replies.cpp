/*
 * Answers server messages and changes in the player's records and bags with panels, questions and
 * replies. OnCreate subscribes to them: changes_ keeps the lasting subscriptions, while bags_
 * keeps those of the bag views and is filled anew whenever a view is added. Activities, bag
 * changes and drugs are passed on to the panel of suggestions through CallPrompts. The equip bag's
 * events also reset isFed_, which lets CheckBeautyAutoEatEquip feed the companion again.
 * TransferMessages keeps its own subscriptions apart from these.
 */
#include "hud/replies/icon_bar_replies.h"

#include <limits>

#include "core/config/system_cfg.h"
#include "core/open_with.h"
#include "hud/prompts/better_equipment.h"
#include "hud/replies/player_document.h"
#include "net/things_in.h"
#include "records/achievements.h"
#include "records/companions.h"
#include "records/curses.h"
#include "records/daily.h"
#include "records/friends.h"
#include "records/skills.h"
#include "records/team.h"
#include "records/transfers.h"
#include "records/weddings.h"
#include "services/team.h"
#include "tables/achievements.h"
#include "tables/equipment.h"
#include "tables/growth.h"
#include "tables/scene_kind.h"
#include "tables/tricks.h"
#include "things/bag_choice.h"
#include "things/worn_things.h"
#include "ui/openings/achievements.h"
#include "ui/openings/messages.h"
#include "ui/openings/rankings.h"

REGISTER(IconBarReplies);
REGISTER(TransferMessages);

using GameItemUtil::CommonMessage;
using GameItemUtil::GetLanguage;

// Calls the panel of suggestions. Opens it first if it is closed, so that the player sees them.
static void CallPrompts(std::string_view operation, const PooledList& args = {}) {
  // The operation is a plain string, so the compiler doesn't notice when the method it names is
  // renamed.
  CallOpen("CityPromptUIPanel", UILAYER::HIGH, operation, args);
}

void IconBarReplies::OnCreate() {
  changes_.Listen<PlayerLooks>({this, &IconBarReplies::OnPlayerInfo});
  changes_.Listen<EmptyRankings>({this, &IconBarReplies::OnRankTopInfo});
  changes_.Listen<PartnerWantsToPart>({this, &IconBarReplies::ShowDivorcePanel});
  changes_.Listen<PartnerWantsTrial>({this, &IconBarReplies::ShowAskCoupleBuyCountPanel});
  changes_.Listen<CurseBegins>({this, &IconBarReplies::OnBeginCurse});
  changes_.Listen<CurseEnds>({this, &IconBarReplies::OnEndCurse});
  changes_.Listen<ReachedDeeds>(player_, {this, &IconBarReplies::OnAchievementRecChange});
  changes_.Listen<RecentContacts>(player_, {this, &IconBarReplies::OnRecentRecChange});
  changes_.Listen<KnownStyles>(player_, {this, &IconBarReplies::OnFactionActiveRecordChange});
  changes_.Listen<TeamMembers>(player_, {this, &IconBarReplies::OnTeamChange});
  changes_.Listen<DailyEvents>(player_, {this, &IconBarReplies::OnActiveTimeChange});
  changes_.Listen(GameEventTypes::OpenDrug, {this, &IconBarReplies::OnopenDrug});
  changes_.Listen(GameEventTypes::NetViewAdd, {this, &IconBarReplies::OnNetViewAdd});
  PooledList none;
  // A bag may be there already, and then its event has passed; running the handler once by hand
  // catches up with it.
  OnNetViewAdd(GameEventTypes::NetViewAdd, none);
}

// ---- server messages

void IconBarReplies::OnPlayerInfo(const PlayerLooks& looks) {
  const Ref<PlayerDocument> player = New<PlayerDocument>(looks.document);
  OpenWith("CheckPlayersPanel", "InitPlayerInfo", {player});
  // Comes second, because it needs the panel that the line before opens. Both calls share one
  // document.
  CallPanel("CheckPlayersPanel", "InitEquipData", {player});
}
void IconBarReplies::OnRankTopInfo(const EmptyRankings& empty) {
  // The page is filled only if the panel did open.
  if (OpenPanel(SeeRankings{.empty = empty.records})) CallPanel("RankMainPanel", "ShowPanelInfo", {0});
}
void IconBarReplies::ShowDivorcePanel(const PartnerWantsToPart& asked) {
  // Makes the callbacks for both buttons. The question is copied into them, because he answers
  // long after this message has been handled.
  const auto answer = [this, question = asked.question](bool agrees) {
    return Callback<void()>(this, [=] { Send(ReplyToParting{agrees, question}); });
  };
  CommonMessage(answer(true), answer(false), GetLanguage("matchmakerPanel_8"));
}
void IconBarReplies::ShowAskCoupleBuyCountPanel() {
  // The partner's id is taken when the question appears, so the answer names the same one even if
  // lover_id changes before he taps.
  const auto answer = [this, partner = player_->Get(prop::lover_id)](bool agrees) {
    return Callback<void()>(this, [=] { Send(AnswerTrialRequest{partner, agrees}); });
  };
  CommonMessage(answer(true), answer(false), GameItemUtil::GetLanguageThenFormat("system_91000211", {"50"}));
}
void IconBarReplies::OnBeginCurse(const CurseBegins& curse) {
  OpenWith("SliderBarPanel", "StartArticel", {double(curse.length / 1000)});
}
void IconBarReplies::OnEndCurse() {
  if (GetPanel("SliderBarPanel")) ClosePanel("SliderBarPanel");
}

void TransferMessages::OnCreate() {
  messages_.Listen<TransferOffered>({this, &TransferMessages::OnClientOpenTransferPanel});
  messages_.Listen<TransferFinished>({this, &TransferMessages::OnClientTransferComplete});
}
void TransferMessages::OnClientTransferComplete() {
  LogInfo("transfer complete.");
  // An alert that stands already is left as it is, whatever it says.
  if (!GetPanel("ErrorMessagePanel"))
    OpenPanel(Alert{.kind = ErrorMessagePanelEnum::ErrorMessagePanelEnumTeamEffect}, UILAYER::HIGH);
}

// ---- changed records

void IconBarReplies::OnAchievementRecChange(
    Ref<NetObject>, const std::string&, Change change, int row, int, const Variant&) {
  constexpr int untold = 8, firstRecharge = 6002;
  // Only a new row is told, and only while no other deed is on show. This also has to come before
  // the row is read, since a removed one couldn't be looked up any more.
  if (change != Change::AddRow || GetPanel(TellOfDeed::Panel)) return;
  const int id = ReachedDeeds::Of(player_)[row].achievement;
  auto achievement = ConfigManager::Get<AchievementMainCfgLoader>()->GetConfig(id);
  // A deed that the table lacks, or one of the class "untold", passes in silence.
  if (!achievement || achievement->LargeClass == untold) return;
  OpenPanel(TellOfDeed{.deed = id}, UILAYER::HIGH);
  // The deed may be there while HasRecharge is still below 1. Then the panel of this very node is
  // told about the recharge directly.
  if (id == firstRecharge && player_->Get(prop::HasRecharge) < 1)
    CallPanel(node->name, "SetInitialRechargeStatus", {true});
}

void IconBarReplies::SetWhisper() {
  bool isUnread = false;
  // A single contact with something unread is enough to light the mark. With no contacts at all it
  // goes dark.
  for (const RecentContacts& who : RecentContacts::Of(player_)) isUnread |= who.unread > 0;
  SetActive(privateChat_, isUnread);
}

// Offers a fighting style that is better than the player's own.
void IconBarReplies::OnFactionActiveRecordChange(
    Ref<NetObject>, const std::string&, Change change, int row, int, const Variant&) {
  constexpr int offered = 1009;
  // The row is read only once it is known to be a new one, because the test stops at the first
  // condition that holds.
  if (change != Change::AddRow || KnownStyles::Of(player_)[row].style != offered) return;
  const auto styles = ConfigManager::Get<TricksMainCfgLoader>();
  auto own = styles->GetConfig(player_->Get(prop::Faction)), other = styles->GetConfig(offered);
  // Only more stars are worth the question: with 3 of his own, a style with 4 is offered and one
  // with 3 isn't.
  if (!own || !other || own->TricksStar >= other->TricksStar) return;
  // There is a callback for his consent alone; when he refuses, nothing is sent.
  CommonMessage({this, [] { Send(TakeOfferedStyle()); }}, GetLanguage("system_92002157"));
}

// Tells the team leader that the team is complete.
void IconBarReplies::OnTeamChange(Ref<NetObject>, const std::string&, Change change, int, int, const Variant&) {
  // Only somebody joining can complete the team, so a member who leaves or changes doesn't open
  // the panel.
  const bool isComplete = change == Change::AddRow && Team::Count() >= Team::Most();
  // The panel is for the leader alone, outside the scenes that IsFBScene names, and only when the
  // team has a target.
  if (isComplete && !IsFBScene() && Team::Leads() && player_->Get(prop::TeamTarget) > 0) OpenPanel("ToTheTargetPanel");
}

void IconBarReplies::OnActiveTimeChange(
    Ref<NetObject> player, const std::string& record, Change change, int row, int column, const Variant& before) {
  // The receiver gets the arguments by position, so their order must match its parameters.
  CallPrompts("OnActiveTimeChange", {player, record, int(change), row, column, before});
}

// ---- bags

void IconBarReplies::OnNetViewAdd(GameEventTypes, QuickVarList&) {
  // Ends the old subscriptions first; a bag that is still there would otherwise be heard twice,
  // then three times, with each further view.
  bags_.EndAll();
  // This is null while there is no such bag, so whoever uses equipBag_ has to test it.
  equipBag_ = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
  if (equipBag_) bags_.Listen(equipBag_, {this, &IconBarReplies::EquipBagViewChange});
  if (Ref<NetView> surplus = NetObjectManager::GetView(VIEW_ID_SURPLUS_BAG))
    bags_.Listen(surplus, {this, &IconBarReplies::SurplusBagViewChange});
}
void IconBarReplies::SurplusBagViewChange(
    Ref<NetView> view, NetViewChangeTypes change, int slot, int other, Ref<NetObject> thing) {
  CallPrompts("ShowPlusBackpack");
  // Moves within this bag are passed on too, unlike those in the equip bag.
  CallPrompts("SurplusBagViewChange", {view, int(change), slot, other, thing});
}
void IconBarReplies::EquipBagViewChange(
    Ref<NetView> view, NetViewChangeTypes change, int slot, int other, Ref<NetObject> thing) {
  // Any change, even a move, lets the companion be fed again. The suggestions don't hear of moves,
  // which bring nothing new into the bag.
  isFed_ = false;
  if (change != NetViewChangeTypes::Move) CallPrompts("EquipBagViewChange", {view, int(change), slot, other, thing});
}
void IconBarReplies::OnopenDrug(GameEventTypes, QuickVarList& args) {
  // The drug stays a Variant, because ShowDrag accepts a row of the table as well as a bare id.
  const auto [drug] = ArgumentsAs<Variant>(args);
  CallPrompts("ShowDrag", {drug});
}

// Feeds equipment to the companion when the bag is nearly full. Does so once, until the bag changes.
void IconBarReplies::CheckBeautyAutoEatEquip() {
  if (!equipBag_ || isFed_ || player_->Get(prop::BeautyAutoEatEquip) <= 0) return;
  // Goes on when five places or fewer are free: in a bag of 100, from 95 things on.
  if (equipBag_->ChildCount() < equipBag_->Capacity() - 5) return;
  constexpr int lore = 1;  // its levels in the table
  // A level below 1 counts as 1, so the row asked for next is that of level 2.
  const int level = std::max(1, player_->Get(prop::BeautyUpLevel));
  if (!ConfigManager::Get<CommonGrowthLevelCfgLoader>()->GetConfig(lore, level + 1)) return;  // nothing left to learn
  using namespace BetterEquipment;
  // Gathers what may be eaten at all: pieces of color 3 that give experience and pass CanEquipEat.
  // Which of them the player would rather keep is settled further down.
  std::vector<Ref<NetObject>> meal = ThingsIn(VIEW_ID_EQUIP_BAG, [](const Ref<NetObject>& thing) {
    auto piece = FindPiece(thing->ConfigID());
    return piece && piece->Color == 3 && piece->BeautyExp > 0 && GameItemUtil::CanEquipEat(thing);
  });
  // Waits until the server has sent the grades, because the player keeps better pieces.
  const auto isUnknown = [](auto& thing) { return IsForPlayer(thing) && !IsComparable(thing); };
  // Leaves isFed_ unset, so a later call tries again, when the grades may have come.
  if (std::ranges::any_of(meal, isUnknown)) return;
  // What isn't for the player stays in the meal without further question; what is for him stays
  // only if he can spare it.
  std::erase_if(meal, [](auto& thing) { return IsForPlayer(thing) && !IsSpare(thing); });
  // Set even if nothing is left to eat, or each call would search the same full bag again.
  isFed_ = true;
  if (!meal.empty()) SendWith(meal, GiveLore{int(VIEW_ID_PET_BOX), 1});
}
