#include "core/managers.h"
#include "tables/resources.h"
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
  WIDGET(Rect, getWayTrans);                   // the ways to what was tapped
  WIDGET(Rect, Content, "getWayTrans/Content");
};

// What a player grows with, and ways to more of it.
class GetResourcePanel : public UIBase {
  HANDLER(OnGetBtnClick);
  HANDLER(OnWayBtnClick);
  HANDLER(OnWayExitClick);
  GetResourcePanelManifest ui;
  std::vector<Row<GetresourcesCfg>> m_list;
  Row<GetresourcesCfg> curCfg;  // whose ways are shown

  void Init() override {
    ReadManifest(ui);
    ui.m_LVSV->SetHandler({this, &GetResourcePanel::OnItemShowHandle});
  }
  void OnStart() override {
    m_list = ConfigManager::Get<GetresourcesCfgLoader>()->GetList();
    ui.m_LVSV->Resume(int(m_list.size()));
  }
  void OnItemShowHandle(Ref<LoopViewPoolCell> cell, int index) {
    auto& its = cell.As<GetResourceCell>()->ui;
    const auto& row = m_list.at(size_t(index));
    SetPhoto(its.icon, row->icon);
    SetText(its.name, GetLanguageText(row->name));
    SetText(its.useWay, GetLanguageText(row->language_1));
    SetText(its.getWay, GetLanguageText(row->language_2));
  }

  void OnGetBtnClick(int, Ref<Node> button) {
    curCfg = m_list.at(size_t(ui.m_LVSV->GetIndex(button)));
    SetActive(ui.getWayTrans, true);
    const auto ways = ShowChildren(ui.Content->node, int(curCfg->hyperlinkIconList.size()));
    for (size_t i = 0; i < ways.size(); ++i) {
      SetPhoto({ways[i], "icon"}, curCfg->hyperlinkIconList[i]);
      SetText({ways[i], "Text"}, i < curCfg->hyperlinknameList.size() ? GetLanguageText(curCfg->hyperlinknameList[i]) : "");
    }
  }
  void OnWayBtnClick(int, Ref<Node> way) {
    const size_t i = way->SiblingIndex();
    if (curCfg && i < curCfg->hyperlinkList.size()) CallManager("HyperlinkManager", "BeginHyperlink", {curCfg->hyperlinkList[i]});
  }
  void OnWayExitClick(int, Ref<Node>) { SetActive(ui.getWayTrans, false); }
};
REGISTER(GetResourcePanel);
