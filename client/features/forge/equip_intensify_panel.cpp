/*
 * Raises the levels of the equipment slots, either one slot step by step or all slots with one
 * request. The intensify button turns auto-raise on and sends the first request; the answer
 * reaches OnLevels, whose OnStep schedules NextStep, which checks level and price again before it
 * sends the next. So the loop is driven by the server's answers, and it ends when MayAsk refuses
 * or auto-raise is turned off, as by choosing another slot. Details, labels and bar are drawn from
 * the player's PartLevels records. Sparks go from the pool to a queue, and OnUpdate plays them.
 */
#include <deque>

#include "core/texts/numbers.h"
#include "features/forge/worn_pieces.h"
#include "net/network_manager.h"
#include "net/patience.h"
#include "records/equipment.h"
#include "records/forge.h"
#include "tables/formula_parser.h"
#include "tables/formulas.h"
#include "tables/named.h"
#include "tables/properties.h"
#include "tables/property_texts.h"
#include "things/worn_things.h"
#include "ui/buttons/auto_raise.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/motion/on_show.h"
#include "ui/motion/simple_tween.h"
#include "ui/motion/slider_moves.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"

struct EquipIntensifyEquipCellManifest {
  WIDGET(TriggerListener, selectBtn);
  WIDGET(SImage, icon);
  WIDGET(SImage, frame);
  WIDGET(SImage, bg);
  WIDGET(Rect, star);
  WIDGET(Text, rank);
  WIDGET(Text, name);
};
class EquipIntensifyEquipCell : public CellOf<EquipIntensifyEquipCellManifest> {};
REGISTER(EquipIntensifyEquipCell);

struct EquipIntensifyPropCellManifest {
  WIDGET(Text, propName);
  WIDGET(Text, prop);
  WIDGET(Text, addProp);
};
class EquipIntensifyPropCell : public CellOf<EquipIntensifyPropCellManifest> {};
REGISTER(EquipIntensifyPropCell);

// A spark that flies to the bar for each step. Then it returns to its pool.
class EquipIntensifyEffectCell : public Component {
 public:
  FIELD(Ref<SimpleTween>, m_tween);
  FIELD(Ref<Node>, m_pool);
  FIELD(Ref<Node>, slider);

  void Rest() {
    // Back under the pool, where OnStep looks for a free spark.
    node->SetParent(m_pool);
    node->SetActive(false);
  }
  void Reset() {
    // The handlers go first, so a flight that is cut short doesn't run Arrive.
    m_tween->finished.RemoveAll();
    m_tween->Reset();
  }
  void Play() {
    constexpr int flies = 8000039;
    PlayUIEffect(flies, Ref<Node>(node), SortTypeEnum::FRONT, true);
    SetSimpleTweenResetPlay(m_tween, {this, &EquipIntensifyEffectCell::Arrive});
  }

 private:
  void Arrive() {
    constexpr int arrived = 8000006;
    Rest();
    PlayUIEffect(arrived, slider, SortTypeEnum::FRONT, true);
  }
};
REGISTER(EquipIntensifyEffectCell);

struct EquipIntensifyPanelManifest {
  WIDGET(LoopVerticalScrollView, scrollview, EquipIntensifyEquipCell);
  WIDGET(LoopVerticalScrollView, propview, EquipIntensifyPropCell);
  WIDGET(Rect, now_icon);
  WIDGET(Rect, demand_icon);
  WIDGET(Rect, preview);
  WIDGET(SImage, nowFrame);
  WIDGET(SImage, nowBg);
  WIDGET(SImage, previewImg);
  WIDGET(SImage, previewFrame);
  WIDGET(SImage, previewBg);
  WIDGET(Rect, previewStar);
  WIDGET(Text, previewRankLevel);
  WIDGET(Slider, slider);
  WIDGET(Text, exp);
  WIDGET(Text, demandValue);
  WIDGET(SImage, demandImg);
  WIDGET(Text, nowValue);
  WIDGET(Text, curLevel);  // in a row with the next level
  WIDGET(Text, nextLevel);
  WIDGET(Rect, max);  // replaces that row at the highest level
  WIDGET(TriggerListener, intensifyButton);
  WIDGET(Image, autoButtonImg);
  WIDGET(Text, autoText);
  WIDGET(TriggerListener, automaticButton);  // raises every slot once
  WIDGET(Rect, effect);
  // Holds the resting sparks; those queued or flying are under content.
  WIDGET(Rect, pool);
  WIDGET(Rect, content);
  WIDGET(Rect, totalIntensify);  // the results for all slots
};

// Levels of the equipment slots. A level stays when the player changes the piece. The first slot's level counts for all
// weapons.
class EquipIntensifyPanel : public UIBase {
  HANDLER(OnClickEquip);
  HANDLER(OnClickIcon);
  HANDLER(OnClickPreview);
  FIELD(Ref<Sprite>, autoImg);  // the button's pictures while auto-raise is off, and while it is on
  FIELD(Ref<Sprite>, stopImg);

  static constexpr int weapons = 1;
  EquipIntensifyPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  std::vector<int> slots_;  // the slots, in the list's order
  int selectPos_ = 0;  // the selected slot
  AutoRaise raises_;  // raises the slot step by step
  // The exp from which the bar starts its move: the value before the last gain, or the current one
  // after a selection.
  float curExp_ = 0;
  double cost_ = 0;  // the price of the next step
  // Whether the last write to a level changed it. If so, the bar's start is measured against the
  // need of the level before.
  bool isLevelUp_ = false;
  std::vector<Prop_Info> propinfo_list_;
  std::deque<Ref<EquipIntensifyEffectCell>> effectQueue_;
  float effectTime_ = 0;
  std::map<int, int> beforeIntensify_;  // levels by slot before a request to raise all slots
  Patience asksAll_{1};  // while the answer to that request is awaited
  double totalShowTime_ = 0;

  void Init() override {
    ReadManifest(ui);
    raises_ = {ui.autoText, "PanelTextTools_123", "PanelTextTools_120", ui.autoButtonImg, autoImg, stopImg};
    ui.scrollview->SetHandler({this, &EquipIntensifyPanel::ShowEquip});
    ui.propview->SetHandler({this, &EquipIntensifyPanel::ShowProperty});
    SetBtnClick(ui.intensifyButton, {this, [this] {
      if (!MayAsk()) return;
      // A true result sends the first request. The next ones come from NextStep after each answer.
      if (raises_.Turn(!raises_.isOn)) Upgrade();
    }});
    SetBtnClick(ui.automaticButton, {this, &EquipIntensifyPanel::UpgradeAll});
  }
  void OnStart() override {
    curExp_ = 0;
    isLevelUp_ = false;
    asksAll_.End();  // the answer may have arrived while the panel was closed
    raises_.Turn(false);
    FindPlaces();
    const bool hasAny = !slots_.empty();
    for (auto& group : {ui.now_icon, ui.demand_icon, ui.preview}) SetActive(group, hasAny);
    if (hasAny) {
      // Selected before the list is filled, because ShowEquip compares each slot with selectPos_.
      Select(slots_.front());
    } else {
      SetSlider(ui.slider, 0);
      SetText(ui.exp, "");
      ui.propview->Resume(0);
    }
    ui.scrollview->Resume(int(slots_.size()));
  }
  void Register() override {
    Listen(player_, prop::SilverCoin, {this, &EquipIntensifyPanel::ShowSilver});
    whileOpen_.Listen<PartLevels>(player_, {this, &EquipIntensifyPanel::OnLevels});
    whileOpen_.Listen<AllPlacesRaised>({this, &EquipIntensifyPanel::OnAllUpgraded});
    whileOpen_.Listen(GameEventTypes::RedPointRefresh, {this, &EquipIntensifyPanel::OnRedPoint});
  }
  void OnDisable() override { raises_.Turn(false); }

  // ---- the slots

  static Ref<NetObject> PieceAt(int place) { return NetObjectManager::GetNetObject(VIEW_ID_EQUIP, place); }
  static Row<EquipMainCfg> RowAt(int place) {
    const Ref<NetObject> piece = PieceAt(place);
    return piece ? FindPiece(piece->ConfigID()) : nullptr;
  }
  // The player must have a level record for the slot, since the result is dereferenced at once.
  PartLevels LevelsOf(int place) const { return *PartLevels::Find(player_, place); }

  void FindPlaces() {
    slots_.clear();
    if (Ref<NetView> worn = NetObjectManager::GetView(VIEW_ID_EQUIP))
      worn->EnumerateOcuppied([&](int place, const Ref<NetObject>&) {
        // Slots whose piece has no table row are left out, which lets the sort below read
        // EquipType directly.
        if (const auto row = RowAt(place); row && row->EquipType != "Wing") slots_.push_back(place);
        return true;
      });
    std::ranges::stable_sort(slots_, {}, [this](int place) {
      // Slots that can be raised come first, as false sorts before true; within each group
      // GetIDforEquipType decides.
      return std::pair(!CanRise(place), GameItemUtil::GetIDforEquipType(RowAt(place)->EquipType));
    });
  }
  static double At(int level, const std::string& formula) {
    // Prices and exp needs are formulas of Level: one written as Level*100 would give 300 at level
    // 3.
    return FormulaParserManager::CalcFormula({{"Level", float(level)}}, formula);
  }
  bool CanRise(int place) const {
    const auto row = RowAt(place);
    const int level = LevelsOf(place).level;
    const auto formula = row ? ConfigManager::Get<FormulaCfgLoader>()->GetConfig(row->FormulaID, level) : nullptr;
    // A missing row also leaves formula null, so row is read only when it exists. The price is
    // compared with the currency that the formula names.
    return formula && level < row->MaxPartValue &&
        At(level, formula->UpgradeCapitalValue) <= CountOf(CapitalType(formula->UpCapitalType));
  }

  std::string NameOf(int place) const {
    return GetLanguageText(place == weapons ? "text_weapon_box" : Format("name_{0}", {PieceAt(place)->ConfigID()}));
  }
  static ItemLook LookOf(int place) {
    if (place != weapons) return FindLook(PieceAt(place));
    // The slot's level counts for all weapons, so the best one by MaxPartValue stands for them,
    // under a fixed photo.
    ItemLook best = FindLook(BestWeapon("MaxPartValue"));
    best.photo = "20191001";
    return best;
  }

  void ShowEquip(Ref<LoopViewPoolCell> view, int index) {
    const int place = slots_.at(size_t(index));
    const auto row = RowAt(place);
    if (!row) return;
    auto& its = view.As<EquipIntensifyEquipCell>()->ui;
    // A slot's level may exceed what its present piece allows, so 12 with MaxPartValue 10 is shown
    // as 10, and the name gets (MAX) before the +10.
    const int level = std::min(LevelsOf(place).level, row->MaxPartValue);
    const ItemLook look = LookOf(place);
    const std::string name = NameOf(place) + (level >= row->MaxPartValue ? "(MAX)" : "");
    SetTextForColor(its.name, level > 0 ? Format("{0}+{1}", {name, level}) : name, look.color == 1 ? 0 : look.color);
    FillSlot({its.icon, its.bg, its.frame, {}, its.rank, its.star}, look);
    if (place == selectPos_) its.selectBtn->DoSelectDontExcute();
    else its.selectBtn->DoDeselect();
    // The level labels are renewed by the selected slot's cell, so a new selection or level needs
    // a Refresh of the list to reach them.
    if (place == selectPos_) ShowLevels();
    view->node->name = std::to_string(PieceAt(place)->ConfigID());
    ShowRedPoint(view, PieceAt(place)->ConfigID());
  }

  // ---- the selected slot

  void Select(int place) {
    selectPos_ = place;
    if (!RowAt(place)) return;
    ItemLook look = LookOf(place);
    // LookOf lends the box the look of one weapon, whose star and rank are left out of the
    // preview.
    if (place == weapons) look.star = look.rank = 0;
    FillSlot({ui.previewImg, ui.previewBg, ui.previewFrame, {}, ui.previewRankLevel, ui.previewStar}, look);
    ShowQuality(ui.nowBg, ui.nowFrame, look.color);
    ShowDetails(false);
  }
  void ShowDetails(bool gains) {
    const auto row = RowAt(selectPos_);
    const PartLevels part = LevelsOf(selectPos_);
    const auto formula = row ? ConfigManager::Get<FormulaCfgLoader>()->GetConfig(row->FormulaID, part.level) : nullptr;
    const auto steps = row ? ConfigManager::Get<UpgradeExpLoader>()->GetConfig(row->UpGradeExp, part.level) : nullptr;
    const auto purse = formula ? GameItemUtil::GetCapitalCfg(formula->UpCapitalType) : nullptr;
    // purse needs formula and steps needs row, so this one check covers all four pointers.
    if (!steps || !purse) return;
    // Suppose level 3 needs 100 and the slot goes from 80 exp there to 30 of 200 at level 4. Then
    // curExp_ is 80 and before is 100, so the bar moves from 0.8 to 0.15. Both needs come from the
    // present level's formula, the earlier one with Level reduced by one.
    const float needs = float(At(part.level, steps->UpNeedExp)),
                before = isLevelUp_ ? float(At(part.level - 1, steps->UpNeedExp)) : needs;
    if (!gains) curExp_ = part.exp;
    const float from = before > 0 ? curExp_ / before : 0;
    const bool isHighest = part.level >= row->MaxPartValue;
    SetText(ui.exp, isHighest ? GetLanguageText("system_91000224") : Format("{0} / {1}", {int(part.exp), int(needs)}));
    // A need of 0 would divide by zero, so the bar ends full then. At the highest level it stands
    // full from the start, unless a gain was just made and the fill is still to be shown.
    ui.slider->node->GetOrAdd<SliderEasing>()->StartMove(
        isHighest && !gains ? 1 : from, isHighest || needs <= 0 ? 1 : part.exp / needs, 0.3f);

    cost_ = At(part.level, formula->UpgradeCapitalValue);
    SetText(ui.demandValue, int(cost_), true);
    SetPhoto(ui.demandImg, purse->Photo);
    // Comes after cost_ is set, because ShowSilver chooses its colour by it: green when the silver
    // covers the price, red when it doesn't.
    ShowSilver();
    propinfo_list_ = GameItemUtil::GetEquipPropAddPartList(*row, selectPos_ - 1);
    ui.propview->ResumeInPlace(int(propinfo_list_.size()));
  }
  void ShowSilver() {
    const int64_t silver = player_->Get(prop::SilverCoin);
    SetText(ui.nowValue,
        Format("<color={0}>{1}</color>",
            {cost_ <= double(silver) ? "#018002FF" : "#DD0B0BFF", GameItemUtil::FormatMoneyToString(silver, 1)}));
  }
  void ShowProperty(Ref<LoopViewPoolCell> cell, int index) {
    const Prop_Info& line = propinfo_list_.at(size_t(index));
    auto& its = cell.As<EquipIntensifyPropCell>()->ui;
    SetText(its.propName, line.propname + ":");
    SetText(its.prop, line.propvalue);
    SetText(its.addProp, line.partvalue);
  }
  void ShowLevels() {
    const auto row = RowAt(selectPos_);
    if (!row) return;
    const int level = LevelsOf(selectPos_).level;
    SetActive(ui.max, level >= row->MaxPartValue);
    // Climbs from the current level's label to the first node that also has the next level's label
    // in it; PlaceInRow is negative for a node outside. The two labels must share such a parent,
    // or the climb runs past the root.
    Ref<Node> levels = ui.curLevel->node->Parent();  // contains both levels
    while (PlaceInRow(levels, ui.nextLevel->node) < 0) levels = levels->Parent();
    SetActive(levels, level < row->MaxPartValue);
    SetLanguageTextFormat(ui.curLevel, "PanelTextTools_95", {level});
    if (level + 1 == row->MaxPartValue) SetText(ui.nextLevel, "(MAX)");
    else SetLanguageTextFormat(ui.nextLevel, "PanelTextTools_95", {level + 1});
  }

  void OnClickEquip(int, Ref<Node> button) {
    constexpr int risen = 8000004;
    StopUIEffect(risen, ui.effect);
    // Clears what the former slot left behind: waiting sparks would still play, and a pending
    // NextStep would ask for the new slot, because Upgrade sends selectPos_.
    effectQueue_.clear();
    StopRoutine("next step");
    for (auto& spark : ui.content->node->GetAllBelow<EquipIntensifyEffectCell>(true)) {
      spark->Reset();
      spark->Rest();
    }
    raises_.Turn(false);
    curExp_ = 0;
    // Left true, it would measure the new slot's exp against the need of the level before.
    isLevelUp_ = false;
    Select(slots_.at(size_t(ui.scrollview->GetIndex(button))));
    ui.scrollview->Refresh();
  }
  static void ShowTips(int place) {
    if (const Ref<NetObject> piece = PieceAt(place)) TipsUtil::OnlyShowTipsByNetObj(piece);
  }
  void OnClickIcon(int, Ref<Node> icon) { ShowTips(slots_.at(size_t(ui.scrollview->GetIndex(icon)))); }
  void OnClickPreview() { ShowTips(selectPos_); }

  // ---- requests to the server

  bool MayAsk() {
    const Ref<NetObject> piece = PieceAt(selectPos_);
    if (!piece || slots_.empty()) return false;
    const int level = LevelsOf(selectPos_).level;
    if (level >= piece->GetPropInt("MaxPartValue")) {
      GameItemUtil::ShowSystemMessageByLanguage("PanelTextTools_121");
      return false;
    }
    const auto formula = ConfigManager::Get<FormulaCfgLoader>()->GetConfig(piece->GetPropInt("FormulaID"), level);
    if (!formula) return false;
    if (At(level, formula->UpgradeCapitalValue) <= double(player_->Get(prop::SilverCoin))) return true;
    // During auto-raise a lack of silver just ends the loop; the tips and the message come only
    // while it is off.
    if (!raises_.isOn) {
      TipsUtil::OnlyShowTipsByID(Named::Silver);
      GameItemUtil::ShowSystemMessageByLanguage("system_91000011");
    }
    return false;
  }
  void Upgrade() { Send(RaisePlace{.place = selectPos_}); }
  void NextStep() {
    if (MayAsk()) Upgrade();
    else raises_.Turn(false);
  }
  void UpgradeAll() {
    // MayAsk looks at the selected slot only, and Lasts holds back a second request while the
    // first is awaited.
    if (!MayAsk() || asksAll_.Lasts()) return;
    raises_.Turn(false);
    beforeIntensify_.clear();
    // Taken before the request, because OnAllUpgraded finds the raised slots by comparing with
    // these levels.
    for (const PartLevels& part : PartLevels::Of(player_)) beforeIntensify_[part.part] = part.level;
    for (auto& line : ui.totalIntensify->node->Children()) line->SetActive(false);
    SetActive(ui.totalIntensify, false);
    Send(RaiseAllPlaces());
    asksAll_.Begin();
  }

  // ---- answers

  void OnLevels(Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int row, int column,
      const Variant& before) {
    if (change != NetObjectRecordChangeTypes::SetValue) return;
    // Each write to the level column counts as a step, even when the value stays the same: rises
    // is then false, and the sound for a gain plays instead of the one for a new level.
    if (column == PartLevels::Column(&PartLevels::level)) OnStep(PartLevels::Of(player_)[row].level != before.GetInt());
    else if (column == PartLevels::Column(&PartLevels::exp)) curExp_ = float(before.GetDouble());
    else return;
    ShowDetails(true);
    ui.scrollview->Refresh();
  }
  void OnStep(bool rises) {
    constexpr int risen = 30000080, gained = 30000101, effect = 8000004;
    isLevelUp_ = rises;
    if (rises) PlayUIEffect(effect, ui.effect, SortTypeEnum::FRONT, true);
    PlayAudio(rises ? risen : gained);
    // With the pool empty the step goes on without a spark. Moving the spark out of the pool at
    // once lets the next step take another.
    if (Ref<Node> next = ui.pool->node->Child(0)) {
      const Ref<EquipIntensifyEffectCell> spark = next->Get<EquipIntensifyEffectCell>();
      spark->Reset();
      next->SetParent(ui.content->node);
      next->SetActive(true);
      effectQueue_.push_back(spark);
    }
    if (!raises_.isOn || !node->IsActive()) return;
    // Two answers close together would otherwise leave two pending steps, and so send two
    // requests.
    StopRoutine("next step");
    StartRoutine(raises_.Next(0.4, {this, &EquipIntensifyPanel::NextStep}), "next step");
  }
  void OnAllUpgraded() {
    asksAll_.End();
    totalShowTime_ = FrameClock::Now();
    FindPlaces();
    ui.scrollview->Resume(int(slots_.size()));
    const auto& lines = ui.totalIntensify->node->Children();
    size_t line = 0;
    for (const PartLevels& part : PartLevels::Of(player_)) {
      const auto known = beforeIntensify_.find(part.part);
      // When levels 5 and 7 become 6 and 7, just the first slot gets a line. A slot without a
      // known earlier level counts as raised, and slots beyond the number of lines are left out.
      if (line >= lines.size() || (known != beforeIntensify_.end() && part.level <= known->second)) continue;
      SetActive(ui.totalIntensify, true);
      const Ref<NetObject> piece = PieceAt(part.part);
      if (!piece) continue;
      const std::string name =
          part.part == weapons ? GetLanguageText("text_weapon_box") : GameItemUtil::GetItemName(piece->ConfigID());
      SetLanguageTextFormat(lines[line], "system_91000357", {name, part.level});
      // Moves on only after a line is filled, so a raised slot without a piece leaves no gap.
      lines[line++]->SetActive(true);
    }
  }
  // After a change of this panel's red point, selects the first slot that can be raised, unless the selected one can.
  void OnRedPoint(GameEventTypes, QuickVarList& args) {
    const auto point = args.GetObject<Box<redPoint>>(0);
    if (point) GameItemUtil::SetPanelOneRedPoint(node, point->value);
    if (!node->IsActive() || slots_.empty()) return;
    StopRoutine("next step");
    raises_.Turn(false);
    curExp_ = 0;
    isLevelUp_ = false;
    const auto row = point ? ConfigManager::Get<RedPointCfgLoader>()->GetValue(point->value.redPointId) : nullptr;
    const auto possible = std::ranges::find_if(slots_, [this](int place) { return CanRise(place); });
    const bool leadsOn = row && row->Panel == node->name && !CanRise(selectPos_);
    // With no slot to lead to, the same one is selected again, which redraws its details after the
    // reset above.
    Select(leadsOn && possible != slots_.end() ? *possible : selectPos_);
    ui.scrollview->Refresh();
  }

  void OnUpdate() override {
    constexpr double shownFor = 3;
    constexpr float between = 0.2f;
    if (ui.totalIntensify->node->IsActiveSelf() && FrameClock::Now() - totalShowTime_ >= shownFor)
      SetActive(ui.totalIntensify, false);
    // effectTime_ grows only while sparks wait. Three queued in one frame start about 0.2 apart
    // instead of on top of each other.
    if (effectQueue_.empty() || (effectTime_ += FrameClock::FrameTime()) < between) return;
    effectTime_ = 0;
    const Ref<EquipIntensifyEffectCell> next = effectQueue_.front();
    effectQueue_.pop_front();
    next->Play();
  }
};
REGISTER(EquipIntensifyPanel);
