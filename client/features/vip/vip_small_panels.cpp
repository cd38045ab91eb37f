#include "core/open_with.h"
#include "features/vip/gift_items.h"
#include "net/network_manager.h"
#include "records/player_records.h"
#include "records/vip.h"
#include "services/events/event_checks.h"
#include "services/vip.h"
#include "tables/event_shows.h"
#include "ui/items/consume_helper.h"
#include "ui/items/tips_util.h"
#include "ui/openings/instances.h"
#include "ui/openings/shop.h"
#include "ui/panel.h"
#include "ui/widgets/areas.h"
#include "ui/widgets/node_looks.h"

struct VipGiftPanelManifest {
  WIDGET(Rect, DayGiftBagItemContent);
  WIDGET(TriggerListener, DayGiftBagGetBtn);
  WIDGET(TriggerListener, m_Exit);
};

// The daily gift of a VIP level. Opened with the level. The player can only take the gift of the own level.
class VipGiftPanel : public UIBase {
  HANDLER(ItemClick);
  VipGiftPanelManifest ui;
  int curShowVipLevel_ = 0;
  bool mayTake_ = true;  // until the server says no

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_Exit, {this, [this] { Close(); }});
    SetBtnClick(ui.DayGiftBagGetBtn, {this, &VipGiftPanel::ClickDayGiftBagGetBtn});
  }
  void OnStart() override {
    if (Data().Count() != 1) return;
    curShowVipLevel_ = Given<SeeVipGift>().level;
    auto gift = ConfigManager::Get<VipGiftCfgLoader>()->GetConfig(curShowVipLevel_);
    if (!gift) return;
    ShowGiftItems(ui.DayGiftBagItemContent, gift->DayGiftItems);
    if (const auto its = VipGiftsTaken::Find(MainPlayer(), curShowVipLevel_))
      mayTake_ = its->taken < 1 && curShowVipLevel_ == MainPlayer()->Get(prop::VIPLevel);
    SetGrey(ui.DayGiftBagGetBtn, !mayTake_);
  }
  void ClickDayGiftBagGetBtn() {
    if (!mayTake_) return;
    Send(TakeDailyVipGift{curShowVipLevel_});
    Close();
  }
  void ItemClick(int, Ref<Node> place) {
    const auto gift = ConfigManager::Get<VipGiftCfgLoader>()->GetConfig(curShowVipLevel_);
    const auto index = size_t(KeyOf(place));
    if (gift && index < gift->DayGiftItems.size()) TipsUtil::OnlyShowTipsByID(gift->DayGiftItems[index].ItemID);
  }
};
REGISTER(VipGiftPanel);

struct RenewRecommendPanelManifest {
  WIDGET(Text, MonthPrice);
  WIDGET(Text, SeasonPrice);
  WIDGET(Text, YearPrice);
};

// Offers the three paid VIP cards again.
class RenewRecommendPanel : public UIBase {
  HANDLER(BecomeVip);  // for the buttons "buy_1", the month card, to "buy_3"
  HANDLER(Exit);
  RenewRecommendPanelManifest ui;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    int card = 0;
    for (const auto& price : {ui.MonthPrice, ui.SeasonPrice, ui.YearPrice}) SetText(price, PriceOf(++card));
  }
  static int PriceOf(int card) {
    const auto row = ConfigManager::Get<VipCfgLoader>()->GetCardInfo(card);
    return row ? int(row->Vipspend) : 0;
  }
  void Exit() { Close(); }
  void BecomeVip(int, Ref<Node> button) {
    const int card = KeyOf(button, "_"), gold = PriceOf(card);
    GameItemUtil::CommonMessage({this,
                                    [card, gold] {
      if (!GameItemUtil::ifNeedPopupRecharge(gold, false)) Send(BuyVipCard{card});
    }},
        {this, [this] { Close(); }}, GameItemUtil::GetLanguageThenFormat(Format("VIPBuy_{0}", {card}), {gold}));
  }
};
REGISTER(RenewRecommendPanel);

// Tells that a VIP trial begins or has ended. The panel closes by itself.
class VipNotice : public UIBase {
  HANDLER(OnClickClosePanel);

 protected:
  void OnStart() override { OnEnable(); }
  void OnEnable() override {  // the panel appears again after something has hidden it
    StopRoutine("CloseSoon");
    StartRoutine(CloseSoon(), "CloseSoon");
  }
  void OnClose() override { StopAllRoutines(); }
  void ToVip() { OpenWith("RechargeSelectUIPanel", "SelectVip"); }

 private:
  void OnClickClosePanel() { Close(); }
  Routine CloseSoon() {
    co_await Seconds(5);
    Close();
  }
};
// Opened with "Experience" when the trial begins by itself. The button then only closes the panel. Otherwise it also
// opens the VIP page.
class VIPExperienceUIPanel : public VipNotice {
  HANDLER(GoToBought);
  bool LeadsToVip() { return Given<TellVipTrial>().state.value_or("Recharge") == "Recharge"; }
  void GoToBought() {
    const bool leads = LeadsToVip();
    Close();
    if (leads) ToVip();
  }
};
REGISTER(VIPExperienceUIPanel);

class VIPExpiredUIPanel : public VipNotice {
  HANDLER(GotoRenew);
  void GotoRenew() {
    Close();
    ToVip();
  }
};
REGISTER(VIPExpiredUIPanel);

struct VIPPromptUIPanelManifest {
  WIDGET(SImage, VIPLevelImg);
  WIDGET(Text, canBuyNum);
  WIDGET(Text, alreadyBuyNum);
  WIDGET(TriggerListener, m_buy);
  WIDGET(TriggerListener, m_close);
};

// Sells one more entry into an instance, within the limits of the VIP level. Opened with the kind of limit and the
// event.
class VIPPromptUIPanel : public UIBase {
  VIPPromptUIPanelManifest ui;
  ActionType kind_{};
  int event_ = 0;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_close, {this, [this] { Close(); }});
    SetBtnClick(ui.m_buy, {this, &VIPPromptUIPanel::OnBuy});
  }
  void OnStart() override {
    const auto given = Given<BuyEntries>();
    if (Data().Count() != 2) return Close();
    kind_ = given.kind;
    event_ = given.event;
    Show();
  }
  void Register() override {
    whileOpen_.Listen<VipLimits>(MainPlayer(),
        NetObject::RecordCallback{this,
            [this](Ref<NetObject> player, const std::string&, NetObjectRecordChangeTypes, int row, int column,
                const Variant& before) {
      const bool isDone = column == VipLimits::Column(&VipLimits::done);  // at midnight the value goes back to 0
      if (isDone && VipLimits::Of(player)[row].done > before.GetInt())
        GameItemUtil::ShowSystemMessageByLanguage("richang_01");
      Show();
    }});
    Listen(MainPlayer(), prop::StageTempleCount, {this, &VIPPromptUIPanel::Show});
  }
  VipLimits Limit() const { return *VipInfoManager::GetLimitRec(kind_); }
  void Show() {
    SetPhoto(ui.VIPLevelImg, Format("badge_{0}", {MainPlayer()->Get(prop::VIPLevel)}));
    SetText(ui.canBuyNum, Limit().most);
    SetText(ui.alreadyBuyNum, Limit().done);
    SetGrey(ui.m_buy, Limit().done >= Limit().most || (IsForTemple() && !HasUsedMoreThanBought()));
  }
  bool IsForTemple() const { return kind_ == ActionType::VIP_TYPE_CLONE_GENIE; }

  // Whether the player has used more entries today than were bought. Until then, more can't be bought.
  bool HasUsedMoreThanBought() {
    if (IsForTemple()) return MainPlayer()->Get(prop::StageTempleCount) < RuleUtils::EntriesOfDay();
    const char* panels[] = {"EmoshenyuanPanel", "PaoxiaoClonePanel", "HeroFightPanel"};
    const ActionType kinds[] = {
        ActionType::VIP_TYPE_CLONE_EXP, ActionType::VIP_TYPE_CLONE_SOUL, ActionType::VIP_TYPE_MERIDIAN};
    for (size_t i = 0; i < std::size(kinds); ++i)
      if (kinds[i] == kind_) return Limit().done < EventFinishCount(panels[i]);
    return true;
  }
  static int EventFinishCount(const char* panel) {
    return RuleUtils::GetEventFinishCount(
        ParseInt(Split(ConfigManager::Get<CommonEventShowLoader>()->GetConfig(panel), ',')[0]));
  }
  void OnBuy() {
    if (!HasUsedMoreThanBought()) {
      const bool isTold = !IsForTemple() && kind_ != ActionType::VIP_TYPE_CLONE_SOUL;
      if (isTold) GameItemUtil::ShowSystemMessageByLanguage("system_91000364");
      return;
    }
    if (Limit().done >= Limit().most) return GameItemUtil::ShowSystemMessageByLanguage("richang_02");
    Send(BuyVipEntry{.kind = int(kind_), .event = event_});
  }
};
REGISTER(VIPPromptUIPanel);
