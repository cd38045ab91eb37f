/*
 * Lets the player trade gear and certain other items for experience, and shows the level that this
 * raises. On opening, a BagChoice over the equipment bag is built, with MayEat deciding what it
 * offers, and IsWanted makes the first selection. Filter buttons, clicks on cells and changes of
 * the bag all alter that one choice; ShowChoice then draws the list and the expected gain from it.
 * Give sends the choice, and the progress is redrawn only when LoreGiven reports success. Without
 * an ally there is no choice, and the handlers do nothing with it.
 */
#include "kits/companions/companion.h"
#include "net/net_object_manager.h"
#include "records/companions.h"
#include "tables/equipment.h"
#include "tables/formula_parser.h"
#include "ui/effects/ui_effect.h"
#include "things/bag_choice.h"
#include "things/equip_check.h"
#include "things/gear_values.h"
#include "things/worn_things.h"
#include "ui/items/quality.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/openings/companions.h"
#include "ui/panel.h"

struct BeautyPrimordialCellManifest {
  WIDGET(SImage, icon);
  WIDGET(SImage, frame);
  WIDGET(SImage, bg);
  WIDGET(Text, value);  // the number of items
  WIDGET(Text, rankLevel);
  WIDGET(Rect, star);
  WIDGET(Rect, discrepancy);  // shown if it is for another profession
  WIDGET(Rect, rise);         // shown for a better piece than the worn one; `fall`: for a worse one
  WIDGET(Rect, fall);
};
class BeautyPrimordialCell : public CellOf<BeautyPrimordialCellManifest> {
 public:
  // Cells are pooled, so marks left by the previous item must go before the next one is drawn.
  void Reset() override {
    LoopViewPoolCell::Reset();
    for (auto& mark : {ui.fall, ui.rise, ui.discrepancy}) SetActive(mark, false);
  }
};
REGISTER(BeautyPrimordialCell);

// A property and its value.
struct BeautyPropValueCellManifest {
  WIDGET(Text, item_name);
  WIDGET(Text, item_value);
};
class BeautyPropValueCell : public CellOf<BeautyPropValueCellManifest> {};
REGISTER(BeautyPropValueCell);

struct BeautyPrimordialUIPanelManifest {
  WIDGET(Text, fightPower);
  WIDGET(Text, attack);  // how much this adds to their attack
  WIDGET(Text, Level);
  WIDGET(Slider, expSlider);
  WIDGET(Text, expText);
  WIDGET(Text, expAdd);  // the experience that the selected items would give
  WIDGET(LoopVerticalScrollView, m_scrollView, BeautyPrimordialCell);
  WIDGET(Text, rank_text);        // pieces up to this quality are selected
  WIDGET(Rect, rank_content);     // the choices for it
  WIDGET(Text, quality_text);     // pieces up to this rank are selected
  WIDGET(Rect, quality_content);
  WIDGET(Rect, isStar);           // also selects pieces with a star
  WIDGET(Rect, decomposeEffect);
};

// Feeds worn-out equipment to the allies, from which they learn. Opened with an ally, or without one for the ally in
// the fight. Pieces no better than the player's own are selected at first. The selection refers to the items, not to
// their slots.
class BeautyPrimordialUIPanel : public UIBase {
  HANDLER(OnClickEvent);  // for all buttons, told apart by name
  HANDLER(SelectEquip);
  using Thing = Ref<NetObject>;
  // An upper limit like the other values: ranks are compared with <=, so each rank up to 99
  // passes.
  static constexpr int anything = 99;
  // Indexed by the button's number less one: "rank_2" gives colors[1], so 4. Keep both arrays
  // equally long, because OnClickEvent checks the index for either against the size of this one.
  static constexpr int colors[] = {5, 4, 3, 0};          // for the buttons "rank_1" to "rank_4"
  static constexpr int ranks[] = {2, 1, anything, 0};    // for the buttons "quality_1" to "quality_4"

  BeautyPrimordialUIPanelManifest ui;
  Ref<NetObject> curBeauty_;
  // Null while the panel is closed or has no ally, so test it before use.
  Ref<BagChoice> choice_;
  int searchColor_ = 3, searchQuality_ = anything;
  bool isChooseStar_ = false;

  void Init() override {
    ReadManifest(ui);
    ui.m_scrollView->SetHandler({this, &BeautyPrimordialUIPanel::OnItemShow});
  }
  void OnStart() override {
    curBeauty_ = Data().Count() == 1 ? Given<FeedAllyGear>().ally.value_or(nullptr)
                                     : NetObjectManager::GetNetObject(VIEW_ID_PET_BOX, 1);
    choice_ = nullptr;
    // Empties the list along with the choice, because OnItemShow reads choice_ without testing it.
    ui.m_scrollView->Resume(0);
    if (!curBeauty_) return;
    SetBeautyProp();
    searchColor_ = 3;
    searchQuality_ = anything;
    TakeStars(true);
    SetRankText();
    SetQualityText();
    for (auto& list : {ui.rank_content, ui.quality_content}) SetActive(list, false);
    choice_ = New<BagChoice>(VIEW_ID_EQUIP_BAG, &BeautyPrimordialUIPanel::MayEat,
        Callback<void()>{this, &BeautyPrimordialUIPanel::ShowChoice});
    choice_->keepsSent = true;
    // The lambda keeps its own copy of what was offered and renews it after each change. With A
    // and B known and B taken out by the player, an arriving C is tested alone and B stays out.
    choice_->onBag = [this, known = choice_->Offered()]() mutable {
      // Only new items are selected, because the player may have taken out the others.
      choice_->AlsoChoose([&](const Thing& thing) { return std::ranges::count(known, thing) == 0 && IsWanted(thing); });
      known = choice_->Offered();
    };
    SearchEquip();
  }
  void Register() override { Listen<LoreGiven>({this, &BeautyPrimordialUIPanel::OnGiven}); }
  void OnGiven(const LoreGiven& given) {
    constexpr int shines = 8000050;
    if (!given.isLearned) return;
    // Only a success clears the selection; after a refusal this handler leaves it as it was.
    if (choice_) choice_->Clear();
    ui.m_scrollView->Resume(choice_ ? int(choice_->Offered().size()) : 0);
    SetBeautyProp();
    PlayUIEffect(shines, ui.decomposeEffect, SortTypeEnum::FRONT, true);
  }
  void OnClose() override { choice_ = nullptr; }

  // ---- the allies' progress

  void SetBeautyProp() {
    // Level and experience are read from the player; the ally supplies the growth table, the
    // starting level and the power. Without an ally or a matching row, the old texts stay.
    const Companion ally(curBeauty_);
    auto row = ally ? ConfigManager::Get<CommonGrowthLevelCfgLoader>()->GetConfig(
                          ally.model->UpLevelID, MainPlayer()->Get(prop::BeautyUpLevel))
                    : nullptr;
    if (!row) return;
    const int known = MainPlayer()->Get(prop::BeautyUpLevel), level = known < 1 ? ally.model->UpLevel : known,
              has = MainPlayer()->Get(prop::BeautyUpExp);
    const float needs = FormulaParserManager::CalcFormula({{"BeautyUpLevel", float(level)}}, row->UpgradeExp);
    SetText(ui.fightPower, curBeauty_->Get(prop::FightPower));
    SetTextFormat(ui.Level, "LV.{0}", {level});
    // 30 of 120 fills a quarter. Surplus experience stops at a full bar, and a need of zero also
    // shows it full instead of dividing by zero.
    SetSlider(ui.expSlider, needs > 0 ? std::min(1.0f, float(has) / needs) : 1);
    SetTextFormat(ui.expText, "{0}/{1}", {has, int(needs)});
    const auto gains = LoreGains::Of(curBeauty_);
    if (gains.Count() > 1) return;
    SetActive(ui.attack, gains.Count() == 1);
    SetText(ui.attack, GameItemUtil::GetLanguageThenFormat("property_31", {Format("{0:F2}", {gains[0].share * 100})}));
  }

  // ---- items to learn from

  static Row<EquipMainCfg> PieceOf(const Thing& thing) { return FindPiece(thing->ConfigID()); }
  static Thing WornLike(const Thing& piece) {  // a weapon is compared with the one of its kind in the weapon box
    return EquipCheck::WornLike(piece, {VIEW_ID_WEAPON_BOX, VIEW_ID_EQUIP});
  }
  // Decides what the list offers at all, before any filter. Something with a gear row is judged by
  // that row alone and never falls through to the item test below.
  static bool MayEat(const Thing& thing) {
    constexpr int rare = 3, isRead = 3000;
    if (auto piece = PieceOf(thing))
      return piece->Color >= rare && piece->BeautyExp > 0 && GameItemUtil::CanEquipEat(thing);
    auto item = GameItemUtil::GetItemMainCfg(thing->ConfigID());
    return item && item->Type == isRead;
  }
  // A piece counts once, other items by their amount: 3 that offer 50 each give 150. Call it only
  // for things that passed MayEat, since the item row is used without a test.
  static int LoreIn(const Thing& thing) {
    if (auto piece = PieceOf(thing)) return piece->BeautyExp;
    return GameItemUtil::GetItemMainCfg(thing->ConfigID())->OfferExp * thing->Get(prop::Amount);
  }
  bool IsWanted(const Thing& thing) const {
    const Row<EquipMainCfg> piece = PieceOf(thing);
    // Items that aren't gear ignore the filters, so they are selected even with the strictest
    // ones.
    if (!piece) return true;
    if (IsForProfession(thing->Get(prop::Prof), MainPlayer()->Get(prop::Prof))) {
      // For the player's own profession, a piece is kept back unless something permanent is worn
      // that scores at least as much. With 500 worn, a piece of 500 may go and one of 501 stays.
      // Gear for others skips this test.
      const Thing worn = WornLike(thing);
      if (!worn || worn->Get(prop::EnableTime) > 0 || ScoreOf(worn) < std::max(1, piece->EquipScore)) return false;
    }
    // All three limits are inclusive. The star flag becomes 0 or 1, so a piece with two stars is
    // never selected by the filters, though a click can still add it.
    return thing->Get(prop::Color) <= searchColor_ && thing->Get(prop::Rank) <= searchQuality_ &&
        thing->Get(prop::Star) <= int(isChooseStar_);
  }
  void SearchEquip() {
    if (choice_) choice_->Choose([this](const Thing& thing) { return IsWanted(thing); });
  }

  // ---- selecting items

  void OnClickEvent(int, Ref<Node> button) {
    const std::string& name = button->name;
    if (name == "esc") return Close();
    // Both openers must be handled before the prefixes "rank_" and "quality_" are looked for,
    // because their names begin the same way.
    if (name == "rank_button") return Turn(ui.rank_content);
    if (name == "quality_button") return Turn(ui.quality_content);
    if (name == "button_devour") return Give();
    if (name == "Selected_button") {
      TakeStars(!isChooseStar_);
      return SearchEquip();
    }
    const int color = KeyOf(button, "rank_");
    const bool isColor = color > 0;
    // A key of 0 wraps round to a huge index here, which the next check rejects.
    const size_t at = size_t((isColor ? color : KeyOf(button, "quality_")) - 1);
    if (at >= std::size(colors)) return;
    const int most = isColor ? searchColor_ = colors[at] : searchQuality_ = ranks[at];
    isColor ? SetRankText() : SetQualityText();
    SearchEquip();
    SetActive(isColor ? ui.rank_content : ui.quality_content, false);
    if (most == 0) TakeStars(false);
  }
  static void Turn(const Ref<Rect>& list) { SetActive(list, !list->node->IsActiveSelf()); }
  // Changes only the flag and its mark; the selection follows when SearchEquip runs.
  void TakeStars(bool on) {
    isChooseStar_ = on;
    SetActive(ui.isStar, on);
  }
  void SetRankText() {
    // Zero needs a case of its own, as the texts for 5, 4 and 3 are 24, 25 and 26, counted down
    // from 29.
    if (searchColor_ == 0)
      SetTextFormat(ui.rank_text, "<color=#893100FF>{0}</color>", {GetLanguageText("BeautyPanel_text_27")});
    else
      SetTextForColor(
          ui.rank_text, GetLanguageText("BeautyPanel_text_" + std::to_string(29 - searchColor_)), searchColor_);
  }
  void SetQualityText() {
    const char* text = searchQuality_ == 0 ? "27" : searchQuality_ == 1 ? "21" : searchQuality_ == 2 ? "22" : "23";
    SetText(ui.quality_text, GetLanguageText(std::string("BeautyPanel_text_") + text));
  }

  // ---- the list of items

  void ShowChoice() {
    if (!choice_) return;  // the panel is closed
    ui.m_scrollView->ResumeInPlace(int(choice_->Offered().size()));
    int beautyExp = 0;
    for (const Thing& thing : choice_->Chosen()) beautyExp += LoreIn(thing);
    SetTextFormat(ui.expAdd, "{0}+{1}", {std::string(Trim(GetLanguageText("KillExp"))), beautyExp});
  }
  void OnItemShow(Ref<LoopViewPoolCell> cell, int index) {
    const Thing& thing = choice_->Offered().at(size_t(index));
    auto place = cell.As<BeautyPrimordialCell>();
    const auto& its = place->ui;
    place->Reset();
    FillSlot({its.icon, its.bg, its.frame, its.value, its.rankLevel, its.star}, thing);
    // The button is set from the choice each time, since a reused cell may still look as it did
    // for another item.
    if (const auto button = place->node->GetBelow<TriggerListener>())
      choice_->Has(index) ? button->DoSelectDontExcute() : button->DoDeselect();

    const Row<EquipMainCfg> piece = PieceOf(thing);
    if (!piece) return;
    if (!IsForProfession(thing->Get(prop::Prof), MainPlayer()->Get(prop::Prof)))
      return SetActive(its.discrepancy, true);
    const Thing worn = WornLike(thing);
    // With 300 worn, a piece of 350 rises, 250 falls and 300 gets neither mark. A time limit on
    // the worn piece doesn't matter here, unlike in IsWanted, so a piece marked as worse may still
    // be left unselected.
    SetActive(its.rise, !worn || ScoreOf(worn) < piece->EquipScore);
    SetActive(its.fall, worn && ScoreOf(worn) > piece->EquipScore);
  }
  void SelectEquip(int, Ref<Node> cell) {
    // The index counts within Offered(), as in OnItemShow; a negative one is ignored.
    if (const int index = ui.m_scrollView->GetIndex(cell); choice_ && index >= 0) choice_->Toggle(index);
  }

  // Changes nothing on screen itself; OnGiven does that once the answer arrives.
  void Give() {
    const Companion ally(curBeauty_);
    if (choice_ && ally) choice_->Send(GiveLore{ally.View(), ally.Slot()});
  }
};
REGISTER(BeautyPrimordialUIPanel);
