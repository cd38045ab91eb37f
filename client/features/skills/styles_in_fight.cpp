#include "entity/performances/virtual_manger.h"
#include "features/skills/player_styles.h"
#include "features/skills/skill_select_panel.h"
#include "figures/render_rotation.h"
#include "figures/render_texture_manager.h"
#include "figures/style_pose.h"
#include "hud/role/power_digits.h"
#include "net/things_in.h"
#include "records/skills.h"
#include "tables/skills.h"
#include "ui/motion/digit_view.h"
#include "ui/openings/skills.h"
#include "ui/panel.h"

struct SkillWithRecruitPanelManifest {
  WIDGET(Text, skillNameText);
  WIDGET(Text, description);
  WIDGET(LoopHorizontalScrollView, skillInitial, CityPanelFightPowerCell);  // the style's power
  WIDGET(Text, m_weaType);
  WIDGET(Text, changeButton_text);
  WIDGET(RenderRotation, render);
  WIDGET(Rect, slots);   // "1" to "3": each with "icon", "add" and "chosen"
  WIDGET(Rect, skills);  // "1" is the normal attack, "2" to "5" the others: each with "icon" and "level"
};

// The styles that the player changes between while he fights, and a figure that shows what the chosen one can do.
class SkillWithRecruitPanel : public UIBase {
  HANDLER(SetFactionEvent);
  HANDLER(ChangeFactionEvent);
  HANDLER(OpenSkillUpgradeEvent);
  HANDLER(Icon_Click);
  HANDLER(Show_tips);
  HANDLER(Hide_tips);

  static constexpr int flight = 1000;
  SkillWithRecruitPanelManifest ui;
  Ref<NetObject> player = MainPlayer(), figure;
  int m_pos = 0, chosen = 0, style = 0;  // the tapped place, from 0 on; that of the shown style, and the style
  int current_Index = 0;                 // the place of the one that he fights in
  std::pair<int, int> shown;  // the figure's style and weapon
  Ref<Node> pressed;
  float timer = 0;  // seconds that it is pressed

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    const auto styles = Styles();
    auto inUse = std::ranges::find(styles, player->Get(prop::Faction));
    if (inUse != styles.end()) current_Index = int(inUse - styles.begin());
    ShowSlots();
    if (styles[size_t(current_Index)] > 0) ShowSlot(current_Index);
  }
  void Register() override {
    Listen<StylesInUse>(player,
        NetObject::RecordCallback{
            this, [this](Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int row, int, const Variant&) {
      ShowSlots();
      if (row >= 0 && row < 3 && Styles()[size_t(row)] > 0) ShowSlot(row);
    }});
  }
  void OnClose() override {
    ClearRenderTexture();
    pressed = nullptr;
    shown = {};
  }

  static std::array<int, 3> Styles() {
    auto styles = PlayerStyles::InSlots();
    std::ranges::replace(styles, flight, 0);
    return styles;
  }

  void ShowSlots() {
    const auto styles = Styles();
    for (int slot = 0; ui.slots && slot < int(styles.size()); ++slot) {
      Ref<Node> place = ui.slots->node->FindChild(std::to_string(slot + 1));
      const int there = styles[size_t(slot)];
      SetActive({place, "add"}, there == 0);
      SetActive({place, "icon"}, there > 0);
      SetActive({place, "chosen"}, slot == chosen);
      if (there > 0) SetPhoto({place, "icon"}, SkillIcon(SkillFactionUtil::GetNormalSkillIcon(there)));
    }
  }
  void ShowSlot(int slot) {
    m_pos = chosen = slot;
    ShowSlots();
    ShowStyle(Styles()[size_t(slot)]);
  }

  int SkillAt(int place) const {  // 1 is the normal attack
    return place == 1 ? SkillFactionUtil::GetNormalSkillIcon(style) : SkillInRow(place - 2);
  }
  int SkillInRow(int index) const {
    const auto rows = ConfigManager::Get<TricksPropCfgLoader>()->GetConfig(style);
    return rows && index < int(rows->size()) ? (*rows)[size_t(index)].SkillID : 0;
  }
  void ShowStyle(int which) {
    style = which;
    const auto row = ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(style);
    SetText(ui.skillNameText, GetLanguageText(Format("Skill_{0}", {style})));
    if (row) SetText(ui.description, GetLanguageText(Format("Skill_description_{0}", {style})));
    for (int place = 1; ui.skills && place <= 5; ++place) {
      Ref<Node> button = ui.skills->node->FindChild(std::to_string(place));
      const int level = std::max(1, SkillPlaces::Of(player)[place - 1].level);
      SetPhoto({button, "icon"}, SkillIcon(SkillAt(place)));
      SetText({button, "level"}, level);
    }
    ShowFigure(row ? *row : TricksMainCfg());
    if (!row) return;
    std::string digits = row->Initial;
    std::ranges::replace_if(digits, [](char each) { return each < '0' || each > '9'; }, '0');
    ShowInDigits(ui.skillInitial, digits);
    SetText(ui.m_weaType, SkillFactionUtil::StyleKind(style));
  }

  // In the style, with the player's own weapon for it when he has one.
  void ShowFigure(const TricksMainCfg& row) {
    if (!ui.render) return;
    figure = FigureInStyle(style);
    NetObject::CopyProperties(*figure, *player);  // with all that he wears
    figure->Set(prop::Faction, style);
    figure->Set(prop::Controller, row.Controller);  // figures take the one of their own sex
    int weapon = player->Get(prop::Weapon);
    for (auto& thing : ThingsIn(VIEW_ID_WEAPON_BOX))
      if (thing->Get(prop::WeaponType) == row.WeaponType) weapon = thing->ConfigID();
    figure->Set(prop::Weapon, weapon);
    if (std::exchange(shown, std::pair(style, weapon)) == std::pair(style, weapon)) return;
    ClearRenderTexture();
    ui.render->SetRenderObject(RenderTextureManager::RenderMultiEntity(figure, {0, -1, 4.78f}, {}, uiName, false));
  }

  void OnUpdate() override {
    int waits = -1;
    for (auto& change : VirtualManger::GetFaction())
      if (change->factionID == style && change->IsTimer) waits = change->timer;
    SetText(ui.changeButton_text,
        waits < 0 ? GetLanguageText("system_92002144")
                  : GameItemUtil::GetLanguageThenFormat("system_92002143", {waits}));
    constexpr float longEnough = 2;
    if (pressed && (timer += FrameClock::FrameTime()) > longEnough)
      PlayerStyles::OpenTips(style, SkillAt(KeyOf(std::exchange(pressed, nullptr))));
  }
  bool MayChange() const {
    return std::ranges::none_of(
        VirtualManger::GetFaction(), [&](auto& change) { return change->factionID == style && change->IsTimer; });
  }

  void SetFactionEvent(int, Ref<Node> place) {
    m_pos = std::clamp(KeyOf(place), 1, 3) - 1;
    if (Styles()[size_t(m_pos)] == 0) ChangeFactionEvent(0, place);
    else ShowSlot(m_pos);
  }
  void ChangeFactionEvent(int, Ref<Node>) {
    if (MayChange()) OpenPanel(ChooseFightStyle{.place = m_pos});
  }
  void OpenSkillUpgradeEvent(int, Ref<Node>) { SkillSelectPanel::OpenAlone("SkillUpgradePanel", {style}); }
  void Icon_Click(int, Ref<Node> skill) {
    if (ui.render) PlaySkill(*ui.render, SkillAt(KeyOf(skill)));
  }
  void Show_tips(int, Ref<Node> skill) {
    pressed = skill;
    timer = 0;
  }
  void Hide_tips(int, Ref<Node>) { pressed = nullptr; }
};
REGISTER(SkillWithRecruitPanel);
