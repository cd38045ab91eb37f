#include "core/texts/markup.h"
#include "platform/text/input_field.h"
#include "services/guild.h"
#include "tables/guild.h"
#include "ui/items/consume_helper.h"
#include "ui/panel.h"

struct GuildAnnouncementUIPanelManifest {
  WIDGET(InputField, inputfield);
};

// The notice of the guild, to be written anew; after some free changes it costs something. Opened with the one that
// stands.
class GuildAnnouncementUIPanel : public UIBase {
  HANDLER(OnClickOkButton);
  GuildAnnouncementUIPanelManifest ui;

  void Init() override { ReadManifest(ui); }
  void OnStart() override { ui.inputfield->text = std::get<0>(Given<std::string>()); }

  void OnClickOkButton() {
    auto rules = ConfigManager::Get<GuildCfgLoader>()->GetValue(1);
    if (!rules) return;
    if (GuildTextLength(ui.inputfield->text.Get()) > GuildNoticeLength)
      return GameItemUtil::ShowSystemMessageByLanguage("FactionNotice_23");
    if (HasFree(*rules)) return Write();
    const auto price = Split(rules->ChangeAnnounce, ',');
    const int currency = ParseInt(price.front()), amount = ParseInt(price.back());
    GameItemUtil::CommonMessage({this, [this, currency, amount] {
      if (ConsumeHelper::AskFor({{CapitalType(currency), amount}})) Write();
    }}, {this, [rules, currency, amount] {
      return HasFree(*rules) ? "" : GameItemUtil::GetLanguageThenFormat("system_92002100",
                                        {rules->ChangeFreeCount, amount, Markup(GameItemUtil::GetItemName(-currency))});
    }, "question_free_again"});
  }
  static bool HasFree(const guild_config& rules) {
    return rules.ChangeFreeCount > MainPlayer()->GetPropInt("GuildSetNoticeNum");
  }
  void Write() {  // what stands there now
    Send(WriteGuildNotice{ui.inputfield->text.Get()});
    Close();
  }
};
REGISTER(GuildAnnouncementUIPanel);
