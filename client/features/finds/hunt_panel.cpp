#include "features/finds/hunt_panel.h"

#include "core/texts/markup.h"
#include "net/network_manager.h"
#include "records/finds.h"
#include "records/shop.h"
#include "things/gold_in_words.h"
#include "ui/buttons/kept_choice.h"
#include "ui/dialogs/common_message_panel.h"
#include "ui/dialogs/text_panels.h"
#include "ui/items/spend_on_click.h"
#include "ui/items/tips_util.h"
#include "ui/text/time_left.h"

// The commands and messages of a hunt: ForHunt(hunt, []<Hunt its> { Send(DrawFreeFind<its>()); }).
template <class Use> static void ForHunt(Hunt hunt, Use use) {
  switch (hunt) {
    case Hunt::Items: return use.template operator()<Hunt::Items>();
    case Hunt::Runes: return use.template operator()<Hunt::Runes>();
    case Hunt::Skills: return use.template operator()<Hunt::Skills>();
  }
}

// Whether the shop helps out, until the game ends.
static bool& BuysMissing(Hunt hunt) { return KeptChoice("hunts/" + std::to_string(int(hunt))); }

void HuntPanel::Init() {
  ReadManifest(ui);
  Row<StoreCfg> offer = Offer();
  draw = TreasureDraw::On(node,
      {.held = {this, [this] { return CountOf(Cost().ItemID); }},
          .ticket = Cost().ItemID,
          .needs = {this, [this](int times) { return Cost().NeededFor(times); }},
          .draw = {this,
              [this](int times) {
    isFreePlay = false;
    ForHunt(kind.hunt, [times]<Hunt its> { Send(DrawFinds<its>{times}); });
  }},
          .price = offer ? ThingCount(-offer->CapitalType, offer->SellValue) : ThingCount(CapitalType::Gold, 0),
          .buy = {this,
              [offer](int tickets) { Send(BuyFromStore{offer->ID, tickets}); }},
          .ask = {this, &HuntPanel::PromitBought},
          .buys = {this, [](int times, int) { return times == 10 ? 8 : 1; }}});
  SetPhoto(ui.HaveImg, GameItemUtil::GetItemPhoto(Cost().ItemID));
  SetCaption(ui.TenTime, GetLanguageText(kind.tenTimes));
}
void HuntPanel::OnStart() {
  draw->buysMissing = BuysMissing(kind.hunt);
  if (ui.AutoBought) ui.AutoBought->SetSilently(draw->buysMissing);
  SetText(ui.LuckyValue, player->GetPropInt(NamesOf(kind.hunt).luck));
  ShowPrices();
}
void HuntPanel::Register() {
  ForHunt(kind.hunt, [this]<Hunt its> {
    Listen<FindsDrawn<its>>({this, [this](const FindsDrawn<its>& drawn) { OnResult(drawn.prizes); }});
  });
  Listen<BoughtFromStore>({this, &HuntPanel::OnBought}, Hears::WhileShown);
  Listen(VIEW_ID_EQUIP_BAG, Cost().ItemID, {this, &HuntPanel::ShowPrices});
  Listen(player, "GoldCoin", {this, &HuntPanel::ShowPrices});
  if (const char* lastFree = NamesOf(kind.hunt).lastFree) Listen(player, lastFree, {this, &HuntPanel::ShowPrices});
}

// ---- what it costs

Row<StoreCfg> HuntPanel::Offer() const {
  return ConfigManager::Get<StoreCfgLoader>()->GetValueWithItemID(Cost().ItemID);
}
int64_t HuntPanel::NextFree() const {
  return player->GetPropLong(NamesOf(kind.hunt).lastFree) + loader->IntervalTime(kind.hunt) * int64_t(1000);
}
void HuntPanel::ShowPrices() {
  const bool isFree = IsFree();
  SetText(ui.HaveNum, CountOf(Cost().ItemID));
  SetCaption(ui.OneTime, GetLanguageText(isFree ? kind.free : kind.once));
  ShowPrice(ui.onePrice, ui.BoughtImg1, 1, ui.OneTime);
  ShowPrice(ui.tenPrice, ui.BoughtImg2, 10, ui.TenTime);
  if (isFree) {
    ShowCost(ui.onePrice, {});
    PricedAt(ui.OneTime, sameAgain, {});
    SetGrey(ui.OneTime, false);
  }
  SetActive(ui.BoughtImg1, !isFree);
  SetActive(ui.onePrice, !isFree);
  SetText(ui.freeTime, "");
  if (HasFree() && !isFree)
    ShowTimeLeft(ui.freeTime, NextFree(), {.onOver = {this, &HuntPanel::ShowPrices}, .write = [](int64_t seconds) {
      return GameItemUtil::GetLanguageThenFormat("treasure_09", {seconds / 3600, seconds / 60 % 60});
    }});
}
ThingCount HuntPanel::PriceOf(int times) const {
  const int64_t money = draw->PriceOfMissing(times);
  Row<StoreCfg> offer = money > 0 ? Offer() : nullptr;
  return offer ? ThingCount(-offer->CapitalType, money) : ThingCount(Cost().ItemID, Cost().NeededFor(times));
}
void HuntPanel::ShowPrice(const Ref<Text>& price, const Ref<SImage>& icon, int times,
    const Ref<TriggerListener>& button) {
  const ThingCount its = PriceOf(times);
  SetPhoto(icon, GameItemUtil::GetItemPhoto(its.thing));
  ShowCost(price, {its});
  PricedAt(button, sameAgain, {its});
  Row<StoreCfg> offer = Offer();  // without keys a tap offers them
  const int lacking = draw->Lacking(times);
  SetGrey(button, lacking > 0 &&
      !(offer && ConsumeHelper::Has({{CapitalType(offer->CapitalType), int64_t(offer->SellValue) * lacking}})));
}

void HuntPanel::PromitBought(int times, int) {
  const Row<StoreCfg> offer = Offer();
  auto dialog = offer ? OpenPanel("CommonMessagePanel").As<CommonMessagePanel>() : nullptr;
  if (!dialog) return;
  const auto words = [this, offer, times] {  // some may come meanwhile, and a free draw
    const int lacking = times == 1 && IsFree() ? 0 : draw->Lacking(times);
    const Variant key = Markup(GameItemUtil::GetItemName(Cost().ItemID));
    const std::string price = GoldInWords({{-offer->CapitalType, int64_t(offer->SellValue) * lacking}});
    return lacking > 0 ? GameItemUtil::GetLanguageThenFormat("treasure_01", {key, price, lacking}) : "";
  };
  dialog->Init({this, [this, times] { draw->Buy(times, draw->Lacking(times)); }}, {this, words, "question_has_come"},
      false, GetLanguageText("treasure_08"), {this, [this](bool chosen) {
    SetAuto(chosen);
    if (ui.AutoBought) ui.AutoBought->SetSilently(chosen);
  }});
}
void HuntPanel::SetAuto(bool on) {
  draw->buysMissing = BuysMissing(kind.hunt) = on;
  ShowPrices();
}
void HuntPanel::OnBought(const BoughtFromStore& bought) {
  if (bought.thing == Cost().ItemID)
    GameItemUtil::ShowSystemMessageByLanguage(
        "system_91000018", {bought.count, Markup(GameItemUtil::GetItemName(Cost().ItemID))});
}
void HuntPanel::OnCostIconClick(int, Ref<Node>) { TipsUtil::OnlyShowTipsByID(Cost().ItemID); }
std::string HuntPanel::Odds() const {  // of what is on the player's board
  std::array<int, RareFind + 1> weights{};
  int all = 0;
  for (int id : BoardOf(player, kind.hunt))
    if (auto row = Pool().Find(id)) {
      weights[size_t(std::clamp(int(row->Type), 1, RareFind))] += WeightOfFind(row->Type);
      all += WeightOfFind(row->Type);
    }
  auto percent = [&](int type) {
    return NumberText(std::round(1000.0 * weights[size_t(type)] / std::max(1, all)) / 10);
  };
  return GameItemUtil::GetLanguageThenFormat("find_odds", {percent(1), percent(2), percent(RareFind), FullLuck});
}
void HuntPanel::SeekForHelpBtnClick(int, Ref<Node>) { Explain(GetLanguageText(kind.help) + "\n\n" + Odds()); }

// ---- the draw

// Before keys are bought for it.
bool HuntPanel::HasRoom(int times) const {
  const Ref<NetView> shed = NetObjectManager::GetView(VIEW_ID_TREASURE_BAG);
  if (!shed || shed->ChildCount() + times <= shed->Capacity()) return true;
  GameItemUtil::ShowSystemMessageByLanguage("find_shed_full");
  return false;
}
void HuntPanel::Play() {
  if (!HasRoom(1)) return;
  if (!IsFree()) return draw->Begin(1);
  draw->BeginFree({this, [this] {
    isFreePlay = true;
    ForHunt(kind.hunt, []<Hunt its> { Send(DrawFreeFind<its>()); });
  }});
}
void HuntPanel::PlayWithTen() { if (HasRoom(10)) draw->Begin(10); }

void HuntPanel::OnResult(const std::vector<int32_t>& prizes) {
  if (!draw->Arrives()) return;
  rewardItems.clear();
  for (int id : prizes) {
    if (auto prize = Pool().Find(id)) rewardItems.push_back(prize);
    else LogWarning(Format("a prize that is in no pool: {0}", {id}));
  }
  Reveal(rewardItems);
}
void HuntPanel::ShowRewards() {
  SetText(ui.LuckyValue, player->GetPropInt(NamesOf(kind.hunt).luck));
  draw->End();
  std::string things;
  for (auto& prize : rewardItems)
    things += (things.empty() ? "" : ";") + std::to_string(prize->ItemID) + "," + std::to_string(prize->ItemCount);
  if (!OpenPanel("BoxOpenUIPanel")) return;
  CallPanel("BoxOpenUIPanel", kind.showPrizes, {things, isFreePlay ? 0 : Pool().coins * int(rewardItems.size())});
  const ThingCount once = PriceOf(1), ten = PriceOf(10);
  CallPanel("BoxOpenUIPanel", "ShowAgainCosts", {once.thing, int(once.count), ten.thing, int(ten.count)});
}
