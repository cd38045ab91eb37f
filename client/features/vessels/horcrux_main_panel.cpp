#include "features/vessels/vessels.h"
#include "net/network_manager.h"
#include "records/vessels.h"
#include "tables/roles.h"
#include "ui/items/consume_helper.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/openings/vessels.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

struct HorcruxCellManifest {
  WIDGET(Text, group);    // of a class
  WIDGET(Rect, open);
  WIDGET(Rect, closed);
  WIDGET(Text, vessel);   // of a vessel in it
  WIDGET(Text, note);
  WIDGET(Rect, chosen);
};
class HorcruxCell : public CellOf<HorcruxCellManifest> {};
REGISTER(HorcruxCell);

struct HorcruxMainPanelManifest {
  WIDGET(LoopVerticalScrollView, m_typeContent, HorcruxCell);
  WIDGET(Text, m_nameText);
  WIDGET(SImage, m_renderRotation);   // its picture
  WIDGET(Rect, m_base_prop);
  WIDGET(Rect, m_enchantment_prop);
  WIDGET(Rect, m_buttons);            // for one that is awake
  WIDGET(TriggerListener, m_button_resolve);
  WIDGET(TriggerListener, m_button_enchantment);
  WIDGET(TriggerListener, m_button_intensify);
  WIDGET(Rect, m_asleep);             // and for others
  WIDGET(Text, m_level_active);       // what has to come before
  WIDGET(Rect, m_item_active);        // or the gift that wakes it
  WIDGET(TriggerListener, m_button_active);
};

// All vessels of souls by their classes, and the chosen one: what it gives and what is written into it, or what wakes
// it.
class HorcruxMainPanel : public UIBase {
  HANDLER(Choose);
  HorcruxMainPanelManifest ui;
  int selectLargeClass = 1, selectSmallClass = 1;
  bool isOpen = true;                 // the chosen class shows its vessels
  struct Line {
    int large = 0, vessel = 0;
  };
  std::vector<Line> lines;
  std::set<int> awake;

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    ui.m_typeContent->SetHandler({this, &HorcruxMainPanel::ShowLine});
    SetBtnClick(ui.m_button_active, {this, [this](int, Ref<Node>) { Send(WakeVessel{selectSmallClass}); }});
    SetBtnClick(ui.m_button_resolve, {this, [](int, Ref<Node>) { OpenPanel("HorcruxResolvePanel"); }});
    SetBtnClick(ui.m_button_enchantment,
        {this, [this](int, Ref<Node>) { OpenPanel(WriteOnChosenVessel{.vessel = selectSmallClass}); }});
    SetBtnClick(ui.m_button_intensify,
        {this, [this](int, Ref<Node>) { OpenPanel(RaiseChosenVessel{.vessel = selectSmallClass}); }});
  }
  void OnStart() override {
    awake = Awake();
    isOpen = true;
    ShowList();
    ShowVessel();
  }
  void Register() override {
    Listen<Vessels>(MainPlayer(), {this, &HorcruxMainPanel::OnChanged});
    Listen(GameEventTypes::RedPointRefresh, {this, [this] { ui.m_typeContent->Refresh(); }});
  }
  static std::set<int> Awake() {
    std::set<int> awake;
    for (const Vessels& own : Vessels::Of(MainPlayer()))
      if (own.level > 0) awake.insert(own.horcrux);
    return awake;
  }
  void OnChanged() {  // one that has just woken is shown
    const std::set<int> before = std::exchange(awake, Awake());
    for (int vessel : awake)
      if (!before.contains(vessel)) Select(vessel);
    ShowList();
    ShowVessel();
  }
  void Select(int vessel) {
    const Vessel chosen(vessel);
    if (chosen.row) {
      selectSmallClass = vessel;
      selectLargeClass = chosen.row->Type;
      isOpen = true;
    }
  }

  void ShowList() {
    auto table = ConfigManager::Get<HorcruxCfgLoader>();
    lines.clear();
    for (int large : table->GetLargeClassList()) {
      lines.push_back({large, 0});
      if (isOpen && large == selectLargeClass)
        for (int vessel : table->GetSmallClassList(large)) lines.push_back({large, vessel});
    }
    ui.m_typeContent->ResumeInPlace(int(lines.size()));
  }
  void ShowLine(Ref<LoopViewPoolCell> cell, int index) {
    const Line& line = lines[size_t(index)];
    auto& its = cell.As<HorcruxCell>()->ui;
    const bool isGroup = line.vessel == 0, isOpened = isOpen && line.large == selectLargeClass;
    SetText(its.group, isGroup ? GetLanguageText("HorcruxLargeClass_" + std::to_string(line.large)) : "");
    SetActive(its.open, isGroup && isOpened);
    SetActive(its.closed, isGroup && !isOpened);
    SetActive(its.chosen, line.vessel == selectSmallClass);
    SetText(its.vessel, "");
    SetText(its.note, "");
    if (isGroup) return ShowRedPoint(cell, ConfigManager::Get<HorcruxCfgLoader>()->GetSmallClassList(line.large));
    const Vessel vessel(line.vessel);
    ShowRedPoint(cell, line.vessel);
    SetText(its.vessel, GetLanguageText(vessel.row->Name));
    SetText(its.note,
        vessel.IsAwake() ? GetLanguageText("ui_text_points") + std::to_string(vessel.Power())
                         : GetLanguageText(NoteOf(HorcruxUnlock(*vessel.row))));
  }
  static const char* NoteOf(const HorcruxUnlock& unlock) {
    const bool isGift = unlock.kind == HorcruxUnlock::Gift;
    const int64_t has = isGift ? CountOf(unlock.what) : Vessel(unlock.what).own.level;
    return has >= unlock.count ? "vessel_may_wake" : isGift ? "text_horcrux_ItemActive" : "text_horcrux_LevelActive";
  }
  void Choose(int, Ref<Node> cell) {
    const int index = ui.m_typeContent->GetIndex(cell);
    if (index < 0) return;
    const Line line = lines[size_t(index)];
    if (line.vessel) {
      if (line.vessel == selectSmallClass) return;
      selectSmallClass = line.vessel;
    } else {
      isOpen = line.large != selectLargeClass || !isOpen;
      selectLargeClass = line.large;
      const auto vessels = ConfigManager::Get<HorcruxCfgLoader>()->GetSmallClassList(line.large);
      if (!vessels.empty()) selectSmallClass = vessels.front();
    }
    ShowList();
    ShowVessel();
  }

  void ShowVessel() {
    const Vessel vessel(selectSmallClass);
    auto levels = vessel.Levels();
    if (!levels) return;
    const bool isAwake = vessel.IsAwake();
    SetTextFormat(ui.m_nameText, "{0} Lv.{1}", {GetLanguageText(vessel.row->Name), vessel.own.level});
    SetPhoto(ui.m_renderRotation, isAwake ? vessel.row->Model : vessel.row->LockPicture);
    const auto gains = levels->At(std::max(1, vessel.own.level));
    const auto rows = ShowChildren(ui.m_base_prop->node, int(gains.size()));
    for (size_t i = 0; i < rows.size(); ++i) {
      SetText({rows[i], "name"}, GameItemUtil::GetPropName(gains[i].propName));
      SetText({rows[i], "num"}, "+" + GameItemUtil::GetPropValueContent(gains[i].propName, int(gains[i].propValue), 1));
      SetGrey({rows[i], "num"}, !isAwake);
    }
    ShowWriting(ui.m_enchantment_prop->node, vessel);
    SetActive(ui.m_buttons, isAwake);
    SetActive(ui.m_asleep, !isAwake);
    if (!isAwake) ShowUnlock(*vessel.row);
  }
  void ShowUnlock(const HorcruxCfg& vessel) {
    const HorcruxUnlock unlock(vessel);
    const bool isGift = unlock.kind == HorcruxUnlock::Gift;
    const Vessel other(isGift ? 0 : unlock.what);
    const std::string before = other.row
        ? GameItemUtil::GetLanguageThenFormat("text_horcrux_unlock_1", {GetLanguageText(other.row->Name), unlock.count})
        : "";
    SetText(ui.m_level_active, before);
    SetActive(ui.m_item_active, isGift);
    const Things gift = isGift ? Things{{unlock.what, unlock.count}} : Things();
    ShowCost(ui.m_item_active, gift);
    SetGrey(ui.m_button_active, isGift ? !ConsumeHelper::Has(gift) : other.own.level < unlock.count);
  }
};
REGISTER(HorcruxMainPanel);
