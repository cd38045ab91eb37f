#include "features/forge/forge_page.h"
#include "tables/property_texts.h"
#include "tables/suits.h"
#include "ui/dialogs/text_panels.h"
#include "ui/items/consume_helper.h"
#include "ui/widgets/node_looks.h"

struct EquipSuitPropCellManifest {
  WIDGET(Text, title);
  WIDGET(Text, prop);
};
class EquipSuitPropCell : public CellOf<EquipSuitPropCellManifest> {};
REGISTER(EquipSuitPropCell);

enum SUIT_TYPE { EPIC = 1, LEGEND };

struct EquipISuitPanelManifest {
  WIDGET(TriggerListener, Epic_button);
  WIDGET(TriggerListener, Legend_button);
  WIDGET(Text, doc);                 // how far the piece is
  WIDGET(Text, suitName);
  WIDGET(LoopVerticalScrollView, propView, EquipSuitPropCell);
  WIDGET(Rect, costs);
  WIDGET(TriggerListener, Upgrade_button);
  WIDGET(TriggerListener, un_button);
  WIDGET(TriggerListener, help_button);
};

// Suits: pieces that are forged to epic and then to legend strengthen one another.
class EquipISuitPanel : public ForgePage {
  EquipISuitPanelManifest ui;
  SUIT_TYPE suitType = EPIC;
  std::map<std::pair<int, int>, int> worn;  // how many pieces, by suit and level
  EquipSuitCfgLoader::Rows bonuses;

  void Init() override {
    ForgePage::Init();
    ReadManifest(ui);
    ExplainOnClick(ui.help_button, "text_ui_suit");
    ui.propView->SetHandler({this, &EquipISuitPanel::ShowBonus});
    SetBtnClick(ui.Epic_button, {this, [this](int, Ref<Node>) {
      suitType = EPIC;
      ShowAgain();
    }});
    SetBtnClick(ui.Legend_button, {this, [this](int, Ref<Node>) {
      suitType = LEGEND;
      ShowAgain();
    }});
    SetBtnClick(ui.Upgrade_button, {this, &EquipISuitPanel::OnClickForge});
    SetBtnClick(ui.un_button, {this, &EquipISuitPanel::OnClickUndo});
  }

  static int LevelOf(const WornPiece& piece) { return piece.thing->Get(prop::SuitLevel); }
  std::vector<WornPiece> FindPieces() const override {
    auto pieces = WornPieces(nullptr);
    std::erase_if(pieces, [](const WornPiece& piece) { return piece.Config()->SuitID == 0; });
    return pieces;
  }
  void CountSuits() {
    worn.clear();
    for (const WornPiece& piece : WornPieces(nullptr))
      if (piece.Config()->SuitID != 0 && LevelOf(piece) != 0) ++worn[{piece.Config()->SuitID, LevelOf(piece)}];
  }

  static std::string Titled(int level, const std::string& name) {
    return level == LEGEND ? GameItemUtil::GetLanguageThenFormat("PanelTextTools_54", {name})
        : level == EPIC    ? GameItemUtil::GetLanguageThenFormat("PanelTextTools_53", {name})
                           : name;
  }
  std::string NameOf(const WornPiece& piece) const override { return Titled(LevelOf(piece), piece.Name()); }
  std::string StateOf(const WornPiece& piece) const {
    const int level = LevelOf(piece), most = piece.Config()->SuitMaxLevel;
    const char* key = most == 0 ? "stringui_46"
        : level == 0            ? "stringui_48"
        : level == 1            ? (most == 1 ? "stringui_47" : "stringui_49")
        : level == most         ? "stringui_53"
                                : "";
    return GetLanguageText(key);
  }
  void Describe(const WornPiece& piece, WornPieceCell& cell) override {
    if (&piece == &Pieces().front()) CountSuits();
    constexpr int gear = 8;
    auto row = piece.Config();
    const int whole = row->ItemType < gear ? 5 : 3;
    auto count = worn.find({row->SuitID, LevelOf(piece)});
    SetText(cell.ui.note,
        count == worn.end()
            ? StateOf(piece)
            : GameItemUtil::GetLanguageThenFormat("stringui_50", {std::min(count->second, whole), whole}));
  }

  // What the page speaks of: the level that this piece can rise to here, or the one that it has.
  int ShownLevel(const WornPiece& piece) const {
    const int most = piece.Config()->SuitMaxLevel, level = LevelOf(piece);
    if (most == 0 || suitType - level > 1) return 0;
    return suitType - level == 1 && level < most ? suitType : level;
  }
  bool CanForge(const WornPiece& piece) const {
    return LevelOf(piece) < piece.Config()->SuitMaxLevel && suitType == LevelOf(piece) + 1;
  }
  Row<Forging> StepOf(const WornPiece& piece) const {
    return ConfigManager::Get<ForgingCfgLoader>()->GetConfig(piece.Config()->ForgingID, suitType);
  }

  void ShowPiece(const WornPiece* piece) override {
    CountSuits();
    SetActive({ui.Epic_button->node, "chosen"}, suitType == EPIC);
    SetActive({ui.Legend_button->node, "chosen"}, suitType == LEGEND);
    const bool canForge = piece && CanForge(*piece);
    SetActive(ui.Upgrade_button, canForge);
    SetActive(ui.un_button, piece && LevelOf(*piece) > 0);
    SetActive(ui.costs, canForge);
    SetText(ui.doc, piece ? StateOf(*piece) : "");
    SetText(ui.suitName,
        piece ? Titled(ShownLevel(*piece), GetLanguageText("suit_" + std::to_string(piece->Config()->SuitID))) : "");
    if (canForge)
      if (auto step = StepOf(*piece)) ShowCost(ui.costs, ConsumeHelper::CostOf(step->ConsumeID));
    auto rows = piece ? ConfigManager::Get<EquipSuitCfgLoader>()->GetConfig(piece->Config()->SuitID, ShownLevel(*piece))
                      : nullptr;
    bonuses = rows ? *rows : EquipSuitCfgLoader::Rows();
    ui.propView->ResumeInPlace(int(bonuses.size()));
  }
  static std::string GainsOf(const EquipSuit& bonus, const char* between) {
    std::string lines;
    for (int64_t packed : bonus.Props())
      if (auto line = GameItemUtil::GetPropertyFullFormat(packed, "{0}+{1}", 1))
        lines += (lines.empty() ? "" : between) + *line;
    return lines;
  }
  void ShowBonus(Ref<LoopViewPoolCell> view, int index) {
    auto& its = view.As<EquipSuitPropCell>()->ui;
    const EquipSuit& bonus = bonuses.at(size_t(index));
    const bool isReached = worn[{bonus.ID, bonus.Level}] >= bonus.SuitCount;
    const std::string lines = GainsOf(bonus, "  ");
    SetLanguageTextFormat(its.title, "stringui_51", {bonus.SuitCount});
    SetText(its.prop, isReached ? "<color=#018002>" + lines + "</color>" : lines);
  }

  void OnClickForge(int, Ref<Node>) {
    auto step = Chosen() ? StepOf(*Chosen()) : nullptr;
    if (!step) return;
    if (!ConsumeHelper::CheckConsume(step->ConsumeID))
      return GameItemUtil::ShowSystemMessageByLanguage("BeautyPanel_7");
    Send(ForgeToSuit{.place = Chosen()->slot});
  }
  void OnClickUndo(int, Ref<Node>) {
    if (Chosen() && LevelOf(*Chosen()) > 0) Send(ForgeBack{.place = Chosen()->slot});
  }
};
REGISTER(EquipISuitPanel);
