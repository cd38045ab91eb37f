/*
 * Fills one row of a market list and compares an offered piece of equipment with the worn one.
 * Show() fills the common parts and hides the marks; ShowForSale() calls it first and then turns
 * on what applies to goods for sale. The grade comes from the XML in the row's pieceData, which
 * may be empty.
 */
#include "features/market/listing_cell.h"

#include <pugixml.hpp>

#include "net/net_object_manager.h"
#include "tables/equipment.h"
#include "things/things.h"
#include "things/worn_things.h"
#include "ui/items/tips_util.h"

// The grade of a piece, from the XML text that its seller's server has sent.
static int GetEquipGrade(const std::string& xml) {
  pugi::xml_document document;
  if (xml.empty() || !document.load_string(xml.c_str())) return 0;
  int grade = 0;
  for (pugi::xml_node row : document.child("Table").children("Row")) {
    // The row with ID 1 doesn't count, and of the others the last one wins: grades 40 and 60 give
    // 60. One without a Grade makes the result 0.
    if (row.attribute("ID").as_int() == 1) continue;
    if (!row.attribute("Grade")) return 0;
    grade = row.attribute("Grade").as_int();
  }
  return grade;
}

void ListingCell::Init() {
  BackItemCell::Init();
  ReadManifest(its_);
}
void ListingCell::Show(const GoodsOnSale& row, int price) {
  Ref<NetObject> thing = NetObjectManager::CreateClientObject(row.item);
  thing->Set(prop::Amount, row.amount);
  BackItemCell::Show(thing);
  if (const Row<EquipMainCfg> piece = FindPiece(row.item)) ShowRank(*piece);
  SetText(its_.name, GameItemUtil::GetItemName(row.item));
  SetText(its_.price, price);
  SetText(its_.unit, "");
  for (auto& mark : {its_.equip_fen, its_.need_password, its_.fight_up, its_.fight_dowm}) SetActive(mark, false);
}
void ListingCell::ShowForSale(const GoodsFound& row) {
  Show(row, row.price);
  // Whole-number division, but at least 1: a price of 10 for 4 pieces shows 2, and 2 for 5 pieces
  // shows 1 instead of 0.
  SetText(its_.unit, std::max(1, row.amount > 0 ? row.price / row.amount : 1));
  SetActive(its_.need_password, row.needsCode);
  const Row<EquipMainCfg> piece = FindPiece(row.item);
  SetActive(its_.equip_fen, bool(piece));
  SetText(its_.value, "");
  if (!piece || row.pieceData.empty()) return;
  const int grade = GetEquipGrade(row.pieceData);
  SetText(its_.value, grade / 2);
  CompareGrade(its_.fight_up, its_.fight_dowm, *piece, grade);
}

void CompareGrade(const Ref<Rect>& better, const Ref<Rect>& worse, const EquipMainCfg& piece, int grade) {
  // This return leaves both marks as they were, so the caller must hide them first, as
  // ShowForSale() does through Show().
  if (!IsForProfession(piece.Prof, MainPlayer()->Get(prop::Prof))) return;
  const int place = GameItemUtil::GetIDforEquipType(piece.EquipType);
  if (place == 0) return;  // players can't wear it
  const Ref<NetObject> worn = NetObjectManager::GetNetObject(VIEW_ID_EQUIP, place);
  // With nothing worn the piece counts as better; with equal grades both marks stay off.
  SetActive(better, !worn || grade > worn->Get(prop::Grade));
  SetActive(worse, worn && grade < worn->Get(prop::Grade));
}
void ShowListingTips(const GoodsOnSale& row) {
  if (FindPiece(row.item)) TipsUtil::OnlyShowTipsByID(row.item, {row.pieceData});
  else TipsUtil::OnlyShowTipsByID(row.item);
}
