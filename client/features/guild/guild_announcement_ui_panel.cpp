#include "core/texts/markup.h"
#include "platform/text/input_field.h"
#include "services/guild.h"
#include "tables/guild.h"
#include "ui/buttons/one_request.h"
#include "ui/items/spend_on_click.h"
#include "ui/panel.h"

struct GuildAnnouncementUIPanelManifest {
  WIDGET(InputField, inputfield);
  WIDGET(TriggerListener, putUp);
};

// The notice of the guild, to be written anew; after some free changes it costs something. Opened with the one that
// stands.
class GuildAnnouncementUIPanel : public UIBase {
  HANDLER(OnClickOkButton);
  GuildAnnouncementUIPanelManifest ui;
  OneRequest writing;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    ui.inputfield->text = std::get<0>(Given<std::string>());
    ShowPrice();
  }
  void Register() override {
    Listen(MainPlayer(), "GuildSetNoticeNum", {this, [this] {
      if (writing.IsWaiting()) Close();  // his is up; one that is refused stays before him
      else ShowPrice();
    }}, Hears::WhileShown);
  }
  void ShowPrice() {
    const auto rules = ConfigManager::Get<GuildCfgLoader>()->GetValue(1);
    if (rules) PricedAt(ui.putUp, sameAgain, HasFree(*rules) ? Things() : MoneyIn(rules->ChangeAnnounce));
  }

  void OnClickOkButton() {
    auto rules = ConfigManager::Get<GuildCfgLoader>()->GetValue(1);
    if (!rules) return;
    if (GuildTextLength(ui.inputfield->text.Get()) > GuildNoticeLength)
      return GameItemUtil::ShowSystemMessageByLanguage("FactionNotice_23");
    if (HasFree(*rules)) return Write();
    GameItemUtil::CommonMessage({this, [this, rules] {
      if (ConsumeHelper::AskFor(MoneyIn(rules->ChangeAnnounce))) Write();
    }}, {this, [rules] {
      const ThingCount price = MoneyIn(rules->ChangeAnnounce).front();
      const Variant currency = Markup(GameItemUtil::GetItemName(price.thing));
      return HasFree(*rules)
          ? ""
          : GameItemUtil::GetLanguageThenFormat("system_92002100", {rules->ChangeFreeCount, price.count, currency});
    }, "question_free_again"});
  }
  static bool HasFree(const guild_config& rules) {
    return rules.ChangeFreeCount > MainPlayer()->GetPropInt("GuildSetNoticeNum");
  }
  void Write() {  // what stands there now
    if (writing.Begin()) Send(WriteGuildNotice{ui.inputfield->text.Get()});
  }
};
REGISTER(GuildAnnouncementUIPanel);
