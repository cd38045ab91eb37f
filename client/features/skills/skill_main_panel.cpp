#include "features/skills/player_styles.h"
#include "net/network_manager.h"
#include "net/things_in.h"
#include "records/skills.h"
#include "tables/skills.h"
#include "tables/style_growth.h"
#include "ui/drag/drag_and_drop.h"
#include "ui/lists/chosen_rows.h"
#include "ui/panel.h"

struct SkillListCellManifest {
  WIDGET(Rect, skill_ico);  // its icon, which can be pulled to the bar
  WIDGET(Text, name);
  WIDGET(Text, output);
};
class SkillListCell : public CellOf<SkillListCellManifest> {};
REGISTER(SkillListCell);

struct SkillMainPanelManifest {
  WIDGET(LoopVerticalScrollView, list, SkillListCell);
  WIDGET(Rect, initiative_parent);  // the bar: "position_1" to "position_6", each with "skill_icon" and "skill_name"
  WIDGET(Rect, costs);              // of an active skill
  WIDGET(Text, consume);
  WIDGET(Text, cd);
  WIDGET(SImage, skill_ico);
  WIDGET(Text, skillName);
  WIDGET(Text, output);
  WIDGET(Text, result);
  WIDGET(Rect, pulled);  // what follows the finger
};

// The skills of the player's profession, and his bar: skills are pulled from the list to a place of it, from place to
// place, and off it again. The server says what stands there. Opened with 1 for active skills, 2 for passive ones.
class SkillMainPanel : public UIBase {
  HANDLER(OnclickEvent);

  static constexpr int places = 6;
  SkillMainPanelManifest ui;
  Ref<NetObject> player = MainPlayer();
  int kind = 1;
  ChosenRows<int> skills;  // owned ones first
  std::set<int> owned;
  bool isChanged = false;  // the bar, once: what is read stays from then on

  bool IsActiveKind() const { return kind == 1; }

  void Init() override {
    ReadManifest(ui);
    skills.Use(ui.list, {this, &SkillMainPanel::ShowSkill});
    for (int place = 0; place < places; ++place) {
      Ref<Node> icon = IconAt(place);
      if (!icon) continue;
      LetPull(icon)->OnEndDragHandler = {this, &SkillMainPanel::OnEndDragHandler};
      icon->GetOrAdd<Dropme>()->OnDropHandler = {this, &SkillMainPanel::OnEndDropHandler};
    }
  }
  void OnStart() override {
    if (const auto [wanted] = Given<int>(); Data().Count() == 1 && (wanted == 1 || wanted == 2)) kind = wanted;
    owned.clear();
    for (auto& skill : ThingsIn(IsActiveKind() ? VIEW_ID_SKILL_CONTAINER : VIEW_ID_PASSIVE_CONTAINER))
      owned.insert(skill->ConfigID());
    std::vector<int> all = ConfigManager::Get<RoleSkillUiCfgLoader>()->GetSkill(player->Get(prop::Prof), kind);
    std::ranges::stable_partition(all, [&](int skill) { return owned.contains(skill); });
    skills.Open(all);
    if (!all.empty() && !isChanged) UpdateSkillPanel(all.front());
    ShowSkillBoxInfo();
  }
  void Register() override {
    Listen<SkillBar>(player,
        {this, [this](Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int, int, const Variant& before) {
      isChanged = true;
      ShowSkillBoxInfo();
      if (const int moved = before.GetInt(); moved > 0) UpdateSkillPanel(moved);
    }});
  }

  Ref<Dragme> LetPull(const Ref<Node>& icon) {  // over the whole panel
    Ref<Dragme> pull = icon->GetOrAdd<Dragme>();
    if (ui.pulled) {
      pull->m_dragedIcon = ui.pulled->node;
      pull->range = ui.pulled->node->Parent()->GetRect();
    }
    return pull;
  }

  // ---- the list

  void ShowSkill(Ref<LoopViewPoolCell> cell, const int& skill) {
    auto& its = cell.As<SkillListCell>()->ui;
    cell->node->name = std::to_string(skill);
    LetPull(its.skill_ico->node)->allowDrag = IsActiveKind() && owned.contains(skill);
    SetPhoto(Ref<Node>(its.skill_ico->node), SkillIcon(skill));
    SetGrey(its.skill_ico, !owned.contains(skill));
    SetText(its.name, SkillFactionUtil::SkillName(skill));
    SetText(its.output, GetLanguageText(Format("esoterica_{0}", {skill})));
  }
  void OnclickEvent(int, Ref<Node> cell) {
    skills.Choose(cell);
    if (const int* skill = skills.At(cell)) UpdateSkillPanel(*skill);
  }

  void UpdateSkillPanel(int skill) {
    SetActive(ui.costs, IsActiveKind());
    auto row = FindSkill(skill);
    if (!row) return;
    SetText(ui.consume, row->ExpendMP);
    SetText(ui.cd, std::to_string(row->CoolDownTime / 1000) + " " + GetLanguageText("system_91000009"));
    SetPhoto(ui.skill_ico, row->SkillIcon);
    SetText(ui.skillName, SkillFactionUtil::SkillName(skill));
    SetText(ui.output, GetLanguageText(Format("esoterica_{0}", {skill})));
    SetText(ui.result, SkillFactionUtil::SetDes(skill, std::max(1, PlayerStyles::Find(skill).level)));
  }

  // ---- the bar: every owned skill but one opens a place

  int OpenPlaces() const { return std::clamp(int(owned.size()) - 1, 0, places); }
  Ref<Node> IconAt(int place) const {
    return ui.initiative_parent ? ui.initiative_parent->node->Find(Format("position_{0}/skill_icon", {place + 1}))
                                : nullptr;
  }
  int SkillAt(int place) const { return SkillBar::At(player, place); }
  static int PlaceOf(const Ref<Node>& icon) {  // -1: it is none of the bar
    const std::string name = icon && icon->Parent() ? icon->Parent()->name : "";
    return name.starts_with("position_") ? ParseInt(std::string_view(name).substr(9)) - 1 : -1;
  }

  void ShowSkillBoxInfo() {
    SetActive(ui.initiative_parent, IsActiveKind());
    for (int place = 0; IsActiveKind() && place < places; ++place) {
      Ref<Node> icon = IconAt(place);
      if (!icon) continue;
      const bool isOpen = place < OpenPlaces();
      const int skill = isOpen ? SkillAt(place) : 0;
      SetActive(icon, isOpen);
      SetActive({icon->Parent(), "closed"}, !isOpen);
      auto row = FindSkill(skill);
      if (skill == 0 || row) {
        SetPhoto(icon, row ? row->SkillIcon : "button_221");
        SetText({icon->Parent(), "skill_name"}, row ? row->Name : "");
      }
      icon->GetOrAdd<Dragme>()->allowDrag = skill > 0;
    }
  }

  void Put(int place, int skill) { Send(PutOnSkillBar{place, skill}); }
  void OnEndDropHandler(Ref<Node> dragged, Ref<Node> under) {  // from the list
    const int place = PlaceOf(under);
    const int* skill = skills.At(dragged);
    if (skill && place >= 0 && place < OpenPlaces() && owned.contains(*skill)) Put(place, *skill);
  }
  void OnEndDragHandler(Ref<Node> dragged, Ref<Node> under) {  // from a place of the bar
    const int from = PlaceOf(dragged), to = PlaceOf(under);
    if (from < 0 || to >= OpenPlaces()) return;
    dragged->GetOrAdd<Dragme>()->allowDrag = false;  // until the server has answered
    if (to >= 0) under->GetOrAdd<Dragme>()->allowDrag = true;
    const int moved = SkillAt(from), there = to < 0 ? 0 : SkillAt(to);
    if (moved < 1) return;
    if (to >= 0) Put(to, moved);
    Put(from, there);
  }
};
REGISTER(SkillMainPanel);
