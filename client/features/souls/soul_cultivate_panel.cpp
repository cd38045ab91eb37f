#include "core/helpers/convert.h"
#include "net/network_manager.h"
#include "properties/souls.h"
#include "records/souls.h"
#include "tables/formula_parser.h"
#include "tables/property_texts.h"
#include "tables/souls.h"
#include "ui/items/rising_lines.h"
#include "ui/items/consume_helper.h"
#include "ui/panel.h"

struct SoulCultivatePanelManifest {
  WIDGET(Text, m_level);
  WIDGET(Text, m_exp);          // what the next level takes
  WIDGET(Text, m_currency);     // and how much of that he has
  WIDGET(Rect, m_propContent);  // lines: what it gives, and what the next level makes of that
  WIDGET(TriggerListener, m_trainingBtn);
};

// The player trains his spirit, a level each time, for breath of battle.
class SoulCultivatePanel : public UIBase {
  SoulCultivatePanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_trainingBtn, {this, [](int, Ref<Node>) {
      if (ConsumeHelper::Has(Cost())) Send(TrainSpirit());
      else GameItemUtil::ShowSystemMessageByLanguage("capital_type_13");
    }});
  }
  void OnStart() override { Show(); }
  void Register() override {
    for (const char* property : {"spipro_lvl", "SprintCoin"})
      Listen(MainPlayer(), property, {this, &SoulCultivatePanel::Show});
  }

  static int At(const std::string& formula, int level) {
    return GameConvert::IntConvert(FormulaParserManager::CalcFormula({{"Level", float(level)}}, formula));
  }
  static Things Cost() {
    auto row = ConfigManager::Get<PropspiritCfgLoader>()->GetCfg();
    return row ? Things{{CapitalType::BattleBreath, At(row->Exp, MainPlayer()->Get(prop::spipro_lvl))}} : Things();
  }
  void Show() {
    auto row = ConfigManager::Get<PropspiritCfgLoader>()->GetCfg();
    const int level = MainPlayer()->Get(prop::spipro_lvl);
    SetText(ui.m_level, level);
    SetText(ui.m_currency, GameItemUtil::FormatPurseToString(MainPlayer()->GetPropLong(prop::SprintCoin)));
    const Things cost = Cost();
    const std::string price = cost.empty() ? "" : std::to_string(cost.front().count);
    if (ConsumeHelper::Has(cost)) SetText(ui.m_exp, price);
    else SetTextForColor(ui.m_exp, price, 5);
    SetActive(ui.m_trainingBtn, bool(row));
    if (!row) return ShowRising(ui.m_propContent->node, {});
    const std::pair<int, const std::string*> gains[] = {
        {row->PropName1, &row->Prop1}, {row->PropName2, &row->Prop2}, {row->PropName3, &row->Prop3}};
    RisingLines lines;
    for (auto [property, formula] : gains) {
      auto amount = [&](int at) { return GameItemUtil::GetPropValueContent(property, At(*formula, at), 1); };
      lines.push_back({GameItemUtil::GetPropName(property) + ":", level < 1 ? "0" : amount(level), amount(level + 1)});
    }
    ShowRising(ui.m_propContent->node, lines);
  }
};
REGISTER(SoulCultivatePanel);
