/*
 * Shows the picture albums in a window with four tabs that open the same list panel, each with its
 * own colour, and a fifth tab for the loose pieces. The list panel reads the pages of its colour
 * from the table, fills a cell for each and adds up the bonus of the pieces that the player has
 * put in. A tap on a cell leads to the panel for that one picture, inside the window if the list
 * stands in one, otherwise as a panel of its own.
 */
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
  WAY_OUT(exitBtn);

  void Init() override {
    opensAny_ = true;
    TabHost::Init();
    for (const Page* page : {&color1Btn, &color2Btn, &color3Btn, &color4Btn, &bagBtn})
      SetBtnClick(page->tab, {this, [this](int, Ref<Node> tab) { ChooseTab(tab); }});
    // Colours follow the order of the tabs: color1Btn passes 1 to its panel and color4Btn passes
    // 4. Reordering this list would open the wrong album.
    int colour = 0;
    for (Page* album : {&color1Btn, &color2Btn, &color3Btn, &color4Btn}) album->arguments = {++colour};
  }
  // May be opened with the albums' panel and a colour, which selects that tab.
  void OnStart() override {
    const auto [wanted, colour] = Given<std::string, int>();
    TabHost::OnStart();
    // The array starts at colour 2, hence the subtraction: colour 3 gives index 1, which is
    // color3Btn. With other colours the state that TabHost::OnStart has set up stays.
    if (wanted == "QmshUIPanel" && colour >= 2 && colour <= 4)
      ChooseTab(std::array{&color2Btn, &color3Btn, &color4Btn}[size_t(colour - 2)]->tab->node);
  }
};
REGISTER(QmshUISelectPanel);

struct QmshUIPanelCellManifest {
  WIDGET(SImage, totalPhoto);
  WIDGET(Rect, debrisParentTrans);  // contains the pieces
  WIDGET(Image, upBg);              // these four have the album's colour
  WIDGET(Image, downBg);
  WIDGET(SImage, leftScroll);
  WIDGET(SImage, rightScroll);
};
class QmshUIPanelCell : public CellOf<QmshUIPanelCellManifest> {};
REGISTER(QmshUIPanelCell);

struct QmshUIPanelManifest {
  WIDGET(LoopVerticalScrollView, m_LVSV, QmshUIPanelCell);
  WIDGET(Text, m_fightPower);
  WIDGET(Text, totalAddProp);
};

// The pictures of an album, and the total bonus of their pieces. Opened with the album's colour.
class QmshUIPanel : public UIBase {
  HANDLER(OnQmshCellClick);
  QmshUIPanelManifest ui;
  std::vector<int> pages_;
  int colour_ = 1, curIndex_ = 0;  // curIndex_: the picture that was opened last

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    ui.m_LVSV->SetHandler({this, &QmshUIPanel::ShowPage});
  }
  void OnStart() override {
    colour_ = Data().Count() > 0 ? Given<SeeAlbum>().colour : 1;
    pages_ = ConfigManager::Get<QmshtPropCfgLoader>()->GetPagesByColor(colour_);
    ui.m_LVSV->Resume(int(pages_.size()), curIndex_ + 1);
    ShowTotals();
  }
  void Register() override {
    Listen<Pictures>(MainPlayer(), {this, [this] {
      // Changes are ignored while the panel is hidden, as OnStart builds both the list and the
      // totals anew.
      if (node->IsActive()) {
        ui.m_LVSV->Refresh();
        ShowTotals();
      }
    }});
  }
  // Goes through all pictures of the player and keeps those whose page is in `pages_`, so `pages_`
  // must be filled before this runs.
  void ShowTotals() {
    std::vector<int64_t> gains;
    for (const Pictures& picture : Pictures::Of(MainPlayer()))
      if (std::ranges::count(pages_, picture.page))
        for (int64_t packed : ConfigManager::Get<QmshtPropCfgLoader>()->GainsOf(picture.page, picture.pieces))
          gains.push_back(packed);
    if (gains.empty()) gains = {855000000, 856000000, 848000000, 925000000};  // the possible bonuses, with the value 0
    SetText(ui.m_fightPower, GameItemUtil::GetFightPowerByPropList(gains));
    SetText(ui.totalAddProp, GainsAsText(gains));
  }
  void ShowPage(Ref<LoopViewPoolCell> cell, int index) {
    // An index past the last page hides the cell and returns before `pages_` is read with it.
    SetActive(cell, index < int(pages_.size()));
    if (index >= int(pages_.size())) return;
    auto& its = cell.As<QmshUIPanelCell>()->ui;
    cell->node->name = std::to_string(pages_[size_t(index)]);
    ShowPicture(its.totalPhoto, its.debrisParentTrans, pages_[size_t(index)]);
    ShowInColour(colour_, {its.upBg, its.downBg}, {its.leftScroll, its.rightScroll});
  }
  void OnQmshCellClick(int, Ref<Node> cell) {
    const int index = ui.m_LVSV->GetIndex(cell);
    if (index < 0) return;
    curIndex_ = index;
    const int page = pages_[size_t(index)];
    // Inside a tab window the picture takes the place of this list, so the tabs stay on the
    // screen. Elsewhere it opens as a separate panel and the list closes.
    if (Ref<TabHost> album = TabHost::Around(uiName)) {
      album->ExchangeFor(uiName, "QmshExaminePanel", {page});
    } else {
      OpenPanel(SeePicture{.page = page});
      Close();
    }
  }
};
REGISTER(QmshUIPanel);
