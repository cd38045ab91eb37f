/*
 * Sends a draw to the server and shows its prizes, buying tickets first if the player has too few.
 * Draw either sends the request and calls OnSent, or turns to Bought or AskToBuy, after which
 * OnBought may call Draw again. The prizes arrive in OnDrawn, which fills rewardItems_ and calls
 * the derived page's OnResult; that page ends the draw with ShowRewards.
 */
#include "features/finds/hunt_panel.h"

#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "records/finds.h"
#include "records/shop.h"
#include "tables/items.h"
#include "things/things.h"
#include "ui/buttons/kept_choice.h"
#include "ui/dialogs/common_message_panel.h"
#include "ui/dialogs/text_panels.h"

// Calls `use` with the hunt as a template argument, to choose its commands and messages: ForHunt(hunt, []<Hunt its> {
// Send(DrawFreeFind<its>()); }).
template <class Use>
static void ForHunt(Hunt hunt, Use use) {
  // A template argument must be a constant, so each hunt needs its own case. A value without one
  // calls nothing and reports no error.
  switch (hunt) {
    case Hunt::Items: return use.template operator()<Hunt::Items>();
    case Hunt::Runes: return use.template operator()<Hunt::Runes>();
    case Hunt::Skills: return use.template operator()<Hunt::Skills>();
  }
}

std::string HuntPanel::CostPhoto() const {
  const auto item = GameItemUtil::GetItemMainCfg(Cost().ItemID);
  return item ? item->Photo : "";
}
void HuntPanel::Init() {
  ReadManifest(ui);
  for (const Ref<SImage>& icon : {ui.BoughtImg1, ui.BoughtImg2}) SetPhoto(icon, CostPhoto());
}
void HuntPanel::OnStart() {
  ShowLuck();
  SetCostItemNum();
}
void HuntPanel::Register() {
  // Each hunt has its own message type, so a page hears only of draws in its own hunt.
  ForHunt(kind_.hunt, [this]<Hunt its> {
    Listen<FindsDrawn<its>>({this, [this](const FindsDrawn<its>& drawn) { OnDrawn(drawn.prizes); }});
  });
  Listen<BoughtFromStore>({this, &HuntPanel::OnBought});
  Listen(VIEW_ID_EQUIP_BAG, Cost().ItemID, {this, &HuntPanel::SetCostItemNum});
}
void HuntPanel::SeekForHelpBtnClick() { Explain(GetLanguageText(kind_.help)); }

// ---- the price

int HuntPanel::Held() const { return int(CountOf(Cost().ItemID, VIEW_ID_EQUIP_BAG)); }
void HuntPanel::SetCostItemNum() { SetText(ui.HaveNum, Held()); }
int64_t HuntPanel::SecondsToFree() const {
  // Times are in milliseconds, the interval in seconds. With an interval of 7200 and 1,800,000 ms
  // passed, 7200 - 1800 leaves 5400 seconds.
  const int64_t passed = ServerTimeManager::GetServerTime() - player_->GetPropLong(NamesOf(kind_.hunt).lastFree);
  return loader_->IntervalTime(kind_.hunt) - passed / 1000;
}
std::string HuntPanel::FreeText() const {
  // 5400 seconds give 1 hour and 30 minutes. Seconds are dropped, so the last minute shows 0 and
  // 0.
  const int64_t seconds = SecondsToFree();
  return seconds < 1 ? GetLanguageText(kind_.free)
                     : GameItemUtil::GetLanguageThenFormat("treasure_09", {seconds / 3600, seconds / 60 % 60});
}

bool& HuntPanel::AutoBought() const { return KeptChoice("hunts/" + std::to_string(int(kind_.hunt))); }
Row<StoreCfg> HuntPanel::Offer() const {
  return ConfigManager::Get<StoreCfgLoader>()->GetValueWithItemID(Cost().ItemID);
}
void HuntPanel::Bought(int count, int times) {
  const Row<StoreCfg> offer = Offer();
  if (!offer) return;
  if (GameItemUtil::GetCapitalNum(offer->CapitalType) < int64_t(count) * offer->SellValue)
    return TellLacking(offer->CapitalType);
  // Both are set before sending, because OnBought needs them to tell whether the tickets have come
  // and which draw to resume.
  awaited_ = times;
  had_ = Held();
  Send(BuyFromStore{offer->ID, count});
  buys_.Begin();
}
void HuntPanel::TellLacking(int) { OpenPanel("RechargePromptUIPanel"); }
void HuntPanel::AskToBuy(int count, int times) {
  const Row<StoreCfg> offer = Offer();
  auto dialog = offer ? OpenPanel("CommonMessagePanel").As<CommonMessagePanel>() : nullptr;
  if (!dialog) return;
  // With 3 tickets held, ten draws (count 8) ask for 5 more.
  const int lacking = std::max(1, count - Held());
  const std::string asked = GameItemUtil::GetLanguageThenFormat(
      "treasure_01", {GetLanguageText("name_" + std::to_string(Cost().ItemID)), offer->SellValue * lacking, lacking});
  dialog->Init({this, [this, lacking, times] { Bought(lacking, times); }}, ReplaceAll(asked, "\\n", "\n"), AutoBought(),
      GetLanguageText("treasure_08"), {this, [this](bool chosen) {
    AutoBought() = chosen;
    OnAutoBought();
  }});
}
void HuntPanel::OnBought(const BoughtFromStore& bought) {
  if (!node->IsActive() || bought.thing != Cost().ItemID) return;
  GameItemUtil::ShowSystemMessageByLanguage(
      "system_91000018", {bought.count, GameItemUtil::GetItemName(Cost().ItemID)});
  // Cleared even if the draw doesn't go on, so that a later purchase can't start it. Without
  // AutoBought the tickets are just kept, and the player must press the button again.
  const int times = std::exchange(awaited_, 0);
  // Goes on only if the tickets have arrived, so that nothing is bought twice. If they don't suffice, it buys more.
  if (AutoBought() && times > 0 && buys_.Lasts() && Held() > had_) Draw(times);
}

// ---- drawing

void HuntPanel::Draw(int times) {
  constexpr int boughtForTen = 8;
  if (IsPlaying()) return;
  // A free draw goes before tickets, and only a single draw can be free. ShowRewards reads the
  // flag later, to count no coins for it.
  isFreePlay_ = times == 1 && IsFree();
  const int bought = times == 1 ? 1 : boughtForTen;
  if (isFreePlay_) ForHunt(kind_.hunt, []<Hunt its> { Send(DrawFreeFind<its>()); });
  else if (Held() >= Cost().NeededFor(times)) ForHunt(kind_.hunt, [times]<Hunt its> { Send(DrawFinds<its>{times}); });
  else return AutoBought() ? Bought(bought, times) : AskToBuy(bought, times);
  // A purchase has already returned above, so OnSent runs only if a draw was requested.
  OnSent();
}

void HuntPanel::OnDrawn(const std::vector<int32_t>& prizes) {
  static const TreasureItemInfo unknown;  // keeps a prize in the list even if the tables don't have it
  rewardItems_.clear();
  for (int id : prizes) {
    const auto prize = Pool().Find(id);
    if (!prize) LogWarning(Format("a prize that is in no pool: {0}", {id}));
    rewardItems_.push_back(prize ? prize : Row<TreasureItemInfo>(&unknown));
  }
  OnResult();
}
void HuntPanel::ShowLuck() { SetText(ui.LuckyValue, player_->GetPropInt(NamesOf(kind_.hunt).luck)); }
void HuntPanel::ShowRewards() {
  ShowLuck();
  // Cleared before the panel opens, so that tabs and exit react again even if opening fails.
  IsPlayTreasure = false;
  std::string things;
  // One of item 501 and three of item 502 give "501,1;502,3".
  for (auto& prize : rewardItems_)
    things += (things.empty() ? "" : ";") + std::to_string(prize->ItemID) + "," + std::to_string(prize->ItemCount);
  if (!OpenPanel("BoxOpenUIPanel")) return;
  CallPanel("BoxOpenUIPanel", kind_.showPrizes, {things, isFreePlay_ ? 0 : Pool().coins * int(rewardItems_.size())});
}
