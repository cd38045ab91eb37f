#include "features/pictures/pictures.h"
#include "records/recipes.h"
#include "tables/property_texts.h"
#include "tables/recipes.h"
#include "things/compound_utils.h"
#include "ui/openings/pictures.h"
#include "ui/pages/tab_host.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

struct QmshExaminePanelManifest {
  WIDGET(TriggerListener, backBtn);
  WIDGET(Image, upBg);             // `upBg` to `rightScroll` have the album's colour
  WIDGET(Image, downBg);
  WIDGET(SImage, leftScroll);
  WIDGET(SImage, rightScroll);
  WIDGET(SImage, qmshPhoto);
  WIDGET(Rect, debrisParentTrans);  // contains the pieces
  WIDGET(Rect, debrisPropParentTrans);  // contains a child for each piece, in order, with the text "num"
  WIDGET(Text, unlockNum);
  WIDGET(Rect, unlockSlider);
  WIDGET(Rect, unlockedPropParentTrans);  // similar children, for the bonus of the pieces that are in the picture
  WIDGET(Rect, allUnlockPropParentTrans);  // similar children, for the bonus of the whole picture
};

// A picture, given as the argument: its pieces, the bonus of each, and the bonus of all.
class QmshExaminePanel : public UIBase {
  HANDLER(OnDebrisClick);
  QmshExaminePanelManifest ui;
  int page_ = 1;

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    SetBtnClick(ui.backBtn, {this, [this] { GoBack(); }});
  }
  void OnStart() override {
    page_ = std::max(1, Given<SeePicture>().page);
    Show();
  }
  void Register() override {
    Listen<Pictures>(MainPlayer(), {this, [this] {
      if (node->IsActive()) Show();
    }});
    Listen<GemMade>({this, &QmshExaminePanel::OnMade});
  }

  void Show() {
    auto table = ConfigManager::Get<QmshtPropCfgLoader>();
    auto whole = table->GetAllUnlockConfigByPage(page_);
    if (!whole) return;
    const int places = int(ui.debrisParentTrans->node->Children().size());
    const int pieces = PiecesIn(page_) & ((1 << places) - 1), count = std::popcount(unsigned(pieces));
    const bool isWhole = count == places;
    ShowInColour(whole->Color, {ui.upBg, ui.downBg}, {ui.leftScroll, ui.rightScroll});
    ShowPicture(ui.qmshPhoto, ui.debrisParentTrans, page_);
    SetText(ui.unlockNum, Format("{0}/{1}", {count, places}));
    SetSlider(Ref<Node>(ui.unlockSlider->node), float(count) / float(places));

    std::vector<int64_t> gains;
    std::vector<std::string> beside, sums, all;
    for (int piece = 1; piece <= places; ++piece) {
      auto row = table->GetDebrisConfigByPageAndIndex(page_, piece);
      const bool isThere = pieces >> (piece - 1) & 1;
      if (isThere && row)
        gains.insert(
            gains.end(), row->propList.begin(), row->propList.begin() + std::min<ptrdiff_t>(3, ssize(row->propList)));
      beside.push_back(InColour(row && row->propList.size() > 3 ? row->propList[3] : 0, isThere));
    }
    if (gains.empty()) gains = {855000000, 856000000, 848000000};  // the possible bonuses, with the value 0
    const std::string total = GainsAsText(gains);
    for (std::string_view sum : Split(total, '\n')) sums.emplace_back(sum);
    for (const int64_t gain : whole->propList) all.push_back(InColour(gain, isWhole));
    ShowLines(ui.debrisPropParentTrans, beside);
    ShowLines(ui.unlockedPropParentTrans, sums);
    ShowLines(ui.allUnlockPropParentTrans, all);
  }
  static void ShowLines(const Ref<Rect>& lines, const std::vector<std::string>& texts) {
    for (size_t i = 0; auto& line : ShowChildren(lines->node, int(texts.size()))) SetText({line, "num"}, texts[i++]);
  }
  static std::string InColour(int64_t gain, bool isThere) {
    const std::string text = gain > 0 ? GameItemUtil::GetPropertyFullFormat(gain, "{0}:{1}", 1).value_or("") : "";
    return text.empty() ? "" : Format("<color={0}>{1}</color>", {isThere ? "#018002" : "#272B3E", text});
  }

  void OnDebrisClick(int, Ref<Node> place) {
    // The buttons are above the pieces, in a node of their own with as many children.
    Ref<Node> buttons = place;
    do buttons = buttons->Parent();
    while (buttons && buttons->ChildCount() != ui.debrisParentTrans->node->ChildCount());
    const int number = PlaceInRow(buttons, place) + 1;
    if (auto piece = GetDebrisItemByIndex(page_, number)) ShowPieceTips(*piece, Ref<Object>(this));
  }
  // Puts a piece that was just made into its picture.
  void OnMade(const GemMade& made) {
    if (!node->IsActive()) return;
    const auto& [result, group, list] = made.outcome;
    if (result != MakeOutcome::Made) return CompoundUtils::ErrorMessage(E_COMPOUND_FAILD_ENUM(group));
    auto recipe = ConfigManager::Get<CompsiteItemCfgLoader>()->GetCfgByFunctionIDAndList(group, list.value_or(0));
    auto piece = recipe ? GameItemUtil::GetItemMainCfg(recipe->GetItem) : nullptr;
    if (piece && !IsInPicture(*piece)) PutIn(piece->ID);
  }
  void GoBack() {
    auto whole = ConfigManager::Get<QmshtPropCfgLoader>()->GetAllUnlockConfigByPage(page_);
    const int colour = whole ? whole->Color : 1;
    if (Ref<TabHost> album = TabHost::Around(uiName)) {
      album->ExchangeFor(uiName, "QmshUIPanel", {colour});
      return;
    }
    Close();
    OpenPanel(SeeAlbum{.colour = colour});
  }
};
REGISTER(QmshExaminePanel);
