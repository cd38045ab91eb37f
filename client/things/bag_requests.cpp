#include "things/bag_requests.h"

#include <deque>
#include <map>

#include "base/clock.h"
#include "core/texts/language.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "net/server_answers.h"
#include "net/thing_commands.h"
#include "platform/scene/manager.h"
#include "records/buffs.h"
#include "records/things.h"
#include "tables/items.h"
#include "tables/rules.h"
#include "things/parting.h"

namespace BagRequests {
constexpr int bagId = VIEW_ID_EQUIP_BAG;

int PlaceOf(const Ref<NetObject>& thing) {
  Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
  return bag && thing ? std::max(0, bag->IndexOf(thing)) : 0;
}

// The places that were asked for a moment ago.
class PlacesAskedFor : public ManagerTemplate<PlacesAskedFor> {
 public:
  int Next(E_VIEW_ID_DEF container) {
    constexpr double wayOfAnswer = 3;  // seconds
    Ref<NetView> view = NetObjectManager::GetView(container);
    int free = -1;
    const double now = FrameClock::Now();
    const bool isTidied = ThingCommands::IsTidied(container);  // then only the last places stay free
    if (view) view->EnumerateAll([&](int place, const Ref<NetObject>& thing) {
      if (thing) return true;
      const bool isTaken = until_[{container, place}] > now;
      if (!isTaken || free < 0) free = place;  // the only one may have been left again
      return isTaken || isTidied;
    });
    if (free > 0) until_[{container, free}] = now + wayOfAnswer;
    return free;
  }

 private:
  std::map<std::pair<int, int>, double> until_;  // by container and place
};
REGISTER(PlacesAskedFor);
int FreePlace(E_VIEW_ID_DEF container) { return PlacesAskedFor::Instance()->Next(container); }

static bool IsTooYoung(const Ref<NetObject>& thing) {
  const auto item = thing ? GameItemUtil::GetItemMainCfg(thing->ConfigID()) : nullptr;
  if (!item || MainPlayer()->GetPropInt("Level") >= item->NeedLevel) return false;
  GameItemUtil::ShowSystemMessageByLanguage("system_91000183", {item->NeedLevel});
  return true;
}
static bool MayUse(const Ref<NetObject>& thing) { return !IsTooYoung(thing) && PlaceOf(thing) > 0; }
bool Use(const Ref<NetObject>& thing) {
  if (!MayUse(thing)) return false;
  Send(UseThing{.bag = bagId, .thing = thing, .count = 1});
  return true;
}
bool Use(const Ref<NetObject>& thing, int count) {
  if (!MayUse(thing)) return false;
  Send(UseThings{.bag = bagId, .thing = thing, .count = count});
  return true;
}

static int Number(const Ref<RuleCfg>& rule, std::string_view name) { return ParseInt(rule->GetProp(name)); }
static Ref<RuleCfg> BuffOf(const Ref<NetObject>& potion) {
  const auto item = GameItemUtil::GetItemMainCfg(potion->ConfigID());
  return item && item->BufferID > 0 ? FindRule(item->BufferID) : nullptr;
}
static Ref<RuleCfg> ReplacedBuff(const Ref<RuleCfg>& by) {  // that works on the player now; none: nothing is
  if (by)
    for (const Buffs& own : Buffs::Of(MainPlayer()))
      if (const Ref<RuleCfg> running = FindRule(own.buff);
          running && Number(running, "ReplaceCategory") == Number(by, "ReplaceCategory"))
        return running;
  return nullptr;
}
Replaced ReplacedBy(const Ref<NetObject>& potion) {
  const Ref<RuleCfg> buff = BuffOf(potion), running = ReplacedBuff(buff);
  if (!running) return Replaced::Nothing;
  return Number(running, "ReplaceLevel") == Number(buff, "ReplaceLevel") ? Replaced::Same : Replaced::Other;
}
std::string QuestionToReplace(const Ref<NetObject>& potion) {
  const Ref<RuleCfg> buff = BuffOf(potion), running = ReplacedBuff(buff);
  if (!running || PlaceOf(potion) < 1) return "";
  const auto name = [](const RuleCfg& rule) { return GameItemUtil::GetLanguage(Format("buff_name_{0}", {rule.ID})); };
  return GameItemUtil::GetLanguageThenFormat("BufferChange_ui_1", {name(*buff), name(*running)});
}

static void SellNow(const Ref<NetObject>& thing);

// Traders buy out of the common bag only. So a piece of another container moves there first, and is sold once it has
// come.
class SalesOnTheWay : public ManagerTemplate<SalesOnTheWay> {
 public:
  static void Begin(const Ref<NetObject>& thing) {
    const int free = FreePlace(VIEW_ID_EQUIP_BAG);
    if (free < 0) return GameItemUtil::ShowSystemMessageByLanguage("error_21");
    if (NetObjectManager::GetViewObjectIndex(thing) < 1) return;
    Send(MoveThing{.from = int(thing->ID()), .thing = thing, .to = bagId, .place = free});
    Instance()->sales_.push_back({free, thing->ConfigID(), ServerAnswers::Expect()});
  }

 private:
  struct Sale { int place, config, request; };
  void OnUpdate() override {
    while (!sales_.empty() && ServerAnswers::HaveCome(sales_.front().request)) {
      const Sale sale = sales_.front();
      sales_.pop_front();
      Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
      Ref<NetObject> there = bag ? bag->GetViewObject(sale.place) : nullptr;
      // the bag was tidied meanwhile: the thing lies in another place
      if (bag && (!there || there->ConfigID() != sale.config)) there = bag->GetViewObjectByID(sale.config);
      if (there) SellNow(there);
    }
  }
  std::deque<Sale> sales_;
};
REGISTER(SalesOnTheWay);

static void SellNow(const Ref<NetObject>& thing) {
  if (thing->ID() != bagId) return SalesOnTheWay::Begin(thing);
  if (PlaceOf(thing) > 0) Send(SellThings{.things = {thing}});
}
void Sell(const Ref<NetObject>& thing) { AskToSell({thing}, {thing.get(), [thing] { SellNow(thing); }}); }

}  // namespace BagRequests
