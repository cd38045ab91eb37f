/*
 * Compares a recommended piece of equipment with the worn piece of the same type, and swaps the
 * worn side for a list of ways to get the recommended one. InitEquipTips has to run first, since
 * it stores the id from which the click handlers look up the piece. Choosing a way closes the
 * panel and starts its link.
 */
#include "core/managers.h"
#include "tables/equipment.h"
#include "things/worn_things.h"
#include "ui/items/equip_tips.h"
#include "ui/lists/ways.h"
#include "ui/panel.h"

struct EquipAvenuePanelManifest {
  WIDGET(Rect, m_left);                // the worn piece
  WIDGET(EquipTips, m_Left_Tips);
  WIDGET(Rect, m_right);               // the recommended piece
  WIDGET(EquipTips, m_Right_Tips);
  WIDGET(Rect, m_avenue);              // the ways to get it, which replace the worn piece
  WIDGET(Rect, hrefEventContent);
};

// Shows a better piece beside the worn one, and how to get it.
class EquipAvenuePanel : public UIBase {
  OPERATION(InitEquipTips);
  HANDLER(OnShowAvenueClick);
  HANDLER(OnHideAvenueClick);
  HANDLER(OnHrefEventClick);
  EquipAvenuePanelManifest ui;
  int cur_rec_equip_ = 0;
  std::vector<int> hrefEventList_;

  void Init() override { ReadManifest(ui); }
  void OnStart() override { SetActive(ui.m_avenue, false); }

  Row<EquipMainCfg> Recommended() const { return FindPiece(cur_rec_equip_); }
  void InitEquipTips(const std::string& id) {
    cur_rec_equip_ = ParseInt(id);
    if (const auto row = Recommended()) ShowWorn(*row);
    SetActive(ui.m_right, true);
    ui.m_Right_Tips->InitEquip({.piece = New<NetObject>(0, cur_rec_equip_), .mode = Only_ID});
  }
  void ShowWorn(const EquipMainCfg& row) {
    Ref<NetObject> worn = NetObjectManager::GetNetObject(VIEW_ID_EQUIP, GameItemUtil::GetIDforEquipType(row.EquipType));
    // No comparison is shown when the slot is empty or the recommended piece is for another
    // profession.
    const bool compares = worn && IsForProfession(row.Prof, MainPlayer()->Get(prop::Prof));
    SetActive(ui.m_left, compares);
    if (!compares) return;
    ui.m_Left_Tips->InitEquip({.piece = worn, .isWorn = true});
  }

  void OnShowAvenueClick() {
    auto row = Recommended();
    if (ui.m_avenue->node->IsActiveSelf() || !row || row->hrefEvent.empty()) return;
    // Keeps the links that ListWays gets below, because OnHrefEventClick turns a node's place back
    // into an index here.
    hrefEventList_ = row->hrefEvent;
    ListWays(ui.hrefEventContent, hrefEventList_);
    SetActive(ui.m_left, false);
    SetActive(ui.m_avenue, true);
  }
  void OnHideAvenueClick() {
    if (const auto row = Recommended()) ShowWorn(*row);
    SetActive(ui.m_avenue, false);
  }
  void OnHrefEventClick(int, Ref<Node> way) {
    // A node outside the list has a negative place, which becomes a huge size_t and fails the
    // range check.
    const auto index = size_t(PlaceInRow(ui.hrefEventContent, way));
    if (index >= hrefEventList_.size()) return;
    // Copied out before Close, so the call below doesn't depend on the panel's state.
    const int link = hrefEventList_[index];
    Close();
    CallManager("HyperlinkManager", "BeginHyperlink", {link});
  }
};
REGISTER(EquipAvenuePanel);
