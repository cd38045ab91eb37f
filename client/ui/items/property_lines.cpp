/*
 * Turns a row of properties into the lines of a list. Show picks the row and tells the list how
 * many lines it has; the list then calls ShowLine for a cell and an index, which reads the row
 * kept in `row_`.
 */
#include "ui/items/property_lines.h"

#include "core/texts/language.h"
#include "platform/text/text.h"
#include "tables/properties.h"

struct GradeAttributeCellManifest {
  WIDGET(Text, m_name);
  WIDGET(Text, m_value);
};
class GradeAttributeCell : public CellOf<GradeAttributeCellManifest> {};
REGISTER(GradeAttributeCell);

PropertyLines::PropertyLines(Ref<LoopVerticalScrollView> list) : list_(std::move(list)) {
  list_->SetHandler({this, &PropertyLines::ShowLine});
}

void PropertyLines::Show(int id) {
  // Set before Resume, since ShowLine reads it. Without a row the count is 0, so there is no index
  // to look up.
  row_ = ConfigManager::Get<GradePropCfgLoader>()->GetConfig(id);
  list_->Resume(row_ ? int(row_->PropList.size()) : 0);
}

void PropertyLines::ShowLine(Ref<LoopViewPoolCell> cell, int index) {
  const PropInfo& gain = row_->PropList[size_t(index)];
  auto property = ConfigManager::Get<RolePropCfgLoader>()->GetConfigInfo(gain.propName);
  if (!property) return;
  auto& ui = cell.As<GradeAttributeCell>()->ui;
  ui.m_name->SetText(GameItemUtil::GetLanguage(property->Property));
  // Percentages are kept as fractions: 0.05 is shown as "+ 5.00%".
  ui.m_value->SetText(
      property->IsPercent == 1 ? Format("+ {0:F2}%", {gain.propValue * 100}) : Format("+ {0}", {gain.propValue}));
}
