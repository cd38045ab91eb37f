/*
 * Lists resources from a table and, for the tapped one, opens an overlay with the ways to get it.
 * OnStart fills the list and ShowResource draws each cell. OnGetBtnClick keeps the tapped row in
 * curCfg_, where OnWayBtnClick later finds the link to follow. Icons, names and links are separate
 * lists in the row, matched by index.
 */
#include "behaviour/links/hyperlink_manager.h"
#include "tables/resources.h"
#include "ui/lists/list_rows.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct GetResourceCellManifest {
  WIDGET(SImage, icon);
  WIDGET(Text, name);
  WIDGET(Text, useWay);
  WIDGET(Text, getWay);
};
class GetResourceCell : public CellOf<GetResourceCellManifest> {};
REGISTER(GetResourceCell);

struct GetResourcePanelManifest {
  WIDGET(LoopVerticalScrollView, m_LVSV, GetResourceCell);
  WIDGET(Rect, getWayTrans);  // shows the ways to get the tapped item, in its "Content"
};

// Resources that a player needs to grow, and ways to get more.
class GetResourcePanel : public UIBase {
  HANDLER(OnGetBtnClick);
  HANDLER(OnWayBtnClick);
  HANDLER(OnWayExitClick);
  GetResourcePanelManifest ui;
  ListRows<Row<GetresourcesCfg>> resources_;
  Row<GetresourcesCfg> curCfg_;  // the item whose ways are shown

  void Init() override {
    ReadManifest(ui);
    // Connects the list to ShowResource before OnStart opens it with rows.
    resources_.Use(ui.m_LVSV, {this, &GetResourcePanel::ShowResource});
  }
  void OnStart() override { resources_.Open(ConfigManager::Get<GetresourcesCfgLoader>()->GetList()); }
  void ShowResource(Ref<LoopViewPoolCell> cell, const Row<GetresourcesCfg>& row) {
    auto& its = cell.As<GetResourceCell>()->ui;
    SetPhoto(its.icon, row->icon);
    SetText(its.name, GetLanguageText(row->name));
    SetText(its.useWay, GetLanguageText(row->language_1));
    SetText(its.getWay, GetLanguageText(row->language_2));
  }

  void OnGetBtnClick(int, Ref<Node> button) {
    auto row = resources_.At(button);
    if (!row) return;
    curCfg_ = *row;
    SetActive(ui.getWayTrans, true);
    const auto& icons = curCfg_->hyperlinkIconList;
    // The number of icons decides how many ways are shown; a way without a name gets an empty
    // text.
    for (auto& way : ShowChildren(ui.getWayTrans->node->Find("Content"), int(icons.size()))) {
      const size_t i = way->SiblingIndex();
      SetPhoto({way, "icon"}, icons[i]);
      SetText(
          {way, "Text"}, i < curCfg_->hyperlinknameList.size() ? GetLanguageText(curCfg_->hyperlinknameList[i]) : "");
    }
  }
  void OnWayBtnClick(int, Ref<Node> way) {
    // The way's place among the children of "Content" is its index in the links. A way beyond the
    // last link does nothing.
    const auto i = size_t(PlaceInRow({ui.getWayTrans->node, "Content"}, way));
    if (curCfg_ && i < curCfg_->hyperlinkList.size()) HyperlinkManager::BeginHyperlink(curCfg_->hyperlinkList[i]);
  }
  void OnWayExitClick() { SetActive(ui.getWayTrans, false); }
};
REGISTER(GetResourcePanel);
