#include "play/state/travel.h"

#include "core/open_with.h"
#include "core/texts/language.h"
#include "core/texts/markup.h"
#include "net/network_manager.h"
#include "play/state/scene_data_manager.h"
#include "play/state/way_to_boss.h"
#include "records/bosses.h"
#include "records/events.h"
#include "records/player_records.h"
#include "services/vip.h"
#include "tables/boss_areas.h"
#include "tables/event_prizes.h"
#include "things/gold_in_words.h"
#include "ui/items/consume_helper.h"

using GameItemUtil::CommonMessage;
using GameItemUtil::ShowSystemMessageByLanguage;

// Actions outlive the screen, the link or the card that was tapped.
static Callback<void()> Later(std::function<void()> action) {
  return {SceneDataManager::Instance().get(), std::move(action)};
}

std::string PriceAtDoor(const RuleCfg& event) {
  std::string price;
  for (auto& things : {RuleUtils::GetItemCost(event), RuleUtils::GetPersonalBossItemCost(event)})
    for (const DropItem& thing : things)
      if (thing.Count > 0) {
        const int64_t have = CountOf(thing.ItemID);
        price += Format(price.empty() ? "{0} {1}" : ", {0} {1}",
            {have < thing.Count ? HaveAndNeed(have, thing.Count) : std::to_string(thing.Count),
                GameItemUtil::GetItemName(thing.ItemID)});
      }
  return price;
}
// Whoever has read what the door takes may say no.
static void PassDoor(const Ref<RuleCfg>& rule, Callback<void()> enter) {
  if (!rule || PriceAtDoor(*rule).empty()) return enter();
  CommonMessage(enter, {}, {rule.get(), [rule = rule.get()] {
    const std::string price = PriceAtDoor(*rule);
    return price.empty() ? "" : GameItemUtil::GetLanguageThenFormat("door_takes", {Markup(price)});
  }});
}
void EnterByLink(int event) {
  LeaveThen(Later([event] {
    PassDoor(FindRule(event), Later([event] { Send(JoinEvent{.event = event}); }));
  }));
}

// ---- the doors of bosses

static void PassAreaDoor(const Ref<BossInfo>& boss, const BossArea& area) {
  const int left =
      area.Setting("PlayCount") + VipInfoManager::Allowed(area.moreEntries) - MainPlayer()->GetPropInt(area.entries);
  if (left <= 0) return ShowSystemMessageByLanguage("system_91000076");
  if (area.kills && MainPlayer()->GetPropInt(area.kills) >=
          area.Setting("PlayBossCount") + VipInfoManager::Allowed(area.moreKills))
    return ShowSystemMessageByLanguage("richang_02");
  OpenPanel("XWJDMessagePanel", UILAYER::NORMAL, {boss});
}

static void PassHouseDoor(const Ref<BossInfo>& boss, const BossCloneCfg& row, Callback<void()> enter) {
  const int vip = MainPlayer()->GetPropInt("VIPLevel");
  if (vip < BossAreas::GuestsFrom)
    return CommonMessage(Later([] {
      OpenWith("RechargeSelectUIPanel", "SelectVip");
    }),
        GameItemUtil::NothingToPay(GameItemUtil::GetLanguage("text_ui_bosshome")));
  if (vip >= row.VIPLevel) return enter();
  CommonMessage(Later([price = row.NoVIPValue, enter] {
    if (!GameItemUtil::ifNeedPopupRecharge(price, true)) enter();
  }), {boss.get(), [boss = boss.get(), price = row.NoVIPValue] {
    const std::string question =
        GameItemUtil::GetLanguageThenFormat("system_91000233", {GoldInWords({GoldFor(price)})});
    const bool drops = boss->DropsFor(MainPlayer()->GetPropInt("Level"));
    const std::string warning = !SceneDataManager::GetBossNextTime(boss->BossConfigID()).empty() ? "lair_is_empty"
        : drops                                                                                  ? ""
                                                                 : "lair_no_finds_easy";
    return warning.empty() ? question : GameItemUtil::GetLanguage(warning) + ".\n" + question;
  }});
}

int OpensAtLevel(const BossInfo& boss) {
  const int level = std::max(
      boss.Config() ? boss.Config()->Level : 0, boss.Rule() ? RuleUtils::GetEventLevelLimit(*boss.Rule()) : 0);
  return MainPlayer()->GetPropInt("Level") >= level || GameItemUtil::GetSceneId() == boss.Scene() ? 0 : level;
}

void GoToLairOf(const Ref<BossInfo>& boss) {
  constexpr int house = 2;  // the page of its bosses
  if (!boss || !boss->Rule()) return;
  if (const int level = OpensAtLevel(*boss)) return ShowSystemMessageByLanguage("system_91000235", {level});
  const int event = boss->Rule()->ID, here = GameItemUtil::GetSceneId();
  const Row<BossCloneCfg> row =
      boss->Config() ? boss->Config() : ConfigManager::Get<BossCloneLoader>()->GetConfigByID(event);
  const BossArea* area = row ? BossAreas::OfPage(row->PageType) : nullptr;
  const bool isHouse = row && row->PageType == house;
  const Callback<void()> enter = Later([boss, event, isHouse] {
    const bool isNear = WalkToBoss(*boss);
    if (!isNear && isHouse) Send(EnterBossHouse{.event = event});
    if (!isNear && !isHouse) Send(JoinEvent{.event = event});
    ClosePanel("BossPanel");
  });
  const bool isInside = here == boss->Scene() || (area && area->Has(here) && area->Has(boss->Scene()));
  if (isInside) return enter();
  LeaveThen(Later([boss, row, area, isHouse, enter] {
    if (area) PassAreaDoor(boss, *area);
    else if (isHouse) PassHouseDoor(boss, *row, enter);
    else PassDoor(boss->Rule(), enter);
  }));
}
