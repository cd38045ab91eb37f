#include "features/market/listing_cell.h"

#include <pugixml.hpp>

#include "core/texts/numbers.h"
#include "net/net_object_manager.h"
#include "tables/shops.h"
#include "tables/equipment.h"
#include "things/things.h"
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
// What the shops take for all of it, in gold, or what silver is worth in it; 0: they have none.
static int64_t GoldInShops(const GoodsOnSale& row) {
  const auto pedlar = ConfigManager::Get<BackShopCfgLoader>()->GetStoreID(row.item);
  if (!pedlar || pedlar->CapitalType != int(CapitalType::Silver)) return int64_t(GoldToReplace(row.item)) * row.amount;
  return (int64_t(pedlar->SellValue) * row.amount + SilverForGold - 1) / SilverForGold;
}
// Whose it is, what the shops take, what one piece costs, or how good it is.
static std::string NoteOf(const GoodsOnSale& row, int grade, bool isOwn) {
  if (isOwn) return GameItemUtil::GetLanguage("market_yours");
  if (const int64_t inShops = GoldInShops(row); inShops > 0 && row.price > inShops)
    return GameItemUtil::GetLanguageThenFormat("market_in_shops", {GameItemUtil::FormatMoneyToString(inShops, 1)});
  if (row.amount > 1)
    return GameItemUtil::GetLanguageThenFormat("market_each", {market::EachCosts(row.price, row.amount)});
  return grade > 0 ? GameItemUtil::GetLanguage("Tips_7") + " " + std::to_string(grade) : "";
}
void ListingCell::Show(const GoodsOnSale& row, bool isOwn, bool needsCode) {
  Ref<NetObject> thing = NetObjectManager::CreateClientObject(row.item);
  const int grade = GetEquipGrade(row.piece);
  thing->Set(prop::Amount, row.amount);
  thing->Set(prop::Grade, grade);
  BackItemCell::Show(thing);
  if (const Row<EquipMainCfg> row = FindPiece(thing->ConfigID())) ShowRank(*row);
  SetText(its.name, GameItemUtil::GetItemName(row.item));
  SetText(its.price, row.price);
  SetText(its.unit, NoteOf(row, grade, isOwn));
  SetActive(its.need_password, needsCode);
}

void ShowListingTips(const GoodsOnSale& row, Callback<void()> buy) {
  if (!buy) return TipsUtil::ShowTipsByButtons(row.item, {}, {}, row.piece);
  TipsUtil::ShowTipsByOneCallback(row.item, BUTTON_CONTENT::Buy, buy, row.piece);
}
