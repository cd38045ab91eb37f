#include "kits/activities/activity_with_details.h"
#include "kits/activities/showcase.h"
#include "net/network_manager.h"
#include "platform/widgets/tween.h"
#include "records/activities.h"
#include "tables/activity_shows.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/consume_helper.h"
#include "ui/text/time_left.h"

struct ZeroYuanCellManifest {
  WIDGET(Text, giftName);
  WIDGET(Rect, select);
};
class ZeroYuanCell : public CellOf<ZeroYuanCellManifest> {};
REGISTER(ZeroYuanCell);

struct ZeroYuanGiftPanelManifest {
  WIDGET(Text, m_level);
  WIDGET(Text, m_name);
  WIDGET(Text, m_backTime);
  WIDGET(Text, m_backMoney);
  WIDGET(SImage, m_MoneyIcon);
  WIDGET(Text, m_MoneyNum);
  WIDGET(Rect, m_items);
  WIDGET(TweenPosition, tween);  // pictures and things float a little
  WIDGET(Rect, effectTrans);
  WIDGET(SImage, m_icon);
  WIDGET(RenderRotation, m_render);
  WIDGET(Rect, m_price);
  WIDGET(TriggerListener, GetBtn);
  WIDGET(Text, time);
  WIDGET(Text, needhint);
};

// Things for gold that is only lent: after some days it comes back. Some cost nothing at all.
class ZeroYuanGiftPanel : public ActivityWithDetails<activity_template_58Loader, ZeroYuanCell> {
  static constexpr int gifts = 1007, opening = 8000084;
  ZeroYuanGiftPanelManifest ui;
  Showcase showcase_;

  int Chosen() override { return gifts; }
  void Init() override {
    ActivityWithDetails::Init();
    ReadManifest(ui);
  }
  void OnStart() override {
    ActivityWithDetails::OnStart();
    if (!Shown().empty()) PlayUIEffect(opening, ui.effectTrans, SortTypeEnum::FRONT, true);
  }
  void OnClose() override {
    StopUIEffect(opening, ui.effectTrans);
    ActivityWithDetails::OnClose();
  }
  void Register() override {
    ActivityWithDetails::Register();
    Listen(MainPlayer(), prop::Level, {this, [this] { ShowMore(); }});
  }

  void ShowRow(ZeroYuanCell& cell, const INewActvity& part, const PaidBackGift&) override {
    SetText(cell.ui.giftName, GetLanguageText(Format("text_{0}_2", {part.ActivityKey})));
    SetActive(cell.ui.select, IsChosen(part));
  }

  void ShowChosen(const Ref<INewActvity>& part) override {
    for (WidgetOf<Node> widget : std::initializer_list<WidgetOf<Node>>{ui.m_items, ui.m_icon, ui.m_render,
             ui.m_MoneyIcon, ui.m_MoneyNum, ui.m_price, ui.GetBtn, ui.time, ui.needhint})
      SetActive(widget, false);
    const auto row = part ? RowOf(*part) : nullptr;
    SetText(ui.m_name, row ? GetLanguageText(Format("text_{0}_2", {part->ActivityKey})) : "");
    SetText(ui.m_level, row ? GetLanguageText(Format("text_{0}_1", {part->ActivityKey})) : "");
    SetText(ui.m_backTime, row ? GameItemUtil::GetLanguageThenFormat("text_1007_3", {row->waitTime}) : "");
    SetText(ui.m_backMoney,
        row ? GameItemUtil::GetLanguageThenFormat(row->costMoney > 0 ? "text_1007_4" : "text_1007_6", {row->backMoney})
            : "");
    if (!row) return;
    for (WidgetOf<Node> widget : std::initializer_list<WidgetOf<Node>>{ui.m_items, ui.m_MoneyIcon, ui.m_MoneyNum})
      SetActive(widget, true);
    SetPhoto(ui.m_MoneyIcon, row->costMoney > 0 ? "20882001" : "20882002");
    SetText(ui.m_MoneyNum, row->backMoney);
    ShowItems(ui.m_items, ForPlayer(row->itemInfoList));
    ShowPicture(row->model);
    ShowPurchase(*part, *row);
  }
  void ShowPicture(const ShownModel& model) {
    using enum UIMODEL_SHOWTYPE;
    const bool isPicture = model.showType == PHOTO;
    SetActive(ui.m_icon, isPicture);
    if (isPicture) SetPhoto(ui.m_icon, ForPlayer(model));
    else if (model.showType != FACTION) showcase_.Show(ui.m_render, model, uiName);
    if (!ui.tween) return;
    ui.tween->ResetToBeginning();
    ui.tween->SetEnabled(isPicture || model.showType == MODEL || model.showType == EFFECT);  // people stand still
  }

  // Missing levels, the price, or until when the gold is away.
  void ShowPurchase(const INewActvity& part, const PaidBackGift& row) {
    const int missing = row.level - MainPlayer()->Get(prop::Level), key = part.ActivityKey;
    SetActive(ui.needhint, missing > 0);
    if (missing > 0) SetText(ui.needhint, GameItemUtil::GetLanguageThenFormat("text_1007_5", {missing}));
    // once it is over, gold still comes back, but nothing is sold
    const bool isOffered = missing <= 0 && part.Status == NewActivityStatus::Init && !INewActvity::IsOver(gifts);
    SetActive(ui.GetBtn, isOffered);
    SetActive(ui.m_price, isOffered && row.costMoney > 0);
    SetCaption(ui.GetBtn, GetLanguageText(row.costMoney < 1 ? "FirstRecharge02" : "Button_tips_12"));
    ShowCost(ui.m_price, {{CapitalType::Gold, row.costMoney}});
    ui.GetBtn->AddEventListener(PointerKind::Click, {this, [key, price = row.costMoney](int, Ref<Node>) {
      if (!GameItemUtil::ifNeedPopupRecharge(price, false)) Send(BuyOnLoan{.activity = gifts, .part = key});
    }});
    ui.GetBtn->AddEventListener(
        PointerKind::Click, {this, [key](int, Ref<Node>) { Send(BuyOnLoan{.activity = gifts, .part = key}); }});
    if (part.Status == NewActivityStatus::Init) return;
    const DateTime back = ServerTimeManager::ConvertDoubleToDateTime(part.Cur_step + part.Total_step);
    SetActive(ui.time, back > ServerTimeManager::GetCurrDateTime());
    ShowTimeLeft(ui.time, back, {.onOver = {this, [this] { SetActive(ui.time, false); }}, .write = [](int64_t seconds) {
      return std::to_string(seconds / 86400) + GameItemUtil::GetLanguage("system_91000063") +
          std::to_string(seconds / 3600 % 24) + GameItemUtil::GetLanguage("system_91000064");
    }});
  }
};
REGISTER(ZeroYuanGiftPanel);
