#include "features/draws/draw_page.h"

#include "core/texts/markup.h"
#include "features/draws/time_draw_buy_panel.h"
#include "net/network_manager.h"
#include "records/activities.h"
#include "records/draws.h"
#include "ui/buttons/kept_choice.h"
#include "ui/items/spend_on_click.h"

// Whether the shop helps out, until the game ends. A tap says what it costs then.
static bool& BuysMissing(const std::string& tickets) { return KeptChoice("draws/" + tickets, true); }

// "20210001,5;20210006,1"
static std::vector<ItemInfo> ReadThings(const std::string& text) {
  std::vector<ItemInfo> things;
  for (std::string_view entry : SplitList(text, ';'))
    if (const auto parts = Split(entry, ','); parts.size() > 1)
      things.push_back({.configid = ParseInt(parts[0]), .number = ParseInt(parts[1])});
  return things;
}

void DrawPage::Init() {
  ActivityPageBase::Init();
  ReadManifest(ui_);
}
void DrawPage::OnStart() {
  ActivityPageBase::OnStart();
  draw = TreasureDraw::On(node,
      {.held = {this, [this] { return int64_t(Tickets()); }},
          .needs = {this, [](int times) { return times; }},
          .draw = {this,
              [this](int times) { Send(DrawForTickets{.activity = Activity(), .times = times}); }},
          .price = {CapitalType::Gold, TicketPrice()},
          .buy = {this,
              [this](int tickets) { Send(BuyTickets{.activity = Activity(), .count = tickets}); }},
          .ask = {this, &DrawPage::AskToBuy},
          .buys = {this, [](int times, int) { return times; }}});  // as many as the draw takes, whatever is left
  draw->buysMissing = BuysMissing(kind_.tickets);
  if (ui_.autoBuy) ui_.autoBuy->SetSilently(draw->buysMissing);
  log_.clear();
  ShowTickets();
  Send(AskWhoLeads{Activity()});
}
void DrawPage::Register() {
  ActivityPageBase::Register();
  Listen<PrizesDrawn>({this, &DrawPage::OnResult}, Hears::WhileShown);
  Listen<PrizeWinners>({this, &DrawPage::OnLog}, Hears::WhileShown);
  Listen(MainPlayer(), kind_.tickets, {this, &DrawPage::ShowTickets}, Hears::WhileShown);
}

// One can draw until it ends; rewards may be claimed a little longer.
void DrawPage::ShowTime() {
  ActivityPageBase::ShowTime();
  const bool isOver = INewActvity::IsOver(Activity());
  SetGrey(ui_.one_button, isOver);
  SetGrey(ui_.ten_button, isOver);
}
void DrawPage::ShowTickets() {
  SetText(ui_.m_needItem, Tickets());
  ShowPrice(ui_.onePrice, ui_.oneIcon, 1);
  ShowPrice(ui_.tenPrice, ui_.tenIcon, 10);
}
void DrawPage::ShowPrice(const Ref<Text>& price, const Ref<SImage>& icon, int times) {
  const int64_t money = draw->PriceOfMissing(times);
  PricedAt(times == 1 ? ui_.one_button : ui_.ten_button, sameAgain,
      money > 0 ? Things{{CapitalType::Gold, money}} : Things());
  SetPhoto(icon, money > 0 ? GameItemUtil::GetItemPhoto(ThingOf(CapitalType::Gold)) : "ticket");
  if (money > 0) return ShowCost(price, {{CapitalType::Gold, money}});
  ShowCost(price, {});
  SetText(price, HaveAndNeed(Tickets(), times));
}

void DrawPage::Begin(int times) {
  if (!IsGrey(times == 1 ? ui_.one_button : ui_.ten_button)) draw->Begin(times);
}
void DrawPage::AskToBuy(int times, int) {
  TimeDrawBuyPanel::Ask(Activity(), TicketPrice(), times,
      {this, [this, times](int tickets) { draw->Buy(times, tickets, kind_.drawsAtOnce); }});
}
void DrawPage::SetAuto(bool on) {
  draw->buysMissing = BuysMissing(kind_.tickets) = on;
  ShowTickets();
}

void DrawPage::OnResult(const PrizesDrawn& drawn) {
  if (draw->Arrives()) ShowWon(ReadThings(drawn.things));
}
void DrawPage::OnLog(const PrizeWinners& told) {
  if (told.activity != Activity() && NewActivityManage::IsActivityOpen(told.activity)) return;  // another one's
  log_.clear();
  for (const PrizeWinner& winner : told.winners)
    for (const ItemInfo& won : ReadThings(winner.things))
      log_ += (log_.empty() ? "" : "\n") +
          GameItemUtil::GetLanguageThenFormat(
              "text_ui_acitvity_8", {winner.player, Markup(GameItemUtil::GetItemName(won.configid)), won.number});
  if (!draw->IsUnderWay()) ShowLog(log_);
}
