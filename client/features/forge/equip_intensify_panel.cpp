#include "core/texts/numbers.h"
#include "features/forge/forge_page.h"
#include "net/network_manager.h"
#include "records/equipment.h"
#include "records/forge.h"
#include "tables/formula_parser.h"
#include "tables/formulas.h"
#include "tables/named.h"
#include "tables/properties.h"
#include "tables/property_texts.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/consume_helper.h"
#include "ui/items/tips_util.h"
#include "ui/motion/on_show.h"
#include "ui/motion/slider_moves.h"
#include "ui/widgets/node_looks.h"

struct EquipIntensifyPropCellManifest {
  WIDGET(Text, propName);
  WIDGET(Text, prop);
  WIDGET(Text, addProp);
};
class EquipIntensifyPropCell : public CellOf<EquipIntensifyPropCellManifest> {};
REGISTER(EquipIntensifyPropCell);

// A spark that flies to the bar for each step, one after another.
class EquipIntensifyEffectCell : public Component {
 public:
  FIELD(Ref<Tween>, m_tween);
  FIELD(Ref<Node>, slider);
  void Play() {
    constexpr int flies = 8000039;
    node->SetActive(true);
    m_tween->finished.AddOnce({this, &EquipIntensifyEffectCell::Arrive});
    m_tween->ResetToBeginning();
    m_tween->PlayForward();
    PlayUIEffect(flies, Ref<Node>(node), SortTypeEnum::FRONT, true);
  }

 private:
  void Arrive() {
    constexpr int arrived = 8000006;
    node->SetActive(false);
    PlayUIEffect(arrived, slider, SortTypeEnum::FRONT, true);
  }
};
REGISTER(EquipIntensifyEffectCell);

struct EquipIntensifyPanelManifest {
  WIDGET(LoopVerticalScrollView, propview, EquipIntensifyPropCell);
  WIDGET(Rect, levels);           // the level now, and the next
  WIDGET(Text, curLevel);
  WIDGET(Text, nextLevel);
  WIDGET(Text, max);              // in their place at the highest level
  WIDGET(Slider, slider);
  WIDGET(Text, exp);
  WIDGET(Rect, cost);
  WIDGET(Rect, each);             // what this one costs
  WIDGET(SImage, demandImg);
  WIDGET(Text, demandValue);
  WIDGET(Text, nowValue);
  WIDGET(SImage, allImg);         // what all pieces cost together
  WIDGET(Text, allValue);
  WIDGET(TriggerListener, intensifyButton);   // goes on until it is tapped again
  WIDGET(TriggerListener, automaticButton);   // every place once
  WIDGET(Rect, effect);
  WIDGET(Rect, content);          // the sparks
  WIDGET(Rect, totalIntensify);   // what became of every place
};

// Levels of the places where things are worn: they stay when the piece there is exchanged.
class EquipIntensifyPanel : public ForgePage {
  EquipIntensifyPanelManifest ui;
  bool isAuto = false;  // one step after the other
  std::vector<Prop_Info> propinfo_list;
  std::map<int, int> beforeIntensify;   // levels by place, while the answer for all of them is awaited
  bool isAllAsked = false;
  double totalShowTime = 0, m_effectTime = 0;
  int sparks = 0;
  bool isLevelUp = false;
  float shownShare = -1;  // of the bar

  void Init() override {
    ForgePage::Init();
    ReadManifest(ui);
    ui.propview->SetHandler({this, &EquipIntensifyPanel::ShowProperty});
    SetBtnClick(ui.intensifyButton, {this, [this](int, Ref<Node>) {
      if (!MayAsk()) return;
      SetAuto(!isAuto);
      if (isAuto) Upgrade();
    }});
    SetBtnClick(ui.automaticButton, {this, &EquipIntensifyPanel::UpgradeAll});
  }
  void OnStart() override {
    sparks = 0;
    shownShare = -1;
    isAllAsked = false;
    SetAuto(false);
    ShowAllRisen({});
    ForgePage::OnStart();
  }
  void Register() override {
    ForgePage::Register();
    Listen<PartLevels>(player, {this, &EquipIntensifyPanel::OnLevels});
    Listen<AllPlacesRaised>({this, &EquipIntensifyPanel::OnAllUpgraded});
    Listen(GameEventTypes::RedPointRefresh, {this, &EquipIntensifyPanel::OnRedPoint});
  }

  // ---- what a place costs

  struct Step {
    Row<FormulaCfg> formula;
    int64_t cost = 0;
    float needs = 0;
  };
  static Step StepOf(const WornPiece& piece) {
    const int level = piece.Level();
    auto row = piece.Config();
    auto formula = ConfigManager::Get<FormulaCfgLoader>()->GetConfig(row->FormulaID, level);
    if (!formula) return {};
    return {formula,
        int64_t(FormulaParserManager::CalcFormula({{"Level", float(level)}}, formula->UpgradeCapitalValue)),
        Needs(*row, level)};
  }
  static float Needs(const EquipMainCfg& row, int level) {
    auto exp = ConfigManager::Get<UpgradeExpLoader>()->GetConfig(row.UpGradeExp, level);
    return exp ? FormulaParserManager::CalcFormula({{"Level", float(level)}}, exp->UpNeedExp) : 0;
  }
  static bool CanRise(const WornPiece& piece) {
    const Step step = StepOf(piece);
    return step.formula && step.cost <= CountOf(CapitalType(step.formula->UpCapitalType)) &&
        piece.Level() < piece.Config()->MaxPartValue;
  }
  // From the first place on, whatever their order in the list, as long as the money lasts; what the cheapest costs,
  // when it doesn't last at all.
  int64_t CostOfAll(int64_t purse) const {
    int64_t sum = 0, least = 0;
    for (const WornPiece& piece : PiecesInPlace())
      if (const Step step = StepOf(piece); step.formula && piece.Level() < piece.Config()->MaxPartValue) {
        least = least == 0 ? step.cost : std::min(least, step.cost);
        if (sum + step.cost <= purse) sum += step.cost;
      }
    return sum > 0 ? sum : least;
  }

  // ---- shown

  static std::vector<WornPiece> PiecesInPlace() {
    auto pieces = WornPieces("MaxPartValue");
    std::erase_if(pieces, [](const WornPiece& piece) { return piece.Config()->EquipType == "Wing"; });
    return pieces;
  }
  std::vector<WornPiece> FindPieces() const override {
    auto pieces = PiecesInPlace();
    // The order holds while the page is open: a row that is worked on doesn't move away.
    if (Pieces().empty()) std::ranges::stable_sort(pieces, {}, [](const WornPiece& piece) { return !CanRise(piece); });
    else
      std::ranges::stable_sort(pieces, {}, [this](const WornPiece& piece) {
        return std::ranges::find(Pieces(), piece.slot, &WornPiece::slot) - Pieces().begin();
      });
    return pieces;
  }
  ItemLook LookOf(const WornPiece& piece) const override {
    ItemLook look = piece.Look();
    if (piece.isBox) {
      look.star = piece.thing->Get(prop::Star);
      look.rank = piece.thing->Get(prop::Rank);
    }
    return look;
  }
  std::string NameOf(const WornPiece& piece) const override {
    const int most = piece.Config()->MaxPartValue, level = std::min(piece.Level(), most);
    const std::string name = piece.Name() + (level >= most ? "(MAX)" : "");
    return level > 0 ? Format("{0}+{1}", {name, level}) : name;
  }
  void Describe(const WornPiece& piece, WornPieceCell& cell) override {
    SetActive(cell.ui.mark, CanRise(piece));
    SetLanguageTextFormat(cell.ui.note, "PanelTextTools_95", {piece.Level()});
  }

  void ShowPiece(const WornPiece* piece) override {
    for (WidgetOf<Node> part : {WidgetOf<Node>(ui.levels), WidgetOf<Node>(ui.cost), WidgetOf<Node>(ui.automaticButton),
             WidgetOf<Node>(ui.intensifyButton)})
      SetActive(part, piece);
    SetActive(ui.max, false);
    propinfo_list.clear();
    if (piece) ShowStep(*piece);
    else {
      SetSlider(ui.slider, 0);
      SetText(ui.exp, "");
    }
    ui.propview->ResumeInPlace(int(propinfo_list.size()));
  }
  void ShowStep(const WornPiece& piece) {
    const Step step = StepOf(piece);
    if (!step.formula || step.needs <= 0) return;
    const int level = piece.Level(), most = piece.Config()->MaxPartValue;
    const bool isHighest = level >= most;
    SetActive(ui.levels, !isHighest);
    SetActive(ui.max, isHighest);
    SetActive(ui.each, !isHighest);
    SetLanguageTextFormat(ui.curLevel, "PanelTextTools_95", {level});
    if (level + 1 == most) {
      SetText(ui.nextLevel, "(MAX)");
    } else {
      SetLanguageTextFormat(ui.nextLevel, "PanelTextTools_95", {level + 1});
    }
    const float exp = PartLevels::Find(player, piece.slot)->exp;
    SetText(ui.exp, isHighest ? GetLanguageText("system_91000224") : Format("{0} / {1}", {int(exp), int(step.needs)}));
    MoveBar(isHighest ? 1 : exp / step.needs);
    const int64_t has = CountOf(CapitalType(step.formula->UpCapitalType));
    SetPhoto(ui.demandImg, GameItemUtil::GetCapitalPhoto(step.formula->UpCapitalType));
    SetText(ui.demandValue, int64_t(step.cost));
    SetText(ui.nowValue,
        Format("<color={0}>{1}</color>",
            {step.cost <= has ? "#018002FF" : "#DD0B0BFF", GameItemUtil::FormatMoneyToString(has, 1)}));
    SetPhoto(ui.allImg, GameItemUtil::GetCapitalPhoto(step.formula->UpCapitalType));
    const int64_t all = CostOfAll(has);
    SetActive(ui.cost, all > 0);
    SetText(ui.allValue, GameItemUtil::FormatMoneyToString(all, 1));
    propinfo_list = GameItemUtil::GetEquipPropAddPartList(*piece.Config(), piece.slot - 1);
  }
  void MoveBar(float share) {
    if (shownShare < 0) SetSlider(ui.slider, share);
    else if (share != shownShare || isLevelUp)
      ui.slider->node->GetOrAdd<SliderEasing>()->StartMove(shownShare, share, 0.3f);
    shownShare = share;
    isLevelUp = false;
  }
  void ShowProperty(Ref<LoopViewPoolCell> cell, int index) {
    const Prop_Info& line = propinfo_list.at(size_t(index));
    auto& its = cell.As<EquipIntensifyPropCell>()->ui;
    SetText(its.propName, line.propname + ":");
    SetText(its.prop, line.propvalue);
    SetText(its.addProp, line.partvalue);
  }

  // ---- asked

  void SetAuto(bool on) {
    isAuto = on;
    SetCaption(ui.intensifyButton, GetLanguageText(on ? "PanelTextTools_120" : "PanelTextTools_123"));
  }
  bool MayAsk() {
    const WornPiece* piece = Chosen();
    if (!piece) return false;
    if (piece->Level() >= piece->thing->GetPropInt("MaxPartValue")) {
      GameItemUtil::ShowSystemMessageByLanguage("PanelTextTools_121");
      return false;
    }
    const Step step = StepOf(*piece);
    if (!step.formula) return false;
    if (step.cost <= CountOf(CapitalType::Silver)) return true;
    if (!isAuto) {
      TipsUtil::OnlyShowTipsByID(Named::Silver);
      GameItemUtil::ShowSystemMessageByLanguage("system_91000011");
    }
    return false;
  }
  void Upgrade() { Send(RaisePlace{.place = Chosen()->slot}); }
  Routine NextStep() {
    co_await Seconds(0.4);
    if (!isAuto) co_return;
    if (MayAsk()) Upgrade();
    else SetAuto(false);
  }
  void UpgradeAll(int, Ref<Node>) {
    if (!MayAsk() || std::exchange(isAllAsked, true)) return;
    SetAuto(false);
    beforeIntensify.clear();
    for (const PartLevels& part : PartLevels::Of(player)) beforeIntensify[part.part] = part.level;
    Send(RaiseAllPlaces());
  }
  void OnChoose() override {
    constexpr int risen = 8000004;
    StopUIEffect(risen, ui.effect);
    SetAuto(false);
    sparks = 0;
    shownShare = -1;
  }

  // ---- answered

  void OnLevels(Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int row, int column,
      const Variant& before) {
    if (change != NetObjectRecordChangeTypes::SetValue || column != PartLevels::Column(&PartLevels::level)) return;
    constexpr int rises = 30000080, gains = 30000101, effect = 8000004;
    isLevelUp = PartLevels::Of(player)[row].level != before.GetInt();
    if (isLevelUp) PlayUIEffect(effect, ui.effect, SortTypeEnum::FRONT, true);
    PlayAudio(isLevelUp ? rises : gains);
    ++sparks;
    if (!isAuto) return;
    StopRoutine("next step");
    StartRoutine(NextStep(), "next step");
  }
  void OnAllUpgraded() {
    isAllAsked = false;
    totalShowTime = FrameClock::Now();
    std::vector<std::string> lines;
    for (const WornPiece& piece : WornPieces("MaxPartValue")) {
      auto known = beforeIntensify.find(piece.slot);
      if (piece.Level() > 0 && (known == beforeIntensify.end() || piece.Level() > known->second))
        lines.push_back(GameItemUtil::GetLanguageThenFormat(
            "system_91000357", {Colored(piece.Name(), piece.Color()), piece.Level()}));
    }
    ShowAllRisen(lines);
    ShowAgain();
  }
  void ShowAllRisen(const std::vector<std::string>& lines) {
    SetActive(ui.totalIntensify, !lines.empty());
    for (auto& light : {ui.effect, ui.content}) SetActive(light, lines.empty());  // they would lie over them
    sparks = 0;
    const auto texts = ShowChildren(ui.totalIntensify->node, int(lines.size()));
    for (size_t i = 0; i < texts.size() && i < lines.size(); ++i) SetText(texts[i], lines[i]);
  }
  void OnRedPoint(GameEventTypes, QuickVarList& args) {  // leads to what can be done now
    if (!IsOwnRedPoint(args) || isAuto) return;
    auto possible = std::ranges::find_if(Pieces(), CanRise);
    if (possible != Pieces().end()) Choose(size_t(possible - Pieces().begin()));
  }

  void OnUpdate() override {
    constexpr double shownFor = 3, between = 0.2;
    if (totalShowTime > 0 && FrameClock::Now() - totalShowTime >= shownFor) {
      totalShowTime = 0;
      ShowAllRisen({});
    }
    if (sparks == 0 || (m_effectTime += FrameClock::FrameTime()) < between) return;
    m_effectTime = 0;
    --sparks;
    for (auto& spark : ui.content->node->Children())
      if (!spark->IsActiveSelf()) return spark->Get<EquipIntensifyEffectCell>()->Play();
  }
};
REGISTER(EquipIntensifyPanel);
