/*
 * Offers to take the player to a boss that is about to return. ShowBossTip keeps just the ID of
 * the boss's rule, and Show and Accept build the BossInfo from it afresh, so both must cope with
 * getting none.
 */
#include "hud/prompts/offer_kind.h"
#include "net/server_time_manager.h"
#include "play/state/scene_data_manager.h"
#include "play/state/way_to_boss.h"
#include "records/events.h"
#include "tables/boss_info.h"
#include "tables/npcs.h"

// A great beast of which he wants to know is soon back.
class BossOffer : public OfferKind {
  OPERATION(ShowBossTip);
  void ShowBossTip(Ref<BossInfo> boss) {
    if (boss && boss->Rule()) Add(boss->Rule()->ID);
  }

  // Unless somebody has brought it down again. Calls come 20 seconds before it is back.
  bool IsStillMeant(const Offered& offer) override {
    // Milliseconds, with 5 seconds to spare over the call. A return 20,000 away keeps the offer;
    // after another defeat it may be 600,000 away, which ends it. An unknown time keeps it too.
    constexpr int64_t ahead = 25'000;
    const auto* next = SceneDataManager::m_nextTime(offer.id);
    return !next || next->nextTime - ServerTimeManager::GetServerTime() <= ahead;
  }

  void Show(const Offered& offer, OfferCard& card) override {
    const Ref<BossInfo> boss = BossInfo::CreateBossInfo(FindRule(offer.id));
    const Row<NpcCfg> row = boss ? FindNpc(boss->BossConfigID()) : nullptr;
    card.Say("prompt_boss", "stringui_13");
    SetText(card.nameText, boss ? GameItemUtil::GetLanguage(Format("name_{0}", {boss->BossConfigID()})) : "");
    card.ShowSign(row && !row->NpcPhoto.empty() ? row->NpcPhoto : "bosses");
  }
  void Accept(const Offered& offer) override {
    const Ref<BossInfo> boss = BossInfo::CreateBossInfo(FindRule(offer.id));
    // The event is joined only if WalkToBoss returns false.
    if (boss && boss->Config() && !WalkToBoss(*boss)) Send(JoinEvent{.event = boss->Config()->ID});
  }
};
REGISTER(BossOffer);
