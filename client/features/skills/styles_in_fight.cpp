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
  WIDGET(Rect, skillInitial);  // a part of the style's description
};

// The fighting styles that the player can change between in a fight, and a figure that performs the selected style.
class SkillWithRecruitPanel : public UIBase {
  HANDLER(SetFactionEvent);
  HANDLER(ChangeFactionEvent);
  HANDLER(OpenSkillUpgradeEvent);
  HANDLER(Icon_Click);
  HANDLER(Show_tips);
  HANDLER(Hide_tips);
  HANDLER(SetSkill);
  FIELD(Refs<SImage>, m_skillSetIcon);    // icons of the three slots, each beside its button "1" to "3"
  FIELD(Refs<Node>, m_skillSetAddIcon);   // shown while a slot is empty
  FIELD(Refs<SImage>, m_skillicon);
  FIELD(Ref<SImage>, m_norSkill);                     // the normal attack
  FIELD(Refs<Text>, m_skillLevelTra);     // the level of the normal attack, then those of the skills
  FIELD(Ref<Text>, m_weaType);
  FIELD(Ref<Text>, changeButton_text);
  FIELD(Ref<RenderRotation>, render);
  FIELD(int, PressTime, 2);                           // seconds until a pressed skill opens its tips

  static constexpr int flight = 1000;
  SkillWithRecruitPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer(), figure_;
  int pos_ = 0, style_ = 0;  // the tapped slot, from 0 on, and the style that is shown
  int current_Index_ = 0;                 // the slot of the current style
  std::pair<int, int> visible_;  // the figure's style and weapon
  int pressed_ = 0;  // the place of the skill under the player's finger; 0: none
  float timer_ = 0;  // seconds since the press

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    const auto styles = Styles();
    auto inUse = std::ranges::find(styles, player_->Get(prop::Faction));
    if (inUse != styles.end()) current_Index_ = int(inUse - styles.begin());
    ShowSlots();
    if (styles[size_t(current_Index_)] > 0) ShowSlot(current_Index_);
  }
  void Register() override {
    Listen<StylesInUse>(player_,
        NetObject::RecordCallback{
            this, [this](Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int row, int, const Variant&) {
      ShowSlots();
      if (row >= 0 && row < 3 && Styles()[size_t(row)] > 0) ShowSlot(row);
    }});
  }
  void OnClose() override {
    ClearRenderTexture();
    pressed_ = 0;
    visible_ = {};
  }

  static std::array<int, 3> Styles() {
    auto styles = PlayerStyles::InSlots();
    std::ranges::replace(styles, flight, 0);
    return styles;
  }

  void ShowSlots() {
    const auto styles = Styles();
    for (size_t slot = 0; slot < styles.size() && slot < m_skillSetIcon.size(); ++slot) {
      const Ref<SImage>& icon = m_skillSetIcon[slot];
      SetActive(icon, styles[slot] > 0);
      if (slot < m_skillSetAddIcon.size()) SetActive(m_skillSetAddIcon[slot], styles[slot] == 0);
      if (styles[slot] == 0) continue;
      icon->node->name = std::to_string(styles[slot]);
      SetPhoto(icon, SkillIcon(SkillFactionUtil::GetNormalSkillIcon(styles[slot])));
    }
  }
  void ShowSlot(int slot) {
    pos_ = slot;
    ShowStyle(Styles()[size_t(slot)]);
    const Ref<SImage>& icon = m_skillSetIcon[size_t(slot)];
    if (const WidgetOf<TriggerListener> button{icon ? icon->node->Parent() : nullptr, std::to_string(slot + 1)})
      button->DoSelect();
  }

  int SkillAt(int place) const {  // 1 is the normal attack
    return place == 1 ? SkillFactionUtil::GetNormalSkillIcon(style_) : SkillInRow(place - 2);
  }
  int SkillInRow(int index) const {
    const auto rows = ConfigManager::Get<TricksPropCfgLoader>()->GetConfig(style_);
    return rows && index >= 0 && index < int(rows->size()) ? (*rows)[size_t(index)].SkillID : 0;
  }
  void ShowStyle(int which) {
    style_ = which;
    const auto row = ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(style_);
    SetText(ui.skillNameText, GetLanguageText(Format("Skill_{0}", {style_})));
    if (row && ui.skillInitial)
      SetText(ui.skillInitial->node->Parent(), GetLanguageText(Format("Skill_description_{0}", {style_})));
    SetPhoto(m_norSkill, SkillIcon(SkillAt(1)));
    for (size_t i = 0; i < m_skillicon.size(); ++i) SetPhoto(m_skillicon[i], SkillIcon(SkillInRow(int(i))));
    for (size_t i = 0; i < m_skillLevelTra.size(); ++i)
      SetText(m_skillLevelTra[i], std::max(1, SkillPlaces::Of(player_)[int(i)].level));
    ShowFigure(row ? *row : TricksMainCfg());
    if (!row) return;
    std::string digits = row->Initial;
    std::ranges::replace_if(digits, [](char each) { return each < '0' || each > '9'; }, '0');
    if (auto power = node->GetBelow<LoopHorizontalScrollView>()) ShowInDigits(power, digits);
    SetText(m_weaType, SkillFactionUtil::StyleKind(style_));
  }

  // Shows the figure in that style. If the player has a weapon for it, the figure holds that one.
  void ShowFigure(const TricksMainCfg& row) {
    if (!render) return;
    figure_ = FigureInStyle(style_);
    NetObject::CopyProperties(*figure_, *player_);  // with all that the player wears
    figure_->Set(prop::Faction, style_);
    figure_->Set(prop::Controller, row.Controller);  // the controller for the figure's own sex is chosen later
    int weapon = player_->Get(prop::Weapon);
    for (auto& thing : ThingsIn(VIEW_ID_WEAPON_BOX))
      if (thing->Get(prop::WeaponType) == row.WeaponType) weapon = thing->ConfigID();
    figure_->Set(prop::Weapon, weapon);
    if (std::exchange(visible_, std::pair(style_, weapon)) == std::pair(style_, weapon)) return;
    ClearRenderTexture();
    render->SetRenderObject(RenderTextureManager::RenderMultiEntity(figure_, {0, -1, 4.78f}, {}, uiName, false));
  }

  void OnUpdate() override {
    int waits = -1;
    for (auto& change : VirtualManger::GetFaction())
      if (change->factionID == style_ && change->IsTimer) waits = change->timer;
    SetText(changeButton_text,
        waits < 0 ? GetLanguageText("system_92002144")
                  : GameItemUtil::GetLanguageThenFormat("system_92002143", {waits}));
    if (pressed_ && (timer_ += FrameClock::FrameTime()) > float(PressTime))
      PlayerStyles::OpenTips(style_, SkillAt(std::exchange(pressed_, 0)));
  }
  bool MayChange() const {
    return std::ranges::none_of(
        VirtualManger::GetFaction(), [&](auto& change) { return change->factionID == style_ && change->IsTimer; });
  }

  void SetFactionEvent(int, Ref<Node> place) {
    pos_ = std::clamp(KeyOf(place), 1, 3) - 1;
    if (Styles()[size_t(pos_)] == 0) ChangeFactionEvent();
    else ShowSlot(pos_);
  }
  void ChangeFactionEvent() {
    if (MayChange()) OpenPanel(ChooseFightStyle{.place = pos_});
  }
  void OpenSkillUpgradeEvent() { SkillSelectPanel::OpenAlone("SkillUpgradePanel", {style_}); }
  static int PlaceOf(Ref<Node> skill) {  // the last digit of its name, or of the nearest name above that ends in one
    while (skill && (skill->name.empty() || !std::isdigit(uint8_t(skill->name.back())))) skill = skill->Parent();
    return skill ? skill->name.back() - '0' : 0;
  }
  void Icon_Click(int, Ref<Node> skill) {
    if (render) PlaySkill(*render, SkillAt(PlaceOf(skill)));
  }
  void Show_tips(int, Ref<Node> skill) {
    pressed_ = PlaceOf(skill);
    timer_ = 0;
  }
  void Hide_tips() { pressed_ = 0; }
  void SetSkill(int, Ref<Node> button) {
    if (auto trigger = button->GetAbove<TriggerListener>()) trigger->DoSelect();
  }
};
REGISTER(SkillWithRecruitPanel);
