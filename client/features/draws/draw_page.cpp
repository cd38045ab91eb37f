/*
 * Runs the draw buttons of an activity page: it spends tickets, orders missing ones for gold, and
 * passes on what was won and by whom. Begin chooses between drawing, ordering tickets and opening
 * the purchase panel. Depending on kind_.drawsAtOnce, the draw follows the order directly or waits
 * for the ticket count to change. An arriving result sets isPlaying_, which blocks further taps
 * and holds back the log until EndDraw.
 */
#include "features/draws/draw_page.h"

#include "core/texts/markup.h"
#include "net/network_manager.h"
#include "records/activities.h"
#include "records/draws.h"
#include "ui/buttons/kept_choice.h"
#include "ui/items/consume_helper.h"
#include "ui/openings/draws.h"

// Whether the shop helps out, until the game ends. A tap says what it costs then.
static bool& BuysMissing(const std::string& tickets) { return KeptChoice("draws/" + tickets, true); }

// "20210001,5;20210006,1"
static std::vector<ItemInfo> ReadThings(const std::string& text) {
  std::vector<ItemInfo> things;
  // An entry without a comma is skipped, so one malformed entry does not cost the others.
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
  // A page closed while a result was running would otherwise reopen with its buttons blocked.
  isPlaying_ = false;
  if (ui_.autoBuy) ui_.autoBuy->SetSilently(BuysMissing(kind_.tickets));
  log_.clear();
  ShowTickets();
  Send(AskWhoLeads{Activity()});
}
void DrawPage::Register() {
  ActivityPageBase::Register();
  Listen<PrizesDrawn>({this, &DrawPage::OnResult});
  Listen<PrizeWinners>({this, &DrawPage::OnLog});
  Listen(MainPlayer(), kind_.tickets, {this, &DrawPage::OnTickets});
}

// One can draw until it ends; rewards may be claimed a little longer.
void DrawPage::ShowTime() {
  ActivityPageBase::ShowTime();
  const bool isOver = INewActvity::IsOver(Activity());
  // Grey is more than a look here: Begin tests it and refuses the tap.
  SetGrey(ui_.one_button, isOver);
  SetGrey(ui_.ten_button, isOver);
}
void DrawPage::ShowTickets() {
  SetText(ui_.m_needItem, Tickets());
  SetText(ui_.onePrice, HaveAndNeed(Tickets(), 1));
  SetText(ui_.tenPrice, HaveAndNeed(Tickets(), 10));
}
void DrawPage::OnTickets() {
  ShowTickets();
  // In this mode Begin sends only the order; the draw goes out from here, for as many tickets as
  // the player now holds.
  if (!kind_.drawsAtOnce) Draw(Tickets());
}

void DrawPage::Draw(int times) { Send(DrawForTickets{.activity = Activity(), .times = times}); }
void DrawPage::Begin(int times) {
  if (isPlaying_ || IsGrey(times == 1 ? ui_.one_button : ui_.ten_button)) return;
  if (Tickets() >= times) return Draw(times);
  if (!BuysMissing(kind_.tickets)) {
    OpenPanel(BuyDraws{.activity = Activity(), .price = TicketPrice(), .count = times});
    return;
  }
  if (GameItemUtil::ifNeedPopupRecharge(TicketPrice() * times, false)) return;
  Send(BuyTickets{.activity = Activity(), .count = times});
  // The order has to go out before the draw that spends its tickets.
  if (kind_.drawsAtOnce) Draw(times);
}
void DrawPage::SetAuto(bool on) { BuysMissing(kind_.tickets) = on; }

void DrawPage::OnResult(const PrizesDrawn& drawn) {
  if (!node->IsActive()) return;  // lights run where they are seen
  isPlaying_ = true;
  ShowWon(ReadThings(drawn.things));
}
void DrawPage::OnLog(const PrizeWinners& told) {
  if (told.activity != Activity() && NewActivityManage::IsActivityOpen(told.activity)) return;  // another one's
  log_.clear();
  for (const PrizeWinner& winner : told.winners)
    for (const ItemInfo& won : ReadThings(winner.things))
      log_ += (log_.empty() ? "" : "\n") +
          GameItemUtil::GetLanguageThenFormat(
              "text_ui_acitvity_8", {winner.player, GameItemUtil::GetItemName(won.configid), won.number});
  // During a result the log is only stored, as it could reveal the prize early; EndDraw shows it.
  if (!isPlaying_) ShowLog(log_);
}
