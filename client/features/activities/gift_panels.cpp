// Gifts that belong to no activity: those for this player, and those for gift codes.
#include "core/config/parse_util.h"
#include "kits/activities/condition_activity_cell.h"
#include "net/network_manager.h"
#include "platform/text/input_field.h"
#include "records/activities.h"
#include "ui/items/reward_slot.h"
#include "ui/items/tips_util.h"
#include "ui/lists/list_rows.h"
#include "ui/panel.h"

struct SpecialAwardUIPanelManifest {
  WIDGET(LoopVerticalScrollView, m_loopVertical, ConditionActivityCell);
  WIDGET(Text, m_time);  // always shown
};
// Init only binds ShowAward to the list and writes the fixed time text. Rows appear once
// ShowSpecialAwardInfo has been given the gifts.
class SpecialAwardUIPanel : public UIBase {
  HANDLER(OnClickExchange);
  HANDLER(ClickItemShowTips);

  struct SpecialAward {
    int awardIndex = 0;
    bool isTaken = false;
    std::string content;  // a language key
    std::vector<ItemInfo> itemList;
  };
  SpecialAwardUIPanelManifest ui;
  ListRows<SpecialAward> awards_;

  void Init() override {
    ReadManifest(ui);
    awards_.Use(ui.m_loopVertical, {this, &SpecialAwardUIPanel::ShowAward});
    SetText(ui.m_time, GetLanguageText("text_ui_acitvity_10"));
  }

  OPERATION(ShowSpecialAwardInfo);
  void ShowSpecialAwardInfo(QuickVarList& gifts) {  // called by the panel that contains this page
    std::vector<SpecialAward> all;
    for (int i = 0; i < gifts.Count(); ++i) {
      const std::string gift = gifts.GetString(i);
      // The fields are the award's index, a taken flag, a language key, and then pairs of item id
      // and count. For example, "3-0-some_key-1001-5-1002-1" is award 3, not yet taken, with five
      // of item 1001 and one of item 1002. A key must not contain '-', or the fields after it
      // would shift.
      const auto parts = Split(gift, '-');
      // A gift needs at least its index, flag and key. With fewer parts it gets no row; with
      // exactly three it gets a row without items.
      if (parts.size() < 3) continue;
      SpecialAward& award =
          all.emplace_back(SpecialAward{ParseInt(parts[0]), ParseInt(parts[1]) >= 1, std::string(parts[2]), {}});
      // An id without a count is dropped: with six parts, the pair at 3 and 4 is read and part 5
      // is left out.
      for (size_t part = 3; part + 1 < parts.size(); part += 2)
        award.itemList.push_back({.configid = ParseInt(parts[part]), .number = ParseInt(parts[part + 1])});
    }
    awards_.Open(all);
  }
  void ShowAward(Ref<LoopViewPoolCell> cell, const SpecialAward& award) {
    auto& row = cell.As<ConditionActivityCell>()->ui;
    cell->node->name = std::to_string(award.awardIndex);
    SetText(row.desText, GetLanguageText(award.content));
    ShowRewards(row.item, award.itemList);
    SetActive(row.stepText, false);
    SetActive(row.gotoBtn, false);
    // The button and the taken mark exclude each other. Both are set for every row, because a
    // pooled cell may still look like the award it showed before.
    SetActive(row.exchangeBtn, !award.isTaken);
    SetActive(row.reachTrans, award.isTaken);
  }
  // Sends the index parsed from the gift's text, not the position of the row. A button without an
  // award does nothing.
  void OnClickExchange(int, Ref<Node> button) {
    if (auto award = awards_.At(button)) Send(TakeWaitingGift{award->awardIndex});
  }
  void ClickItemShowTips(int, Ref<Node> slot) { TipsUtil::OnlyShowTipsByID(KeyOf(slot)); }
};
REGISTER(SpecialAwardUIPanel);

struct GiftExchangeUIPanelManifest {
  WIDGET(InputField, giftText);
  WIDGET(TriggerListener, recieveBtn);
};
class GiftExchangeUIPanel : public UIBase {
  GiftExchangeUIPanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.recieveBtn, {this, &GiftExchangeUIPanel::GetGift});
  }
  // Only an empty text is stopped here, with a message. Anything else is sent as it was typed.
  void GetGift() {
    if (ui.giftText->text->empty()) GameItemUtil::ShowSystemMessageByLanguage("text_ui_code");
    else Send(UseGiftCode{ui.giftText->text.Get()});
  }
};
REGISTER(GiftExchangeUIPanel);
