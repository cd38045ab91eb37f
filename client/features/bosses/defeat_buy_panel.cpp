#include "core/config/system_cfg.h"
#include "net/network_manager.h"
#include "tables/boss_info.h"
#include "tables/formula_parser.h"
#include "ui/buttons/one_request.h"
#include "ui/items/spend_on_click.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

struct DefeatBuyPanelManifest {
  WIDGET(Rect, dropView);
  WIDGET(Text, surplus_open_times);
  WIDGET(Text, box_valid_time);
  WIDGET(TriggerListener, buy_button);
  WIDGET(TriggerListener, button_common);
  WIDGET(TriggerListener, button_extreme);
  WIDGET(Rect, common_item_count);
  WIDGET(Rect, extreme_item_count);
};

// What a boss has left behind: what may be in it, and the two keys that open it. What the player lacks is offered to him.
// Opened with the boss, and the second of the server's clock at which it is gone; a message of the server has both in one text.
class DefeatBuyPanel : public UIBase {
  HANDLER(OnBuyBtn);
  DefeatBuyPanelManifest ui;
  OneRequest buying;
  int m_bossConfigid = 0;
  int64_t end = 0;  // seconds

  static std::string Setting(const char* key) { return ConfigManager::Get<SystemCfgLoader>()->GetSystemConfig("WorldBoss", key); }
  static int Used(const char* property) { return MainPlayer()->GetPropInt(property); }
  static int Left() { return ParseInt(Setting("BossDefeatBuy")) - Used("BossDefeatBuyDay"); }

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    end = Data().GetInt(1);
    m_bossConfigid = Data().GetInt(0);
    const std::string both = Data().GetString(0);
    if (const auto parts = Split(both, ','); parts.size() == 2) m_bossConfigid = ParseInt(parts[0]), end = ParseLong(parts[1]);
    Things things;
    for (Row<BossCloneCfg> row : ConfigManager::Get<BossCloneLoader>()->GetAllConfig()) {
      Ref<BossInfo> boss = row->PageType > 0 ? BossInfo::CreateBossInfo(row) : nullptr;
      if (!boss || boss->BossConfigID() != m_bossConfigid) continue;
      things.clear();
      for (int thing : boss->BoxID()) things.emplace_back(thing, 1);
    }
    ShowItems(ui.dropView, things);
    ShowTimeLeft(ui.box_valid_time, end * 1000, {.write = [](int64_t left) { return GameItemUtil::GetLanguageThenFormat("FightWinPanel_1", {left / 60, left % 60}); }});
    ShowKeys();
  }
  void OnUpdate() override { if (end > 0 && ServerTimeManager::GetServerTime() >= end * 1000) Close(); }
  void Register() override { Listen(MainPlayer(), "BossDefeatBuyDay", {this, &DefeatBuyPanel::ShowKeys}); }
  void ShowKeys() {
    SetText(ui.surplus_open_times, Left());
    ShowKey(ui.button_common, ui.common_item_count, "BossDefeatBuySpendOrdinary", CLIENT_CUSTOMMSG_BUY_BOSS_DEFEAT_COMMON);
    ShowKey(ui.button_extreme, ui.extreme_item_count, "BossDefeatBuySpendSupreme", CLIENT_CUSTOMMSG_BUY_BOSS_DEFEAT_EXTREME);
  }
  void ShowKey(const Ref<TriggerListener>& button, const Ref<Rect>& price, const char* key, CLIENT_CUSTOM_MESSAGE_ENUM command) {
    const std::string cost = Setting(key);
    const auto fields = Split(cost, ',');
    if (fields.size() != 2) return LogError(Format("system_cfg: WorldBoss {0} is no thing and its count", {key}));
    SpendOnClick(button, price, {{ParseInt(fields[0]), ParseInt(fields[1])}}, {this, [this, command] { NetworkManager::SendCustom(command, {m_bossConfigid}); }},
                 Left() < 1 ? GetLanguageText("richang_02") : "");
  }
  void OnBuyBtn() {
    const int bought = Used("DefeatBuyCounts");
    if (bought >= ParseInt(Setting("DefeatBuyCount"))) return GameItemUtil::ShowSystemMessageByLanguage("system_91000359");
    const int price = int(FormulaParserManager::CalcFormula({{"BuyCount", bought}}, Setting("DefeatBuyCost")));
    GameItemUtil::CommonMessage({this, [this, price] {
      if (!GameItemUtil::ifNeedPopupRecharge(price, false) && buying.Begin()) NetworkManager::SendCustom(CLIENT_CUSTOMMSG_BUY_BOSS_DEFEAT_COUNTS, {1});
    }}, {}, GameItemUtil::GetLanguageThenFormat("system_91000358", {price}));
  }
};
REGISTER(DefeatBuyPanel);
