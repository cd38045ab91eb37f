#include "features/market/listing_cell.h"

#include <pugixml.hpp>

#include "net/net_object_manager.h"
#include "ui/items/things.h"
#include "ui/items/tips_util.h"

// How good the very piece is, out of what its seller's server wrote about it.
static int GetEquipGrade(const std::string& xml) {
  pugi::xml_document document;
  if (xml.empty() || !document.load_string(xml.c_str())) return 0;
  int grade = 0;
  for (pugi::xml_node row : document.child("Table").children("Row")) {
    if (row.attribute("ID").as_int() == 1) continue;
    if (!row.attribute("Grade")) return 0;
    grade = row.attribute("Grade").as_int();
  }
  return grade;
}

void ListingCell::Init() {
  BackItemCell::Init();
  ReadManifest(its);
}
// Whose it is, what one piece costs, or how good it is.
static std::string NoteOf(const SelfItemList& row, int grade) {
  if (row.isMySell == 1) return GameItemUtil::GetLanguage("market_yours");
  if (row.amount > 1)
    return GameItemUtil::GetLanguageThenFormat("market_each", {market::EachCosts(row.price, row.amount)});
  return grade > 0 ? GameItemUtil::GetLanguage("Tips_7") + " " + std::to_string(grade) : "";
}
void ListingCell::Show(const SelfItemList& row) {
  Ref<NetObject> thing = NetObjectManager::CreateClientObject(row.item_id);
  const int grade = GetEquipGrade(row.xmlstr);
  thing->SetPropInt("Amount", row.amount);
  thing->SetPropInt("Grade", grade);
  BackItemCell::Show(thing);
  ShowWorth(thing, By::Grade);
  SetActive(cellmanifest().prompt_tween, false);  // it isn't his yet
  SetText(its.name, GameItemUtil::GetItemName(row.item_id));
  SetText(its.price, row.price);
  SetText(its.unit, NoteOf(row, grade));
  SetActive(its.need_password, row.need_passwd != 0);
}

void ShowListingTips(const SelfItemList& row, Callback<void()> buy) {
  if (!buy) return TipsUtil::ShowTipsByButtons(row.item_id, {}, {}, row.xmlstr);
  TipsUtil::ShowTipsToBuy(row.item_id, {CapitalType::Gold, row.price}, buy, row.xmlstr);
}
