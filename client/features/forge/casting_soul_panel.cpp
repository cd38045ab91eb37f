/*
 * Shows the enchantment of a worn piece and asks the server to raise it. ShowPiece looks up the
 * piece's level as a Cast, ShowCast turns that into texts, slider and price, and the list then
 * draws the stage properties through ShowProperty. That last step reads propList_, propLimitList_
 * and stage_, so they have to be filled before the list is resumed. The panel doesn't raise a
 * level itself: it sends the slot, and notices a rise when the same piece is shown again with a
 * higher level.
 */
#include "features/forge/forge_page.h"
#include "properties/forge.h"
#include "tables/forge.h"
#include "tables/formula_parser.h"
#include "tables/laojun.h"
#include "tables/property_texts.h"
#include "ui/dialogs/text_panels.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/consume_helper.h"
#include "ui/items/tips_util.h"
#include "ui/red_points/red_points.h"

struct CastingSoulPropCellManifest {
  WIDGET(Text, m_stage);
  WIDGET(Text, m_num);
  WIDGET(Text, m_unlock_condition);
  WIDGET(Rect, m_lock);
};
class CastingSoulPropCell : public CellOf<CastingSoulPropCellManifest> {};
REGISTER(CastingSoulPropCell);

struct CastingSoulEquipCellManifest : ForgeCellManifest {
  WIDGET(Text, level);  // the piece's stage
};
class CastingSoulEquipCell : public CellOf<CastingSoulEquipCellManifest> {
 public:
  FIELD(Ref<TriggerListener>, selectBtn);
};
REGISTER(CastingSoulEquipCell);

struct CastingSoulPanelManifest {
  WIDGET(LoopVerticalScrollView, pieces, CastingSoulEquipCell);
  WIDGET(Text, m_name);       // the stage's name
  WIDGET(Slider, m_slider);
  WIDGET(Rect, m_level);      // contains "num", and "add_num" for the level after the next cast
  WIDGET(Rect, m_prop);
  WIDGET(Rect, m_consume);    // contains "num"
  WIDGET(Text, m_decribe);
  WIDGET(Text, m_currency);
  WIDGET(LoopVerticalScrollView, m_props, CastingSoulPropCell);
  WIDGET(Rect, effect);
  WIDGET(TriggerListener, m_castingSoulBtn);
  WIDGET(TriggerListener, m_trainingBtn);
  WIDGET(TriggerListener, m_helpBtn);
};

// Enchanting. Each cast costs battle essence and raises a piece by a level. Floors of the tower unlock the stages.
class CastingSoulPanel : public ForgePage {
  HANDLER(OnCellClick);
  HANDLER(OnCellIconClick);
  HANDLER(OnCoinIconClick);
  CastingSoulPanelManifest ui;
  // Packed properties of the selected piece, one for each cell of m_props. Empty if there is
  // nothing to show.
  std::vector<int64_t> propList_;
  // The tower progress that each stage needs, indexed by the stage's number and not by the cell's.
  std::vector<int> propLimitList_;
  int stage_ = 0;

  void Init() override {
    ForgePage::Init();
    ReadManifest(ui);
    UseList(ui.pieces);
    TellOnClick();
    ExplainOnClick(ui.m_helpBtn, "text_inspring_tips");
    ui.m_props->SetHandler({this, &CastingSoulPanel::ShowProperty});
    SetBtnClick(ui.m_castingSoulBtn, {this, &CastingSoulPanel::OnCastingSoulBtnClick});
    SetBtnClick(ui.m_trainingBtn, {this, [] { OpenPanel("SoulCultivatePanel"); }});
  }
  void Register() override {
    ForgePage::Register();
    // The unlock conditions depend on this progress, so they have to be drawn again when it
    // changes.
    Listen(player_, prop::LaoJunSchedule, {this, &CastingSoulPanel::ShowAgain});
  }
  void OnStart() override {
    // Reset before the base class starts, so that a level left from the last opening isn't taken
    // for the starting point of a rise.
    shownLevel_ = -1;
    ForgePage::OnStart();
  }
  void OnChoose() override {
    StopUIEffect(risen, ui.effect);
    // Without this, going from a piece at level 3 to one at level 8 would look like a rise and
    // play the effect.
    shownLevel_ = -1;
  }
  static constexpr int risen = 8000086;
  // The level last shown for the selected piece, or -1 if it hasn't been shown yet.
  int shownLevel_ = -1;

  std::vector<WornPiece> FindPieces() const override {
    constexpr int places = 8;
    auto pieces = WornPieces("Rank");
    std::erase_if(pieces, [](const WornPiece& piece) { return piece.slot > places || !piece.Config(); });
    return pieces;
  }

  // A piece's level with the two rows that explain it. `total` counts through all stages, `band`
  // is the range of levels it falls into, and `row` holds the formulas for that range. It is false
  // if either row is missing, and the methods that use `row` may be called only when it is true.
  struct Cast {
    int total = 0;
    Row<InspiritMainCfg> band;
    Row<InspiritPropCfg> row;
    explicit operator bool() const { return band && row; }
    int Rank(int level) const { return int(At(row->RankLevel, level)); }
    // The formula gives a fraction. Rounding comes before the conversion to int, which would cut
    // off the rest: 0.125 becomes 12.5 and then "13%".
    std::string Bonus(int level) const { return Format("{0}%", {int(std::round(At(row->Prop, level) * 100))}); }
    int Cost() const { return int(At(row->Exp, total)); }
    static float At(const std::string& formula, int level) {
      return FormulaParserManager::CalcFormula({{"Level", float(level)}}, formula);
    }
  };
  // Also used to look one level ahead. If no row covers `total`, the result is false, which
  // ShowCast takes to mean that the piece is at its maximum.
  static Cast CastAt(const WornPiece& piece, int total) {
    Cast cast{total, ConfigManager::Get<InspiritMainCfgLoader>()->GetCfg(piece.slot, total), {}};
    if (cast.band) cast.row = ConfigManager::Get<InspiritPropCfgLoader>()->GetCfg(cast.band->PropID);
    return cast;
  }
  static Cast CastOf(const WornPiece& piece) { return CastAt(piece, piece.owner->Get(prop::insp_level)); }
  std::string StageName(const Cast& cast) const {
    return Format("{0}{1}(Lv.{2})",
        {GetLanguageText("Figure_" + std::to_string(cast.row->Rank)), GetLanguageText("god_things_rank"),
            cast.Rank(cast.total)});
  }

  // ---- showing the selected piece

  void ShowCell(const Ref<LoopViewPoolCell>& view, const WornPiece& piece) override {
    auto cell = view.As<CastingSoulEquipCell>();
    auto& its = cell->ui;
    ShowWorn(piece, cell, its, cell->selectBtn);
    ShowRedPoint(cell, piece.WornID());
    const Cast cast = CastOf(piece);
    SetText(its.level, cast ? StageName(cast) : "");
  }
  void OnCellClick(int, Ref<Node> cell) { ChooseCell(cell); }
  void OnCellIconClick(int, Ref<Node> picture) { TellOf(picture); }
  void ShowPiece(const WornPiece* piece) override {
    const int64_t has = player_->Get(prop::SprintCoin);
    SetText(ui.m_currency, GameItemUtil::FormatPurseToString(has));
    const Cast cast = piece ? CastOf(*piece) : Cast();
    // Emptied first, so that a missing piece or missing rows leave a list of no cells instead of
    // the previous piece's properties.
    propList_.clear();
    if (cast) ShowCast(*piece, cast, has);
    else {
      for (const Ref<Text>& text : {ui.m_name, ui.m_decribe}) SetText(text, "");
      SetText({ui.m_consume->node, "num"}, "");
      for (auto& line : {ui.m_level, ui.m_prop}) ShowRise(line, "", "", false);
      SetSlider(ui.m_slider, 0);
    }
    ui.m_props->ResumeInPlace(int(propList_.size()));
  }
  void ShowCast(const WornPiece& piece, const Cast& cast, int64_t has) {
    if (shownLevel_ >= 0 && cast.total > shownLevel_) PlayUIEffect(risen, ui.effect, SortTypeEnum::FRONT, true);
    shownLevel_ = cast.total;
    const int last = cast.band->Level2, level = cast.Rank(cast.total);
    // With a band that ends at 10 and a piece at 7, three casts are left in the stage.
    int most = cast.Rank(last), left = last - cast.total;
    std::string nextLevel = "MAX", nextBonus = "MAX";
    const Cast next = CastAt(piece, cast.total + 1);
    if (next) {
      nextBonus = next.Bonus(next.total);
      // On the last level of a band the next cast enters a new stage, so a text about that
      // replaces the number. Level 0 is excepted and shows the number.
      nextLevel = cast.total < last || cast.total == 0 ? std::to_string(next.Rank(next.total))
                                                       : GetLanguageText("text_ui_rankup");
      // A piece that was never enchanted can sit in a band of its own that ends at 0. The slider
      // and the remaining casts would then both be 0, so they are taken from the next band: if
      // that ends at 10, ten casts are left.
      if (cast.total == 0 && last == 0) {
        most = cast.Rank(next.band->Level2);
        left = next.band->Level2;
      }
    }
    SetText(ui.m_name, StageName(cast));
    // A band whose last level counts as 0 would otherwise divide by zero.
    SetSlider(ui.m_slider, most > 0 ? float(level) / float(most) : 0);
    SetLanguageTextFormat(ui.m_decribe, "text_ui_insprint", {left});
    if (has < cast.Cost()) SetTextForColor({ui.m_consume->node, "num"}, cast.Cost(), 5);
    else SetText({ui.m_consume->node, "num"}, cast.Cost());
    ShowRise(ui.m_level, std::to_string(level), nextLevel, bool(next));
    ShowRise(ui.m_prop, cast.Bonus(cast.total), nextBonus, bool(next));

    stage_ = cast.row->Rank;
    for (const std::string& packed : cast.row->suitProp) propList_.push_back(ParseLong(packed));
    propLimitList_ = ConfigManager::Get<InspiritMainCfgLoader>()->GetLimitList(piece.slot);
  }
  static void ShowRise(const Ref<Rect>& line, const std::string& now, const std::string& then, bool rises) {
    SetText({line->node, "num"}, now);
    SetText({line->node, "add_num"}, then);
    SetActive({line->node, "add_arrow"}, rises);
  }

  static std::string FloorText(int limit) {
    // The text is empty if the limit has no row, so callers that show it as a message test for the
    // row first.
    auto floor = ConfigManager::Get<LaoJunCloneCfgLoader>()->GetLaoJunDataByID(limit);
    return floor ? GameItemUtil::GetLanguageThenFormat("text_ui_insprint_limit",
                       {GameItemUtil::GetLanguage(floor->Text1), std::to_string(floor->FloorNum)})
                 : "";
  }
  // Draws the property of one stage. The first cell stands for stage 2, hence the offset: with
  // stage_ at 3, cells 0 and 1 are open and cell 2, for stage 4, is locked.
  void ShowProperty(Ref<LoopViewPoolCell> cell, int index) {
    auto& its = cell.As<CastingSoulPropCell>()->ui;
    const int opensAt = index + 2;
    const bool isLocked = stage_ < opensAt;
    const size_t band = size_t(opensAt);
    // Separate from the lock: a stage can be locked although its floor has been reached, because
    // the casts are still to be made. A stage beyond the end of the list has no condition.
    const bool needsFloor = band < propLimitList_.size() && player_->Get(prop::LaoJunSchedule) < propLimitList_[band];
    SetText(its.m_stage,
        GetLanguageText("Figure_" + std::to_string(opensAt)) + GetLanguageText("god_things_rank") +
            GetLanguageText("text_ui_prop"));
    const std::string text =
        GameItemUtil::GetPropertyFullFormat(propList_.at(size_t(index)), "{0}+{1}", 1).value_or("");
    SetText(its.m_num, isLocked ? "<color=#41230BFF>" + text + "</color>" : text);
    SetActive(its.m_lock, isLocked);
    SetActive(its.m_unlock_condition, needsFloor);
    // Cells are reused while scrolling, so the text is cleared when it doesn't apply.
    SetText(its.m_unlock_condition, needsFloor ? FloorText(propLimitList_[band]) : "");
  }

  // ---- requests to the server

  void OnCastingSoulBtnClick() {
    const Cast cast = Chosen() ? CastOf(*Chosen()) : Cast();
    const Cast next = cast ? CastAt(*Chosen(), cast.total + 1) : Cast();
    // Ends silently if no piece is chosen, its rows are missing or there is no further level.
    if (!next.band) return;
    // The limit comes from the band of the next level. It therefore stops a cast that would enter
    // a stage whose floor hasn't been reached, while casts within an open stage go on.
    if (player_->Get(prop::LaoJunSchedule) < next.band->Limit) {
      if (ConfigManager::Get<LaoJunCloneCfgLoader>()->GetLaoJunDataByID(next.band->Limit))
        GameItemUtil::ShowSystemMessage(FloorText(next.band->Limit));
      return;
    }
    // The price is that of the present level, the same number that ShowCast displays.
    if (player_->Get(prop::SprintCoin) < cast.Cost())
      return GameItemUtil::ShowSystemMessageByLanguage("capital_type_13");
    Send(CastSoulInto{Chosen()->slot});
  }
  void OnCoinIconClick() { TipsUtil::OnlyShowTipsByID(20280013); }
};
REGISTER(CastingSoulPanel);
