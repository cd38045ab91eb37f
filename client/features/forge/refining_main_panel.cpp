/*
 * Raises the refining level of a worn piece, or of the gems in it, by one step per request. StepOf
 * turns a piece and a kind into the current table row, the next one and the material needed; the
 * marks in the list, both info boxes, the gold text and the button work from its result. Taps on
 * the kinds and on the gold switch change curRefType_ or isCostMoney_ and then show the page
 * again. OnRefBtnClick sends the request, and the PieceRefined answer leads to the next redraw.
 * Nothing here changes a level itself.
 */
#include "features/forge/forge_page.h"
#include "tables/forge.h"
#include "tables/items.h"
#include "ui/dialogs/text_panels.h"
#include "ui/items/item_slot.h"
#include "ui/items/consume_helper.h"
#include "ui/items/tips_util.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

struct RefiningEquipCellManifest : ForgeCellManifest {
  WIDGET(Rect, canRef);  // shown if it can be refined now
};
class RefiningEquipCell : public CellOf<RefiningEquipCellManifest> {
 public:
  FIELD(Ref<TriggerListener>, selectBtn);
};
REGISTER(RefiningEquipCell);

struct RefiningMainPanelManifest {
  WIDGET(LoopVerticalScrollView, pieces, RefiningEquipCell);
  WIDGET(Rect, nothingTips);
  WIDGET(TriggerListener, m_godBtn);  // selects the piece; the next two show the price and the gain
  WIDGET(Rect, m_godItem);
  WIDGET(Rect, m_godInfo);
  WIDGET(TriggerListener, m_gemBtn);  // the same for the piece's gems
  WIDGET(Rect, m_gemItem);
  WIDGET(Rect, m_gemInfo);
  WIDGET(TriggerListener, m_MoneyBtn);   // a switch: gold keeps the level if refining fails
  WIDGET(Rect, m_MoneySelect);
  WIDGET(Text, m_Money);
  WIDGET(TriggerListener, m_RefBtn);
  WIDGET(TriggerListener, m_HelpBtn);
};

// Refines high-ranked pieces. A piece and its gems have separate levels. Refining can fail.
class RefiningMainPanel : public ForgePage {
  HANDLER(OnCellClick);
  HANDLER(OnCellEquipClick);
  RefiningMainPanelManifest ui;
  // The numbers are part of the contract: StepOf looks up the table by slot and kind, and
  // RefinePiece carries the kind to the server as an int. Renumbering them would select other
  // rows.
  enum Kind { Piece = 1, Gems };
  Kind curRefType_ = Piece;
  bool isCostMoney_ = false;

  void Init() override {
    ForgePage::Init();
    ReadManifest(ui);
    UseList(ui.pieces);
    TellOnClick();
    ExplainOnClick(ui.m_HelpBtn, "text_ui_refine_09");
    SetBtnClick(ui.m_godBtn, {this, [this] { ChooseKind(Piece); }});
    SetBtnClick(ui.m_gemBtn, {this, [this] { ChooseKind(Gems); }});
    // The handlers run long after this loop has ended, so kind is captured by value. A reference
    // would point to a variable that is gone.
    for (auto [item, kind] : {std::pair(ui.m_godItem, Piece), {ui.m_gemItem, Gems}})
      SetBtnClick({item->node, "icon"}, {this, [this, kind] { TellOfMaterial(kind); }});
    SetBtnClick(ui.m_RefBtn, {this, &RefiningMainPanel::OnRefBtnClick});
    SetBtnClick(ui.m_MoneyBtn, {this, [this] {
      isCostMoney_ = !isCostMoney_;
      ShowAgain();
    }});
  }
  // The choices of the last opening are dropped before the base class starts, so whatever it shows
  // from then on uses the defaults.
  void OnStart() override {
    curRefType_ = Piece;
    isCostMoney_ = false;
    ForgePage::OnStart();
  }
  void Register() override {
    ForgePage::Register();
    Listen<PieceRefined>({this, &RefiningMainPanel::OnRefined});
  }
  // Clears the gold switch but not the kind: a player who is refining gems stays with gems, but
  // has to agree to the gold again.
  void OnChoose() override { isCostMoney_ = false; }

  // With "Rank", the weapon box stands in for the worn weapon and is judged by its highest-ranked
  // weapon. A worn weapon of rank 5 therefore stays in the list if the box has one of rank 7.
  std::vector<WornPiece> FindPieces() const override {
    constexpr int places = 8, fromRank = 7;
    auto pieces = WornPieces("Rank");
    // The null check of Config() must stay before the read of Rank. Slot 8 and rank 7 are still
    // accepted; slot 9 or rank 6 is not.
    std::erase_if(pieces, [](const WornPiece& piece) {
      return piece.slot > places || !piece.Config() || piece.Config()->Rank < fromRank;
    });
    return pieces;
  }

  // ---- the next step

  struct Step {
    int level = 0;
    // Either row may be null. Without `now` there is nothing to show or to refine; without `next`
    // the level is the highest in the table. A default Step, used when no piece is chosen, has
    // neither.
    Row<RefinePropCfg> now, next;
    // The item's ID and the number needed, both 0 until StepOf finds a row.
    std::pair<int, int> material;
  };
  // The level is read from the owner, not from `thing`: for the weapon box it belongs to the box,
  // whichever weapon represents it. If the table ends at level 4, a piece of level 4 gets `now`
  // but no `next`.
  static Step StepOf(const WornPiece& piece, Kind kind) {
    Step step{piece.owner->GetPropInt(kind == Piece ? "godw_lvl" : "stone_lvl"), {}, {}, {}};
    auto row = ConfigManager::Get<RefineMainCfgLoader>()->GetCfg(piece.slot, kind);
    if (!row) return step;
    auto levels = ConfigManager::Get<RefinePropCfgLoader>();
    step.now = levels->GetCfg(row->PropList, step.level);
    step.next = levels->GetCfg(row->PropList, step.level + 1);
    // A step is paid for by the row it starts from: going from level 4 to 5 takes the material,
    // gold and success rate of row 4.
    if (step.now) GameItemUtil::SerializeItemString(step.now->Use, step.material.first, step.material.second);
    return step;
  }
  // Gold is left out because paying it is optional. Having exactly the needed number is enough, so
  // 5 of 5 passes.
  static bool CanRefine(const Step& step) {
    return step.now && step.next && CountOf(step.material.first) >= step.material.second;
  }
  static std::string Percent(float part) { return NumberText(part * 100) + "%"; }

  void ShowCell(const Ref<LoopViewPoolCell>& view, const WornPiece& piece) override {
    auto cell = view.As<RefiningEquipCell>();
    auto& its = cell->ui;
    ShowWorn(piece, cell, its, cell->selectBtn);
    SetActive(its.canRef, CanRefine(StepOf(piece, Piece)) || CanRefine(StepOf(piece, Gems)));
  }
  void OnCellClick(int, Ref<Node> cell) { ChooseCell(cell); }
  void OnCellEquipClick(int, Ref<Node> picture) { TellOf(picture); }
  void ShowPiece(const WornPiece* piece) override {
    SetActive(ui.nothingTips, !piece);
    // The red points go by the piece that is really worn. For the box, `thing` may be another
    // weapon with another ID.
    if (piece) GameItemUtil::SetPanelAllRedPoint(node, piece->WornID());
    ShowKind(piece, Piece, ui.m_godBtn->node, ui.m_godItem->node, ui.m_godInfo->node);
    ShowKind(piece, Gems, ui.m_gemBtn->node, ui.m_gemItem->node, ui.m_gemInfo->node);
    SetActive(ui.m_MoneySelect, isCostMoney_);
    SetActive(ui.m_MoneyBtn, piece);
    const Step step = piece ? StepOf(*piece, curRefType_) : Step();
    if (step.now) SetLanguageTextFormat(ui.m_Money, "text_ui_refine_08", {step.now->MoneyUse});
  }
  // Draws one of the two kinds, whether it is selected or not; curRefType_ merely decides which
  // button is marked. A null piece gives an empty Step, which blanks the name and the slot.
  void ShowKind(
      const WornPiece* piece, Kind kind, const Ref<Node>& button, const Ref<Node>& item, const Ref<Node>& info) {
    const Step step = piece ? StepOf(*piece, kind) : Step();
    SetSelected(button, kind == curRefType_);
    SetActive({info, "weapon"}, piece);
    // At the highest level there is no chance of success to show and nothing to lose, so these
    // parts disappear while the current value stays.
    for (const char* part : {"weapon/Image", "success_rate", "prompt_label"}) SetActive({info, part}, bool(step.next));
    // The name and the slot are emptied before leaving, or the material of the piece chosen before
    // would remain.
    if (!step.now) {
      SetText({item, "name"}, "");
      return ShowItem(item, Ref<NetObject>());
    }
    const bool isFirst = step.now->ProType == 1, own = kind == Piece;
    SetText({item, "name"},
        Format("{0}+{1}", {GetLanguageText(own ? "text_ui_refine_01" : "text_ui_refine_02"), step.level}));
    SetText({info, "weapon"},
        GetLanguageText(own ? (isFirst ? "text_ui_refine_03" : "text_ui_refine_04")
                : isFirst   ? "text_ui_refine_05"
                            : "text_ui_refine_06"));
    SetText({info, "weapon/current"}, Percent(step.now->Prop));
    SetText({info, "weapon/next"}, step.next ? Percent(step.next->Prop) : "MAX");
    SetText({info, "success_rate/current"}, Percent(step.now->SuccessRate));
    SetLanguageTextFormat({info, "prompt_label"}, "text_ui_refine_07", {step.now->KeepLevel});
    const auto [material, need] = step.material;
    const int64_t has = CountOf(material);
    // Red means too few: 3/5 is red, 5/5 is white. The comparison agrees with CanRefine.
    ShowItem(item, FindLook(material),
        Format("<color={0}>{1}/{2}</color>", {has < need ? "#FF0000FF" : "#FFFFFFFF", has, need}));
  }

  void TellOfMaterial(Kind kind) {
    if (Chosen()) TipsUtil::OnlyShowTipsByID(StepOf(*Chosen(), kind).material.first);
  }

  // ---- requests and answers

  void ChooseKind(Kind kind) {
    curRefType_ = kind;
    ShowAgain();
  }
  // The first check that fails is the one that answers: no row, too little gold with the switch
  // on, highest level, too little material. The Step is worked out anew at the tap, so it uses the
  // present counts.
  void OnRefBtnClick() {
    const WornPiece* piece = Chosen();
    const Step step = piece ? StepOf(*piece, curRefType_) : Step();
    if (!step.now) return;
    if (isCostMoney_ && player_->Get(prop::GoldCoin) < step.now->MoneyUse) {
      OpenPanel("RechargePromptUIPanel");
      return;
    }
    if (!step.next) return GameItemUtil::ShowSystemMessageByLanguage("text_ui_refine_12");
    if (!CanRefine(step)) return GameItemUtil::ShowSystemMessageByLanguage("system_91000177");
    Send(RefinePiece{piece->slot, int(curRefType_), isCostMoney_});
  }
  // Results other than 0 and 1 bring no message but still a redraw, because the level and the
  // material counts are read again only when the page is drawn.
  void OnRefined(const PieceRefined& refined) {
    if (!node->IsActive()) return;
    if (refined.result == 1) GameItemUtil::ShowSystemMessageByLanguage("text_ui_refine_10");
    if (refined.result == 0) GameItemUtil::ShowSystemMessageByLanguage("text_ui_refine_11");
    ShowAgain();
  }
};
REGISTER(RefiningMainPanel);
