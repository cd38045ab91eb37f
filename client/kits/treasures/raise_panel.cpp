/*
 * Shows a treasure's gains at its level and the next, with the price, and asks for the raise if
 * the player can pay. ShowTreasure fills the widgets and keeps the treasure, so that OnRisen can
 * play the effect and show it again.
 */
#include "kits/treasures/raise_panel.h"

#include "tables/formula_parser.h"
#include "tables/roles.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/rising_lines.h"
#include "ui/items/consume_helper.h"

void RaisePanel::OnRisen() {
  if (!treasure) return;
  PlayUIEffect(LevelOf(treasure).effect, raising_.effect, SortTypeEnum::FRONT, true);
  ShowTreasure(treasure);
}

void RaisePanel::ShowTreasure(const Ref<NetObject>& shown) {
  treasure = shown;
  if (!treasure) return;
  const Level step = LevelOf(treasure);
  const int level = treasure->Get(prop::Level);
  const bool rises = level < step.highest;
  ShowItem(raising_.treasure, treasure);
  SetTextFormat(raising_.treasureName, "{0} Lv.{1}", {GameItemUtil::GetItemName(treasure->ConfigID()), level});

  const auto now = GainsOf(treasure), next = GameItemUtil::NextGains(now, step.more, level + 1);
  RisingLines lines;
  // Relies on NextGains returning a row for each row of `now`, in the same order.
  for (size_t i = 0; i < now.size(); ++i) lines.push_back({now[i].name, now[i].amount, rises ? next[i].amount : ""});
  ShowRising(raising_.gains->node, lines);

  for (WidgetOf<Node> part : {WidgetOf<Node>(raising_.price), WidgetOf<Node>(raising_.raise)}) SetActive(part, rises);
  SetActive(raising_.highest, !rises);
  SetPhoto(raising_.currency, GameItemUtil::GetCapitalPhoto(step.currency));
  // The formula gets the present level: a cost of 100 times Level asks 400 for going from 4 to 5.
  const auto price = int64_t(FormulaParserManager::CalcFormula({{"Level", float(level)}}, step.cost));
  const Things cost{{CapitalType(step.currency), price}};
  if (rises) ShowCost(raising_.cost, cost);
  // Copies the cost, so a tap checks the price that was shown.
  raising_.raise->AddEventListener(PointerKind::Click, {this, [this, cost](int, Ref<Node>) {
    if (ConsumeHelper::Has(cost)) Ask();
    else TellLack(-cost.front().thing);
  }});
}
