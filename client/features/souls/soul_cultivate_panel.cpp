/*
 * Shows the spirit's level, the price of the next one and three bonuses, and sends a training
 * request when the player can pay. Price and bonuses are formulas in one table row, which At
 * evaluates for a given level. A request changes nothing here: Show redraws the panel when
 * spipro_lvl or SprintCoin changes.
 */
#include "core/helpers/convert.h"
#include "net/network_manager.h"
#include "properties/souls.h"
#include "records/souls.h"
#include "tables/formula_parser.h"
#include "tables/property_texts.h"
#include "tables/souls.h"
#include "ui/items/consume_helper.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct SoulCultivatePanelManifest {
  WIDGET(Text, m_level);
  WIDGET(Text, m_exp);          // the price of the next level
  WIDGET(Text, m_currency);     // the player's amount of that currency
  WIDGET(Rect, m_propContent);  // lines with "property_name", "num", and "add_num" for the next level
  WIDGET(TriggerListener, m_trainingBtn);
  WIDGET(TriggerListener, m_exitBtn);
};

// Trains the player's spirit for battle essence, one level at a time.
class SoulCultivatePanel : public UIBase {
  SoulCultivatePanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_exitBtn, {this, [this] { Close(); }});
    SetBtnClick(ui.m_trainingBtn, {this, [] {
      // CanPay reads the level and the balance at the moment of the click, so the decision does
      // not depend on what was last drawn.
      if (CanPay()) Send(TrainSpirit());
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
  static int Cost() {
    auto row = ConfigManager::Get<PropspiritCfgLoader>()->GetCfg();
    // The price belongs to the level being left: going from 4 to 5 costs Exp at Level 4. Without a
    // row the price is 0, which would count as payable, so Show hides the training button in that
    // case.
    return row ? At(row->Exp, MainPlayer()->Get(prop::spipro_lvl)) : 0;
  }
  static bool CanPay() { return MainPlayer()->GetPropLong(prop::SprintCoin) >= Cost(); }
  void Show() {
    auto row = ConfigManager::Get<PropspiritCfgLoader>()->GetCfg();
    const int level = MainPlayer()->Get(prop::spipro_lvl);
    SetText(ui.m_level, level);
    SetText(ui.m_currency, GameItemUtil::FormatPurseToString(MainPlayer()->GetPropLong(prop::SprintCoin)));
    const std::string price = row ? std::to_string(Cost()) : "";
    if (CanPay()) SetText(ui.m_exp, price);
    else SetTextForColor(ui.m_exp, price, 5);
    SetActive(ui.m_trainingBtn, bool(row));
    const auto lines = ShowChildren(ui.m_propContent->node, row ? 3 : 0);
    if (!row) return;
    const std::pair<int, const std::string*> gains[] = {
        {row->PropName1, &row->Prop1}, {row->PropName2, &row->Prop2}, {row->PropName3, &row->Prop3}};
    for (size_t i = 0; i < lines.size(); ++i) {
      const auto [property, formula] = gains[i];
      const auto amount = [&](int at) { return GameItemUtil::GetPropValueContent(property, At(*formula, at), 1); };
      SetText({lines[i], "property_name"}, GameItemUtil::GetPropName(property) + ":");
      // Level 0 has gained nothing yet, so it shows a plain 0 instead of the formula's value. The
      // next line gives the whole value after training, not the difference: at level 4 the two
      // texts come from levels 4 and 5.
      SetText({lines[i], "num"}, level < 1 ? "0" : amount(level));
      SetText({lines[i], "add_num"}, amount(level + 1));
    }
  }
};
REGISTER(SoulCultivatePanel);
