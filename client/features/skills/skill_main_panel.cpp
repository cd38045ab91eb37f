#include "features/skills/player_styles.h"
#include "net/network_manager.h"
#include "net/things_in.h"
#include "records/skills.h"
#include "tables/skills.h"
#include "tables/style_growth.h"
#include "ui/drag/drag_and_drop.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct SkillMainPanelManifest {
  // These are templates for rows, with "skill_ico" in front of "skill_bg_ico", "name" and "output".
  WIDGET(Rect, initiative_skill, "initiative_skill");
  WIDGET(Rect, passive_skill, "passive_skill");
  WIDGET(Rect, InitiativeScrollView, "InitiativeScrollView");
  WIDGET(Rect, PassiveScrollView, "PassiveScrollView");
  WIDGET(Rect, initiativeContent, "InitiativeScrollView/Viewport/Content");
  WIDGET(Rect, passiveContent, "PassiveScrollView/Viewport/Content");
  // The skill bar: "position_1" to "position_6", each with "skill_icon" and "skill_name". "skill_bg_icon" is shown
  // while the slot is locked.
  WIDGET(Rect, initiative_parent, "initiative_parent");
  WIDGET(Rect, details, "Image");
  WIDGET(Rect, pulled);  // the picture that follows the finger
};

// The skills of the player's profession, and the skill bar. The player drags skills from the list to the bar, between
// slots, and off the bar. The server decides about the bar. Opened with 1 for active skills, or 2 for passive ones.
class SkillMainPanel : public UIBase {
  HANDLER(OnclickEvent);

  static constexpr int places = 6;
  SkillMainPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  bool isInitiativeFlag_ = true;
  std::set<int> owned_;
  std::vector<std::pair<Ref<Node>, int>> icons_;  // icons of the list, with their skills
  bool isChanged_ = false;  // the player has changed the bar; from then on the player's record counts

  void Init() override {
    ReadManifest(ui);
    for (int place = 0; place < places; ++place) {
      Ref<Node> icon = IconAt(place);
      if (!icon) continue;
      LetPull(icon)->OnEndDragHandler = {this, &SkillMainPanel::OnEndDragHandler};
      icon->GetOrAdd<Dropme>()->OnDropHandler = {this, &SkillMainPanel::OnEndDropHandler};
    }
  }
  void OnStart() override {
    if (const auto [wanted] = Given<int>(); Data().Count() == 1 && (wanted == 1 || wanted == 2))
      isInitiativeFlag_ = wanted == 1;
    owned_.clear();
    for (auto& skill : ThingsIn(isInitiativeFlag_ ? VIEW_ID_SKILL_CONTAINER : VIEW_ID_PASSIVE_CONTAINER))
      if (FindSkill(skill->ConfigID())) owned_.insert(skill->ConfigID());
    ShowSkillListInfo();
    ShowSkillBoxInfo();
  }
  void Register() override {
    Listen<SkillBar>(player_,
        {this, [this](Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int, int, const Variant& before) {
      isChanged_ = true;
      ShowSkillBoxInfo();
      if (const int moved = before.GetInt(); moved > 0) UpdateSkillPanel(moved);
    }});
  }

  Ref<Dragme> LetPull(const Ref<Node>& icon) {  // lets the player drag the icon over the whole panel
    Ref<Dragme> pull = icon->GetOrAdd<Dragme>();
    if (ui.pulled) {
      pull->m_dragedIcon = ui.pulled->node;
      pull->range = ui.pulled->node->Parent()->GetRect();
    }
    return pull;
  }

  // ---- the list of skills

  void ShowSkillListInfo() {  // learned skills come first
    std::vector<int> skills =
        ConfigManager::Get<RoleSkillUiCfgLoader>()->GetSkill(player_->Get(prop::Prof), isInitiativeFlag_ ? 1 : 2);
    std::ranges::stable_partition(skills, [this](int skill) { return owned_.contains(skill); });
    SetActive(ui.InitiativeScrollView, isInitiativeFlag_);
    SetActive(ui.PassiveScrollView, !isInitiativeFlag_);
    const Ref<Node> list = (isInitiativeFlag_ ? ui.initiativeContent : ui.passiveContent)->node;
    const Ref<Node> pattern = (isInitiativeFlag_ ? ui.initiative_skill : ui.passive_skill)->node;
    icons_.clear();
    for (auto& row : ShowCopies(list, pattern, int(skills.size()))) {
      const size_t index = icons_.size();
      row->name = Format("skill{0}", {int(index) + 1});
      ShowSkill(row, skills[index]);
    }
    if (icons_.empty() || isChanged_) return;
    UpdateSkillPanel(icons_.front().second);
    if (auto button = icons_.front().first->GetAbove<TriggerListener>()) button->DoSelect();
  }
  void ShowSkill(const Ref<Node>& row, int skill) {
    const Ref<Node> icon = icons_.emplace_back(row->Find("skill_ico"), skill).first;
    LetPull(icon)->allowDrag = isInitiativeFlag_ && owned_.contains(skill);
    SetPhoto(icon, SkillIcon(skill));
    SetGrey(icon, !owned_.contains(skill));
    SetGrey({row, "skill_bg_ico"}, !owned_.contains(skill));
    SetText({row, "name"}, SkillFactionUtil::SkillName(skill));
    SetText({row, "output"}, GetLanguageText(Format("esoterica_{0}", {skill})));
  }
  int SkillOf(const Ref<Node>& icon) const {  // 0: the icon isn't in the list
    const auto place = size_t(KeyOf(icon, "skill") - 1);
    return place < icons_.size() ? icons_[place].second : 0;
  }
  void OnclickEvent(int, Ref<Node> button) {
    if (const int skill = SkillOf(button)) UpdateSkillPanel(skill);
  }

  void UpdateSkillPanel(int skill) {
    const Ref<Node> details = ui.details->node;
    for (const char* cost : {"consume", "cd"}) SetActive({details, cost}, isInitiativeFlag_);
    auto row = FindSkill(skill);
    if (!row) return;
    SetText({details, "consume/price"}, row->ExpendMP);
    SetText({details, "cd/price"}, std::to_string(row->CoolDownTime / 1000) + " " + GetLanguageText("system_91000009"));
    SetPhoto({details, "skillGo/skill_ico"}, row->SkillIcon);
    SetText({details, "skillGo/name"}, SkillFactionUtil::SkillName(skill));
    SetText({details, "skillGo/output"}, GetLanguageText(Format("esoterica_{0}", {skill})));
    SetText({details, "result"}, SkillFactionUtil::SetDes(skill, std::max(1, PlayerStyles::Find(skill).level)));
  }

  // ---- the skill bar; each learned skill except one unlocks a slot

  int OpenPlaces() const { return std::clamp(int(owned_.size()) - 1, 0, places); }
  Ref<Node> IconAt(int place) const {
    return ui.initiative_parent->node->Find(Format("position_{0}/skill_icon", {place + 1}));
  }
  int SkillAt(int place) const { return SkillBar::At(player_, place); }
  static int PlaceOf(const Ref<Node>& icon) {  // -1: the icon isn't on the bar
    const std::string name = icon && icon->Parent() ? icon->Parent()->name : "";
    return name.starts_with("position_") ? ParseInt(std::string_view(name).substr(9)) - 1 : -1;
  }

  void ShowSkillBoxInfo() {
    SetActive(ui.initiative_parent, isInitiativeFlag_);
    for (int place = 0; isInitiativeFlag_ && place < places; ++place) {
      Ref<Node> icon = IconAt(place);
      if (!icon) continue;
      const bool isOpen = place < OpenPlaces();
      const int skill = isOpen ? SkillAt(place) : 0;
      SetActive(icon, isOpen);
      SetActive({icon->Parent(), "skill_bg_icon"}, !isOpen);
      auto row = FindSkill(skill);
      if (skill == 0 || row) {
        SetPhoto(icon, row ? row->SkillIcon : "button_221");
        SetText({icon->Parent(), "skill_name"}, row ? row->Name : "");
      }
      icon->GetOrAdd<Dragme>()->allowDrag = skill > 0;
    }
  }

  void Put(int place, int skill) { Send(PutOnSkillBar{place, skill}); }
  void OnEndDropHandler(Ref<Node> dragged, Ref<Node> under) {  // called for a drag from the list
    const int place = PlaceOf(under), skill = SkillOf(dragged);
    if (place < 0 || place >= OpenPlaces()) return;
    under->GetOrAdd<Dragme>()->allowDrag = true;
    if (owned_.contains(skill)) Put(place, skill);
  }
  void OnEndDragHandler(Ref<Node> dragged, Ref<Node> under) {  // called for a drag from the bar
    const int from = PlaceOf(dragged), to = PlaceOf(under);
    if (from < 0 || to >= OpenPlaces()) return;
    dragged->GetOrAdd<Dragme>()->allowDrag = false;  // until the server answers
    if (to >= 0) under->GetOrAdd<Dragme>()->allowDrag = true;
    const int moved = SkillAt(from), there = to < 0 ? 0 : SkillAt(to);
    if (moved < 1) return;
    if (to >= 0) Put(to, moved);
    Put(from, there);
  }
};
REGISTER(SkillMainPanel);
