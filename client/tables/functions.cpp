/*
 * Looks up the game's functions by their buttons, and the places of icons in the city's upper bar.
 * The searches for a single button share one linear scan that takes the first fitting row, so a
 * match on part of a path depends on the order of the table. Icon places are found by row and
 * position instead.
 */
#include "tables/functions.h"

#include "base/text.h"

REGISTER(ButtonControlCfgLoader);
REGISTER(TopIconCfgLoader);

// Without a slash, rfind gives npos, and npos + 1 wraps to 0, so the whole path is the name.
// "Top/Bag" gives "Bag".
std::string_view ButtonControl::ButtonName() const { return std::string_view(Button).substr(Button.rfind('/') + 1); }

static Row<ButtonControl> FirstButton(const ButtonControlCfgLoader& loader, auto fits) {
  for (auto& [id, row] : loader.GetData())
    if (fits(row)) return &row;
  return nullptr;
}
Row<ButtonControl> ButtonControlCfgLoader::GetValueByName(std::string_view part) const {
  return FirstButton(*this, [&](auto& row) { return row.Button.find(part) != std::string::npos; });
}
Row<ButtonControl> ButtonControlCfgLoader::GetValueByFuncID(int newFunction) const {
  return FirstButton(*this, [&](auto& row) { return row.NewFunID == newFunction; });
}
// An empty name is refused, since it would otherwise match a row of the panel whose path is empty
// or ends in a slash.
Row<ButtonControl> ButtonControlCfgLoader::GetValueOfPanel(std::string_view panel, std::string_view button) const {
  return FirstButton(
      *this, [&](auto& row) { return !button.empty() && row.Panel == panel && row.ButtonName() == button; });
}
std::vector<Row<ButtonControl>> ButtonControlCfgLoader::GetButtonListByName(std::string_view part) const {
  std::vector<Row<ButtonControl>> rows;
  for (auto& [id, row] : GetData())
    if (row.Button.find(part) != std::string::npos) rows.push_back(&row);
  return rows;
}

void TopIconCfg::Init() { position = ConfigParseUtil::ParseVec3(Addres, ','); }
bool TopIconCfgLoader::GetPosition(int row, int arrange, Vec3& position) const {
  const Row<TopIconCfg> place = places_.Find({row, arrange});
  position = place ? Vec3(place->position) : Vec3(0);
  return bool(place);
}
