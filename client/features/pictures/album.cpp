#include "features/pictures/pictures.h"
#include "tables/property_texts.h"
#include "ui/openings/pictures.h"
#include "ui/pages/tab_host.h"
#include "ui/red_points/red_points.h"

class QmshUISelectPanel : public TabHost {
  PAGE(color1Btn, QmshUIPanel);
  PAGE(color2Btn, QmshUIPanel);
  PAGE(color3Btn, QmshUIPanel);
  PAGE(color4Btn, QmshUIPanel);
  PAGE(bagBtn, QmshtBoxPanel);

  void Init() override {
    opensAny = true;
    TabHost::Init();
    int colour = 0;
    for (Page* album : {&color1Btn, &color2Btn, &color3Btn, &color4Btn}) album->arguments = {++colour};
  }
  // Opened with an album and its colour, or with a picture and its page, it is on that tab.
  void OnStart() override {
    const auto [wanted, number] = Given<std::string, int>();
    const int page = wanted == "QmshExaminePanel" ? number : 0;
    auto row = page > 0 ? ConfigManager::Get<QmshtPropCfgLoader>()->GetAllUnlockConfigByPage(page) : nullptr;
    const int colour = wanted == "QmshUIPanel" ? number : row ? row->Color : 0;
    if (!row) TabHost::OnStart();
    if (colour >= 1 && colour <= 4 && (row || colour > 1))
      std::array{&color1Btn, &color2Btn, &color3Btn, &color4Btn}[size_t(colour - 1)]->tab->DoSelect();
    if (row) ExchangeFor("QmshUIPanel", "QmshExaminePanel", {page});
  }
};
REGISTER(QmshUISelectPanel);

struct QmshUIPanelCellManifest {
  WIDGET(Rect, picture);
  WIDGET(Text, title);
  WIDGET(Text, count);
};
class QmshUIPanelCell : public CellOf<QmshUIPanelCellManifest> {};
REGISTER(QmshUIPanelCell);

struct QmshUIPanelManifest {
  WIDGET(LoopVerticalScrollView, m_LVSV, QmshUIPanelCell);
  WIDGET(Text, m_fightPower);
  WIDGET(Text, totalAddProp);
};

// The pictures of one album, and what all that is in them gives. Its colour is the argument.
class QmshUIPanel : public UIBase {
  HANDLER(OnQmshCellClick);
  QmshUIPanelManifest ui;
  std::vector<int> pages;
  int colour = 0, last = 0;  // the picture that was looked at

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    ui.m_LVSV->SetHandler({this, &QmshUIPanel::ShowPage});
  }
  void OnStart() override {
    if (const int before = std::exchange(colour, std::max(1, Given<SeeAlbum>().colour)); before != colour) last = 0;
    pages = ConfigManager::Get<QmshtPropCfgLoader>()->GetPagesByColor(colour);
    ui.m_LVSV->Resume(int(pages.size()), last < int(pages.size()) ? last : 0);
    ShowTotals();
  }
  void Register() override {
    Listen<Pictures>(MainPlayer(), {this, [this] {
      if (node->IsActive()) {
        ui.m_LVSV->Refresh();
        ShowTotals();
      }
    }});
  }
  void ShowTotals() {
    std::vector<int64_t> gains;
    for (int page : pages)
      for (int64_t packed : ConfigManager::Get<QmshtPropCfgLoader>()->GainsOf(page, PiecesIn(page)))
        gains.push_back(packed);
    SetText(ui.m_fightPower, GameItemUtil::GetFightPowerByPropList(gains));
    SetText(ui.totalAddProp, gains.empty() ? GetLanguageText("pictures_empty") : GainsAsText(gains));
  }
  void ShowPage(Ref<LoopViewPoolCell> cell, int index) {
    const int page = pages[size_t(index)];
    auto& its = cell.As<QmshUIPanelCell>()->ui;
    ShowPicture(its.picture->node, page);
    SetTextForColor(its.title, GetLanguageText("picture_" + std::to_string(page)), colour + 1);
    SetText(its.count, Format("{0}/{1}", {std::popcount(unsigned(PiecesIn(page))), QmshtPropCfgLoader::pieces}));
    ShowRedPoint(cell, page);
  }
  void OnQmshCellClick(int, Ref<Node> cell) {
    const int index = ui.m_LVSV->GetIndex(cell);
    if (index < 0) return;
    last = index;
    const int page = pages[size_t(index)];
    if (Ref<TabHost> album = TabHost::Around(uiName)) album->ExchangeFor(uiName, "QmshExaminePanel", {page});
    else OpenPanel(SeePicture{.page = page});
  }
};
REGISTER(QmshUIPanel);
