/*
 * Offers an activity of the day when it begins and withdraws the offer when it ends.
 * OnActiveTimeChange reads the changed row of the player's record, and the event's number serves
 * as the offer's id throughout. Show reports to the server that the player was told, and Accept
 * looks the activity up again and leads there.
 */
#include <set>

#include "hud/prompts/offer_kind.h"
#include "net/network_manager.h"
#include "records/daily.h"
#include "services/events/go_to_event.h"
#include "tables/daily_activities.h"
#include "world/instance_entry.h"

// An activity of the day has begun.
class ActivityOffer : public OfferKind {
  std::set<int> toldOf_;  // they are still on, also before the server knows

  static bool IsInEvent() {  // nobody leaves one for another activity
    const Ref<NetObject> scene = NetObjectManager::Scene();
    return scene && scene->Get(prop::EventID) >= 1;
  }
  bool IsStillMeant(const Offered&) override { return true; }  // the server says when it is over
  static bool LeadsCart() { return MainPlayer() && MainPlayer()->Get(prop::EscortState) >= 1; }
  bool IsOfNoUseYet(const Offered&) override { return IsInEvent() || LeadsCart(); }

  OPERATION(OnActiveTimeChange);
  void OnActiveTimeChange(Ref<NetObject> player, const std::string&, int, int row) {
    constexpr int fishing = 23;
    const DailyEvents its = DailyEvents::Of(player)[row];
    const Row<ActiveTimeCfg> activity = FindDailyEvent(its.event);
    if (!activity || (activity->Type == fishing && GetPanel("FishingPanel")) ||
        player->Get(prop::Level) < activity->NeedLevel)
      return;
    if (its.flag != 0) {  // it is over
      // Forgotten at the end, so that the same event can be offered again when it next begins.
      toldOf_.erase(its.event);
      Remove(its.event);
    } else if (its.told == 0 && !toldOf_.contains(its.event)) {
      Add(its.event);
    }
  }

  void Show(const Offered& offer, OfferCard& card) override {
    const Row<ActiveTimeCfg> activity = FindDailyEvent(offer.id);
    card.Say(activity ? Format("event_active_time_{0}", {activity->Type}) : "", "stringui_13");
    card.ShowSign(activity ? activity->Photo : "");
    // Sent when the card appears, not when it is accepted. Until the record's told value follows,
    // toldOf_ keeps another change of that row from adding the offer again.
    Send(CloseEventNotice{offer.id});
    toldOf_.insert(offer.id);
  }
  void Accept(const Offered& offer) override {
    const Row<ActiveTimeCfg> row = FindDailyEvent(offer.id);
    // Asked again here, since the player may have entered an event while the card was showing.
    if (!row || IsInEvent()) return;
    if (row->EventID > 0 && !GameItemUtil::IsSceneExsitByEventID(row->EventID)) return;
    GoToEvent(*row);
  }
};
REGISTER(ActivityOffer);
