/*
 * Groups runes by colour while their table is read, and tells which properties a rune gives and
 * which are derived. A property counts as derived only on a rune that also has its source
 * property.
 */
#include "tables/runes.h"

#include "records/equipment.h"

REGISTER(RuneMainCfgLoader);
REGISTER(RuneAttributeFormulaCfgLoader);
REGISTER(MagicStampBoxCfgLoader);
REGISTER(SecondConvertPropCfgLoader);

void RuneMainCfgLoader::ReadRow(RuneMainCfg& row) {
  constexpr int Rune = 2100, White = 1;
  const int id = row.ID;
  // Checked before the base class stores the row, so that a repeated ID isn't listed twice in
  // needInfoDic.
  const bool isNew = !rows_.Find(id);
  LoaderOf::ReadRow(row);
  Row<RuneMainCfg> stored = rows_.Find(id);
  if (isNew && stored->Type == Rune && stored->Color != White) needInfoDic[stored->Color].push_back(stored);
}

std::vector<int64_t> RuneMainCfgLoader::GetPropList(const RuneMainCfg& row) {
  // The first property is listed even if it is 0, so the result is never empty.
  std::vector<int64_t> properties{row.AddProp0};
  if (row.AddProp1 != 0) properties.push_back(row.AddProp1);
  return properties;
}

bool SecondConvertPropCfgLoader::HasProp(const Ref<NetObject>& rune, std::string_view property) {
  return AddedProperties::Has(rune, property);
}
bool SecondConvertPropCfgLoader::IsConvertProperty(const Ref<NetObject>& rune, std::string_view property) const {
  return std::ranges::any_of(
      rows_, [&](auto& row) { return row.DesPropName == property && HasProp(rune, row.SrcPropName); });
}
