/*
 * Lets a player edit the guild's notice and sends it to the server. The OK button runs through the
 * checks in order: the rules, the length of the text, the free changes, and then a question about
 * the price. Each way that succeeds ends in Write, which sends the text and closes the panel.
 */
#include "net/patience.h"
#include "platform/text/input_field.h"
#include "properties/guild.h"
#include "services/guild.h"
#include "tables/guild.h"
#include "ui/items/consume_helper.h"
#include "ui/openings/guild.h"
#include "ui/panel.h"

struct GuildAnnouncementUIPanelManifest {
  WIDGET(InputField, inputfield, "inputannouncement");
};

// Changes the guild's notice. Some changes are free, later ones cost something. Opened with the current notice.
class GuildAnnouncementUIPanel : public UIBase {
  HANDLER(OnClickOkButton);
  HANDLER(OnClickCance);
  GuildAnnouncementUIPanelManifest ui;
  Patience writes_{1};      // while the server may still count the last change
  int countedBefore_ = -1;  // the number of changes before it

  void Init() override { ReadManifest(ui); }
  void OnStart() override { ui.inputfield->text = Given<ChangeNotice>().notice; }

  void OnClickCance() { DestroyPanel(uiName); }
  void OnClickOkButton() {
    // Without this row neither the free number nor the price is known, so nothing is sent and the
    // panel stays open.
    auto rules = ConfigManager::Get<GuildCfgLoader>()->GetValue(1);
    if (!rules) return;
    if (GuildTextLength(ui.inputfield->text.Get()) > GuildNoticeLength)
      return GameItemUtil::ShowSystemMessageByLanguage("FactionNotice_23");
    if (HasFree(*rules)) return Write();
    const Things prices = MoneyIn(rules->ChangeAnnounce);
    if (prices.empty()) return;
    const ThingCount price = prices.front();
    const int currency = ConfigManager::Get<ItemMainCfgLoader>()->GetCapitalIdByType(CurrencyOf(price.thing));
    // The price is captured by value, because the answer comes after this method has returned. The
    // text is sent if no recharge is needed to pay.
    GameItemUtil::CommonMessage({this,
                                    [this, price] {
      if (!GameItemUtil::ifNeedPopupRecharge(int(price.count), false)) Write();
    }},
        GameItemUtil::GetLanguageThenFormat("system_92002100",
            {rules->ChangeFreeCount, price.count, GetLanguageText("name_" + std::to_string(currency))}));
  }
  bool HasFree(const guild_config& rules) const {
    const int counted = MainPlayer()->Get(prop::GuildSetNoticeNum);
    // A change that was just sent counts as one more until the property moves. With 3 free changes
    // and 2 counted, 3 > 2 is free; right after a Write it is 3 > 2 + 1, so the price is asked.
    // Once the property differs from `countedBefore_`, the extra one is dropped and the change
    // isn't counted twice.
    return rules.ChangeFreeCount > counted + int(writes_.Lasts() && counted == countedBefore_);
  }
  void Write() {  // sends the text in the input field
    Send(WriteGuildNotice{ui.inputfield->text.Get()});
    writes_.Begin();
    countedBefore_ = MainPlayer()->Get(prop::GuildSetNoticeNum);
    Close();
  }
};
REGISTER(GuildAnnouncementUIPanel);
