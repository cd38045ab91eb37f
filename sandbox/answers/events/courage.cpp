#include "core/config/system_cfg.h"
#include "records/instances.h"
#include "sandbox/answers/events/events.h"
#include "sandbox/answers/role/growth.h"
#include "tables/inspirations.h"

// Courage that players buy in an event: until they leave it, they strike harder.
namespace sandbox {
namespace {
constexpr float Each = 0.1f;
enum Result { TooMuchOfThis, TooMuch, Bought };

bool IsKind(Player& p, EventDefine kind) {
  const Ref<RuleCfg> event = p.scene ? EventOf(*p.scene.Get()) : nullptr;
  return event && !IsOver(*p.scene.Get()) && EventDefine(ParseInt(event->GetProp("EventDefine"))) == kind;
}

void Encourage(Player& p, int currency) {
  auto row = ConfigManager::Get<BuyBuffLoader>()->GetConfig(currency);
  if (!row || currency < 0 || currency > 1 || !IsKind(p, EventDefine::NanTian)) return;
  CloneProps own = CloneProps::Find(*p.scene.Get(), p.guid).value_or(CloneProps{});
  own.role = p.guid;
  if (own.inspired >= row->NumLimit) return p.Send(SERVER_CUSTOMMSG_CLONE_INSPIRE_RESULT, {int(TooMuch), 0});
  if (row->Num > 0 && own.paidWith[size_t(currency)] >= row->Num)
    return p.Send(SERVER_CUSTOMMSG_CLONE_INSPIRE_RESULT, {int(TooMuchOfThis), currency});
  if (currency == 0 ? !Pay(p, {{Silver, row->CapitalValue}}) : !Pay(p, {GoldFor(p, row->CapitalValue)}))
    return p.Notice("system_91000049");
  ++own.inspired;
  ++own.paidWith[size_t(currency)];
  CloneProps::Of(*p.scene.Get()).Put(own);
  Gets(p, "courage");
  p.Send(SERVER_CUSTOMMSG_CLONE_INSPIRE_RESULT, {int(Bought), 0});
  Grow(p);
}

void EncourageForTrial(Player& p) {
  if (!IsKind(p, EventDefine::Trial)) return;
  CloneInspirations own = CloneInspirations::Find(*p.scene.Get(), p.guid).value_or(CloneInspirations{});
  own.role = p.guid;
  auto row = ConfigManager::Get<InspireMainCfgLoader>()->GetValue(own.count);
  const auto cost = row ? Split(row->Cost, ',') : std::vector<std::string_view>();
  if (cost.size() < 2 || own.count >= ParseInt(SystemValue("InspireForTestBoss", "InspireMaxCount")))
    return p.Notice("system_91000017");
  if (!Pay(p, {GoldFor(p, ParseInt(cost[1]))})) return p.Notice("system_91000049");
  ++own.count;
  own.bonus = Each * float(own.count);
  CloneInspirations::Of(*p.scene.Get()).Put(own);
  Gets(p, "courage");
  Grow(p);
}
}  // namespace

ANSWERS {
  On(CLIENT_CUSTOMMSG_CLONE_INSPIRE, [](Player& p, Args a) { Encourage(p, a.Int(0)); });
  On(CLIENT_CUSTOMMSG_CLONE_TRIAL_INSPIRE, [](Player& p, Args) { EncourageForTrial(p); });
  When(Growing, [](Player& p, Gains& gains) {
    Ref<Scene> here = p.scene.Get();
    if (!here || !EventOf(*here)) return;
    const auto bought = CloneProps::Find(*here, p.guid);
    const auto trial = CloneInspirations::Find(*here, p.guid);
    if (const float courage = (bought ? Each * float(bought->inspired) : 0) + (trial ? trial->bonus : 0); courage > 0)
      gains.AddShare("AtkMul", courage);
  });
  When(SceneEntered, [](Player& p) { if (p.Real("AtkMul") > 0) Grow(p); });
}

}  // namespace sandbox
