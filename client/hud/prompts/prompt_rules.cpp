/*
 * Judges a prompt by the state of this moment, such as the bag, the titles, the scene and the
 * fight. IsStillMeant and IsOfNoUseYet are the ground for ConfirmsItself, and UrgencyOf asks
 * IsOfNoUseYet and ConfirmsItself before it goes by the type. Nothing is remembered here, so an
 * answer holds only until that state changes and has to be asked for again.
 */
#include "hud/prompts/prompt_rules.h"

#include "core/config/system_cfg.h"
#include "hud/fight/in_contest.h"
#include "hud/prompts/better_equipment.h"
#include "hud/prompts/kept_chest.h"
#include "hud/prompts/medicine_offer.h"
#include "hud/prompts/prompt_actions.h"
#include "net/server_time_manager.h"
#include "play/state/scene_data_manager.h"
#include "records/honours.h"
#include "tables/honours.h"
#include "tables/item_kinds.h"
#include "things/equip_check.h"
#include "things/marks.h"
#include "things/things.h"
#include "ui/panels/turns.h"

// Somebody has brought it down again. Calls come 20 seconds before it is back.
static bool IsAwayForLong(int boss) {
  // In milliseconds, and 5 seconds more than the call comes ahead: with 20 seconds left the prompt
  // stays, with 60 it goes.
  constexpr int64_t ahead = 25'000;
  const auto* next = SceneDataManager::m_nextTime(boss);
  // A boss whose next time isn't known counts as there.
  return next && next->nextTime - ServerTimeManager::GetServerTime() > ahead;
}
static bool IsStillBetter(const Ref<NetObject>& piece) {
  Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
  // The bag and the piece are tested before they are used. A piece that has left the bag, has run
  // out or would weaken him is no longer worth a prompt.
  return bag && piece && bag->IndexOf(piece) > 0 && !EquipCheck::HasRunOut(piece) &&
      !BetterEquipment::WouldWeaken(piece);
}
static bool GivesKnownTitle(int item) {
  for (const Titles& own : Titles::Of(MainPlayer())) {
    auto title = ConfigManager::Get<TitleMainCfgLoader>()->GetConfig(own.title);
    // Only a title whose "until" is 0 makes the item needless; with any other value it is still
    // offered.
    if (title && title->ActiveItemID == item && own.until == 0) return true;
  }
  return false;
}
bool PromptRules::IsStillMeant(const IetmPrompt& prompt) {
  switch (prompt.promitType) {
    case PromitType::Equip: return IsStillBetter(prompt.equip);
    case PromitType::ItemUse: return CountOf(prompt.ID, VIEW_ID_EQUIP_BAG) > 0 && !GivesKnownTitle(prompt.ID);
    case PromitType::Boss: return !IsAwayForLong(prompt.ID);
    case PromitType::Chest: return KeptChest::IsThere(prompt.ID);
    default: return true;
  }
}

bool PromptRules::IsOfNoUseYet(const IetmPrompt& prompt) {
  if (prompt.promitType == PromitType::Activity) return PromptActions::IsInEvent();
  // Only items to be used have a level to reach here. For the other types the row stays null and
  // the answer is false.
  auto item = prompt.promitType == PromitType::ItemUse ? GameItemUtil::GetItemMainCfg(prompt.ID) : nullptr;
  return item && MainPlayer()->GetPropInt("Level") < item->NeedLevel;
}

bool PromptRules::AsksToBeUsed(const ItemMainCfg& item) {
  const bool costsGold = item.UseNeedGold > 0;  // he is asked, in the bag
  return item.Popup != 0 && !costsGold &&
      (item.Type == ItemKinds::Batch || item.Type == ItemKinds::Title || item.PropName == "OffLineTime");
}

bool PromptRules::LeavesNoWork(const IetmPrompt& prompt) {
  Ref<NetObject> worn = EquipCheck::WornRival(prompt.equip);
  // With nothing worn in its place, no work can be lost.
  return !worn || !HasWorkIn(worn);
}

// Pieces of a high rank wait for the player.
static bool IsPutOnByItself(const IetmPrompt& prompt) {
  // The rank must lie below the setting: if that is 5, a piece of rank 4 is put on by itself and
  // one of rank 5 waits.
  return prompt.equipType == Equip_Type::Wear &&
      FindLook(prompt.equip).rank < ParseInt(SystemValue("AutoEquip", "EquipLevel")) &&
      PromptRules::LeavesNoWork(prompt);
}
// A title can wait until he stands idle. A choice makes him stronger: it waits for the end of a fight alone.
static bool DisturbsNobody(int item) {
  if (!PromptActions::AsksFirst(item)) return true;
  // The row needs no test here: AsksFirst returns false for an item without one, and that has
  // returned above.
  if (GameItemUtil::GetItemMainCfg(item)->Type == ItemKinds::Title) return Turns::Has(Turn::Gift);
  return !FightsByItself() && !IsInAFight();
}
bool PromptRules::ConfirmsItself(const IetmPrompt& prompt) {
  const bool isFishing = MainPlayer()->GetPropLong("StartGoFishingTime") > 0;
  // These come before the types, so neither an item nor a piece confirms itself while he fishes or
  // when the prompt has lost its sense.
  if (isFishing || IsOfNoUseYet(prompt) || !IsStillMeant(prompt)) return false;
  if (prompt.promitType == PromitType::ItemUse) return DisturbsNobody(prompt.ID);
  return prompt.promitType == PromitType::Equip && IsPutOnByItself(prompt);
}

PromptRules::Urgency PromptRules::UrgencyOf(const IetmPrompt& prompt) {
  // The order matters: a piece that is put on by itself gets Seconds, not the WaitsLong of its
  // type, and what he can't use yet goes last whatever it is.
  if (IsOfNoUseYet(prompt)) return Urgency::OfNoUseYet;
  if (ConfirmsItself(prompt)) return Urgency::Seconds;
  switch (prompt.promitType) {
    case PromitType::Medicine:
      // Outside a fight a drug isn't pressing; within one, health goes before energy.
      if (!IsInAFight()) return Urgency::Waits;
      return MedicineOffer::IsForHealth(prompt.ID) ? Urgency::Health : Urgency::Energy;
    case PromitType::Boss: return Urgency::Soon;
    case PromitType::Chest: return Urgency::Minutes;
    case PromitType::Activity: return Urgency::Hour;
    case PromitType::Equip: return Urgency::WaitsLong;
    default: return Urgency::Waits;
  }
}
