#include "features/finds/hunt_panel.h"

#include "net/network_manager.h"
#include "records/finds.h"
#include "records/shop.h"
#include "ui/buttons/kept_choice.h"
#include "ui/dialogs/common_message_panel.h"
#include "ui/dialogs/text_panels.h"
#include "ui/items/consume_helper.h"
#include "ui/items/tips_util.h"
#include "ui/text/time_left.h"

// The commands and messages of a hunt: ForHunt(hunt, []<Hunt its> { Send(DrawFreeFind<its>()); }).
template <class Use>
static void ForHunt(Hunt hunt, Use use) {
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
  for (const Ref<SImage>& icon : {ui.BoughtImg1, ui.BoughtImg2})
    SetPhoto(icon, GameItemUtil::GetItemPhoto(Cost().ItemID));
  SetPhoto(ui.HaveImg, GameItemUtil::GetItemPhoto(Cost().ItemID));
  SetCaption(ui.TenTime, GetLanguageText(kind.tenTimes));
}
void HuntPanel::OnStart() {
  isPlaying = false;
  if (ui.AutoBought) ui.AutoBought->SetSilently(BuysMissing(kind.hunt));
  SetText(ui.LuckyValue, player->GetPropInt(NamesOf(kind.hunt).luck));
  ShowPrices();
}
void HuntPanel::Register() {
  ForHunt(kind.hunt, [this]<Hunt its> {
    Listen<FindsDrawn<its>>({this, [this](const FindsDrawn<its>& drawn) { OnResult(drawn.prizes); }});
  });
  Listen<BoughtFromStore>({this, &HuntPanel::OnBought});
  Listen(VIEW_ID_EQUIP_BAG, Cost().ItemID, {this, &HuntPanel::ShowPrices});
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
  const Ref<Text> caption = ui.OneTime->node->GetBelow<Text>();
  StopTime(caption);
  SetText(caption, GetLanguageText(isFree ? kind.free : kind.once));
  if (HasFree() && !isFree)
    ShowTimeLeft(caption, NextFree(), {.onOver = {this, &HuntPanel::ShowPrices}, .write = [](int64_t seconds) {
      return GameItemUtil::GetLanguageThenFormat("treasure_09", {seconds / 3600, seconds / 60 % 60});
    }});
}
void HuntPanel::Bought(int count) {
  const Row<StoreCfg> offer = Offer();
  if (!offer) return;
  if (CountOf(CapitalType(offer->CapitalType)) >= int64_t(count) * offer->SellValue)
    Send(BuyFromStore{offer->ID, count});
  else OpenPanel("RechargePromptUIPanel");
}
void HuntPanel::PromitBought(int count) {
  const Row<StoreCfg> offer = Offer();
  auto dialog = offer ? OpenPanel("CommonMessagePanel").As<CommonMessagePanel>() : nullptr;
  if (!dialog) return;
  const int lacking = count - Held();
  dialog->Init({this, [this, lacking] { Bought(lacking); }},
      GameItemUtil::GetLanguageThenFormat("treasure_01",
          {GetLanguageText("name_" + std::to_string(Cost().ItemID)), offer->SellValue * lacking, lacking}),
      BuysMissing(kind.hunt), GetLanguageText("treasure_08"), {this, [this](bool chosen) {
    SetAuto(chosen);
    if (ui.AutoBought) ui.AutoBought->SetSilently(chosen);
  }});
}
void HuntPanel::SetAuto(bool on) { BuysMissing(kind.hunt) = on; }
void HuntPanel::OnBought(const BoughtFromStore& bought) {
  if (bought.thing != Cost().ItemID) return;
  GameItemUtil::ShowSystemMessageByLanguage(
      "system_91000018", {bought.count, GameItemUtil::GetItemName(Cost().ItemID)});
  if (BuysMissing(kind.hunt)) bought.count > 1 ? PlayWithTen() : Play();
}
void HuntPanel::OnCostIconClick(int, Ref<Node>) { TipsUtil::OnlyShowTipsByID(Cost().ItemID); }
void HuntPanel::SeekForHelpBtnClick(int, Ref<Node>) { Explain(GetLanguageText(kind.help)); }

// ---- the draw

void HuntPanel::Draw(int times, int bought) {
  isFreePlay = false;
  if (Held() >= Cost().NeededFor(times)) ForHunt(kind.hunt, [times]<Hunt its> { Send(DrawFinds<its>{times}); });
  else if (BuysMissing(kind.hunt)) Bought(bought);
  else PromitBought(bought);
}
void HuntPanel::Play() {
  if (isPlaying) return;
  if (!IsFree()) return Draw(1, 1);
  isFreePlay = true;
  ForHunt(kind.hunt, []<Hunt its> { Send(DrawFreeFind<its>()); });
}
void HuntPanel::PlayWithTen() {
  if (!isPlaying) Draw(10, 8);
}

void HuntPanel::OnResult(const std::vector<int32_t>& prizes) {
  if (prizes.size() != 1 && prizes.size() != 10) return;
  isPlaying = true;
  rewardItems.clear();
  for (int id : prizes) {
    if (auto prize = Pool().Find(id)) rewardItems.push_back(prize);
    else LogWarning(Format("a prize that is in no pool: {0}", {id}));
  }
  Reveal(rewardItems);
}
void HuntPanel::ShowRewards() {
  SetText(ui.LuckyValue, player->GetPropInt(NamesOf(kind.hunt).luck));
  isPlaying = false;
  std::string things;
  for (auto& prize : rewardItems)
    things += (things.empty() ? "" : ";") + std::to_string(prize->ItemID) + "," + std::to_string(prize->ItemCount);
  if (!OpenPanel("BoxOpenUIPanel")) return;
  CallPanel("BoxOpenUIPanel", kind.showPrizes, {things, isFreePlay ? 0 : Pool().coins * int(rewardItems.size())});
}
