#include "features/runes/runes.h"
#include "net/network_manager.h"
#include "records/equipment.h"
#include "records/runes.h"
#include "tables/formula_parser.h"
#include "tables/properties.h"
#include "things/things.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/quality.h"
#include "ui/openings/runes.h"
#include "ui/pages/tab_host.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"

class RunestonesSelectPanel : public TabHost {
  TABS(TriggerListenerGroup, tabGroup);
  PAGE(rune_tab, RunestonesPanel);
  PAGE(rune_decompose_tab, RuneDecomposePanel);
  WAY_OUT(close_btn);

 public:
  RunestonesSelectPanel() { takesOneName = true; }
};
REGISTER(RunestonesSelectPanel);

// The runes in the rune box, and the next level of the selected one.
class RunestonesPanel : public UIBase {
  HANDLER(OnclickEvent);
  static constexpr int places = 8;
  Ref<Node> m_show;      // contains the slots "1" to "8"
  Ref<Node> m_detailed;  // details of the selected rune
  Ref<Node> m_without;   // replaces them if no rune is selected
  Ref<NetObject> m_curNetObject;
  Ref<Node> m_curSelectObj;
  int m_positionId = 1, m_capitalValue = 0, m_capitalType = 0, m_msBoxCap = 0;

  void Init() override {
    m_show = GetTargetNode("inlay/show");
    m_detailed = GetTargetNode("inlay/Detailed");
    m_without = GetTargetNode("inlay/without");
    FollowRedPoints(node);
  }
  void OnStart() override {
    m_msBoxCap = std::max(m_msBoxCap, OpenRunePlaces());
    for (int place = 1; place <= places; ++place) {
      SetActive({PlaceNode(place), "lock"}, place > m_msBoxCap);
      SetActive({PlaceNode(place), "hint"}, place <= m_msBoxCap);
    }
    InitEquipInfo();
    RefreshLeftPropertyInfo();
    ShowOrHideRedPoint();
    SetText({m_show, "open_prompt/text"},
        m_msBoxCap >= places ? ""
                             : GameItemUtil::GetLanguageThenFormat("RunestonesPanel_1",
                                   {GetLanguageText("FuwentaPanel_" + std::to_string(m_msBoxCap + 1))}));
  }
  void Register() override {
    if (Ref<NetView> box = NetObjectManager::GetView(VIEW_ID_STAMP_BOX))
      Listen(box, NetView::ViewCallback{this, &RunestonesPanel::OnBoxChanged});
    // The event also comes for changed levels and stats.
    Listen(VIEW_ID_STAMP_BOX, {this, &RunestonesPanel::RefreshLeftPropertyInfo});
    Listen(VIEW_ID_STAMP_BAG, {this, &RunestonesPanel::ShowOrHideRedPoint});
    Listen<RuneRaised>({this, &RunestonesPanel::RefreshLeftPropertyInfo});
    Listen(MainPlayer(), prop::MSCoin, {this, &RunestonesPanel::RefreshLeftPropertyInfo});
    Listen(GameEventTypes::RedPointRefresh, {this, &RunestonesPanel::ShowOrHideRedPoint});
  }
  void OnBoxChanged(Ref<NetView> box, NetViewChangeTypes change, int, int, Ref<NetObject> rune) {
    constexpr int isSet = 8000032;
    InitEquipInfo();
    ShowOrHideRedPoint();
    if (change != NetViewChangeTypes::Add) return;
    m_curNetObject = rune;
    PlayUIEffect(isSet, {PlaceNode(box->IndexOf(rune)), "uieffect"}, SortTypeEnum::FRONT, true);
    OnclickNode(m_positionId);
  }

  // ---- the slots

  Ref<Node> PlaceNode(int place) const { return m_show->Find(std::to_string(place)); }
  void InitEquipInfo() {
    for (int place = 1; place <= places; ++place) {
      const Ref<NetObject> rune = SetRune(place);
      SetEquipItem(place, rune);
      if (place != 1 || !rune || m_curNetObject) continue;
      m_curNetObject = rune;
      if (SetRune(m_positionId)) OnclickNode(m_positionId);
    }
  }
  void SetEquipItem(int place, const Ref<NetObject>& rune) {
    const Ref<Node> its = PlaceNode(place);
    const auto row = RuneOf(rune);
    for (const char* part : {"Light", "icon", "quality_bg", "Lv"}) SetActive({its, part}, bool(row));
    SetActive({its, "hint"}, !row && place <= m_msBoxCap);
    if (!row) return SetPhoto({its, "frame"}, "");  // the sheet's own picture
    FillSlot({its, "icon", "quality_bg/quality_bg", "frame"}, row->ID);
    SetTextForColor({its, "Lv"}, Format("Lv.{0}", {rune->Get(prop::Level)}), row->Color);
  }
  void OnclickNode(int place) {
    if (place > m_msBoxCap) return GameItemUtil::ShowSystemMessageByLanguage("system_91000010");
    m_positionId = place;
    const Ref<NetObject> rune = SetRune(place);
    if (!rune) {
      OpenPanel(ChooseRune{.place = place});
      return;
    }
    SetActive({m_curSelectObj, "select"}, false);
    m_curNetObject = rune;
    m_curSelectObj = PlaceNode(place);
    SetActive({m_curSelectObj, "select"}, true);
    RefreshLeftPropertyInfo();
  }
  void ShowOrHideRedPoint() {
    const std::vector<int> lit = GameItemUtil::GetRedPointDic(node->name);
    for (int place = 1; place <= places; ++place)
      SetActive({PlaceNode(place), "redPoint"}, std::ranges::count(lit, place) > 0);
  }

  // ---- the selected rune

  void RefreshLeftPropertyInfo() {
    const Ref<NetView> box = NetObjectManager::GetView(VIEW_ID_STAMP_BOX);
    // The rune was taken out.
    if (m_curNetObject && (!box || box->IndexOf(m_curNetObject) < 1)) m_curNetObject = nullptr;
    const auto row = RuneOf(m_curNetObject);
    SetActive(m_detailed, bool(row));
    SetActive(m_without, !row);
    if (!row) return;
    const int level = m_curNetObject->Get(prop::Level);
    const bool rises = level < row->MaxLevel;
    FillSlot({m_detailed, "prop_bg/icon", "prop_bg/Image/quality_bg"}, row->ID);
    for (int line : {0, 1})
      for (const char* part : {"prop_bg/Attribute", "updates_Attribute"})
        SetActive({m_detailed, part + std::to_string(line)}, false);
    const auto gains = AddedProperties::Of(m_curNetObject);
    if (gains.Count() == 0) return;
    SetText({m_detailed, "prop_bg/name"},
        Format("{0} Lv.{1}", {GameItemUtil::GetItemName(m_curNetObject->ConfigID()), level}));
    SetActive({m_detailed, "updates"}, rises);
    SetActive({m_detailed, "MaxText"}, !rises);
    m_capitalType = row->UpCapitalType;
    int line = 0;
    for (const AddedProperties& gain : gains)
      if (!ConfigManager::Get<SecondConvertPropCfgLoader>()->IsConvertProperty(m_curNetObject, gain.property))
        ShowGain(*row, gain, level, line++);
    InitEquipInfo();
    GameItemUtil::SetPanelAllRedPoint(Ref<Node>(node), box->IndexOf(m_curNetObject));
  }
  void ShowGain(const RuneMainCfg& row, const AddedProperties& gain, int level, int line) {
    const Ref<Node> now = m_detailed->Find(Format("prop_bg/Attribute{0}", {line})),
                    next = m_detailed->Find(Format("updates_Attribute{0}", {line}));
    if (!now) return;
    const bool isPercent = ConfigManager::Get<RolePropCfgLoader>()->GetConfig(gain.property) == 1;
    const auto text = [isPercent](float value) {
      return isPercent ? FormatNumber(value * 100, "F2") + "%" : std::to_string(int(value));
    };
    const std::string name = GetLanguageText(gain.property);
    SetActive(now, true);
    SetText(now, name);
    SetText({now, "Value"}, "+" + text(gain.value));
    if (!next) return;
    SetActive(next, level < row.MaxLevel && !gain.property.empty());
    SetText({next, "Attribute"}, name);
    SetText({next, "Value"}, "+" + text(gain.value));

    m_capitalValue = int(FormulaParserManager::CalcFormula({{"Level", float(level)}}, row.UpgradeExp));
    const int owned = GameItemUtil::GetCapitalNum(m_capitalType);
    SetTextFormat({m_detailed, "demand_Value"},
        owned < m_capitalValue ? "<color=#FF0000FF>{0}/{1}</color>" : "<color=#008000>{0}/{1}</color>",
        {owned, m_capitalValue});
    const auto formulas = ConfigManager::Get<RuneAttributeFormulaCfgLoader>()->GetConfig(row.FormulaID);
    const float more = formulas
        ? FormulaParserManager::CalcFormula({{"Level", float(level + 1)}}, formulas->UpgradeAddProp().at(size_t(line)))
        : 0;
    SetText({next, "updates_Value"}, text(gain.value + (isPercent ? more / 10000 : more)));
  }

  // ---- buttons, told apart by name

  void OnclickEvent(int, Ref<Node> button) {
    const std::string& name = button->name;
    if (const int place = KeyOf(button); place > 0) OnclickNode(place);
    else if (name == "Esc") Close();
    else if (name == "updates") {
      if (GameItemUtil::GetCapitalNum(m_capitalType) < m_capitalValue)
        return GameItemUtil::ShowSystemMessageByLanguage("capital_type_" + std::to_string(m_capitalType));
      if (m_curNetObject) Send(RaiseRune{VIEW_ID_STAMP_BOX, m_curNetObject});
    } else if (name == "replace") {
      const Ref<NetView> box = NetObjectManager::GetView(VIEW_ID_STAMP_BOX);
      if (const int place = box && m_curNetObject ? box->IndexOf(m_curNetObject) : 0; place > 0) m_positionId = place;
      OpenPanel(ChooseRune{.place = m_positionId, .rune = m_curNetObject});
    } else if (name == "Preview") OpenPanel(SeeTowerRunes{.kind = SeeTowerRunes::All});
  }
};
REGISTER(RunestonesPanel);
