/*
 * Shows a worn soul's level, its first bonus, the bonus for the next level and the price, and
 * sends the request to raise it. OnStart takes the soul from the opening data, Show draws it and
 * records in canPay_ whether the price can be met, and Raise relies on that record. The level is
 * not changed here; SoulRaised and changes of the three currencies call Show again.
 */
#include "features/souls/worn_souls.h"
#include "net/network_manager.h"
#include "records/souls.h"
#include "tables/formula_parser.h"
#include "tables/properties.h"
#include "tables/property_texts.h"
#include "things/things.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/quality.h"
#include "ui/openings/runes.h"
#include "ui/panel.h"

// Raises a worn soul to its next level.
class SoulUpdatesPanel : public UIBase {
  E_VIEW_ID_DEF viewDef_ = VIEW_ID_SOUL_BOX;
  Ref<NetObject> soul_;
  bool canPay_ = false;  // as it was when the price was shown

  void Init() override {
    SetBtnClick({node, "Updates/Button_Level"}, {this, [this] { Raise(); }});
    SetBtnClick({node, "Updates/Exit"}, {this, [this] { Close(); }});
  }
  void OnStart() override {
    const auto given = Given<RaiseWornSoul>();
    viewDef_ = given.bag;
    // A soul from another view is dropped. Show and Raise then find no row and return early, so
    // nothing is drawn or sent.
    soul_ = given.bag == VIEW_ID_SOUL_BOX ? given.soul : nullptr;
    Show();
  }
  void Register() override {
    Listen<SoulRaised>({this, &SoulUpdatesPanel::Show});
    for (const char* coin : {"SoulCoin", "SoulEssence", "SoulCore"})
      Listen(MainPlayer(), coin, {this, &SoulUpdatesPanel::Show});
  }
  void OnClose() override { soul_ = nullptr; }

  void Show() {
    const auto row = SoulRow(soul_);
    if (!row) return;
    const int level = soul_->Get(prop::Level);
    FillSlot({node, "Updates/equip/icon", "Updates/equip/bg", "Updates/equip/frame"}, row->ID);
    SetText({node, "Updates/equip/neme"}, GetLanguageText(Format("name_{0}", {row->ID})));
    SetText({node, "Updates/equip/Level"}, Format("Lv.{0}", {level}));
    const auto gains = GameItemUtil::GainsOf(soul_);
    if (gains.empty()) return;
    // The price is the formula at the current level, with its fraction cut off, in the currency
    // that the soul's row names.
    const int owned = GameItemUtil::GetCapitalNum(row->UpCapitalType), cost = int(ValueAt(row->UpgradeExp, level));
    canPay_ = owned >= cost;
    constexpr Color enough{0.12f, 0.4f, 0.28f}, tooLittle{0.66f, 0.2f, 0.145f};
    SetText({node, "Updates/need/value"}, Format("{0}/{1}", {owned, cost}));
    SetTextColor({node, "Updates/need/value"}, canPay_ ? enough : tooLittle);
    SetPhoto({node, "Updates/need/icon"}, GameItemUtil::GetCapitalPhoto(row->UpCapitalType));
    SetText({node, "Updates/equip/value_name"}, gains[0].name);
    SetText({node, "Updates/equip/value"}, gains[0].amount);
    auto formulas = ConfigManager::Get<SoulAttributeFormulaCfgLoader>()->GetConfig(row->FormulaID);
    // Evaluated for the level after the raise: a soul at level 4 shows the formula's value at 5,
    // or 0 if its formula row is missing.
    const float next = formulas ? ValueAt(formulas->UpgradeAddProp0, level + 1) : 0;
    const bool isPercent = ConfigManager::Get<RolePropCfgLoader>()->GetConfig(gains[0].property) == 1;
    // Percentages are kept in hundredths, so 250 reads "+2.50%". Other values lose their fraction:
    // 37.9 reads "+37".
    SetText({node, "Updates/equip/increase_value"},
        "+" + (isPercent ? FormatNumber(next / 100, "F2") + "%" : std::to_string(int(next))));
  }
  static float ValueAt(const std::string& formula, int level) {
    return FormulaParserManager::CalcFormula({{"Level", float(level)}}, formula);
  }
  void Raise() {
    const auto row = SoulRow(soul_);
    // canPay_ starts as false, so nothing is sent before Show has computed a price. A soul at
    // MaxLevel is not raised, however much the player owns.
    if (!row || soul_->Get(prop::Level) >= row->MaxLevel || !canPay_) return;
    Send(RaiseSoul{viewDef_, soul_});
    PlayUIEffect(8000064, {node, "effect"}, SortTypeEnum::FRONT, true);
  }
};
REGISTER(SoulUpdatesPanel);
