/*
 * Shows a scrolling list of passives and the details of the selected one. Sorted() merges three
 * sources into the list, and methods_ keeps the selection, with OnItemShow to fill a cell and
 * ShowHeart to fill the details. The buttons for use change nothing on the screen themselves: they
 * send a request, and the listeners from Register redraw once the player's records or number of
 * places change. Each redraw reads the state afresh from player_.
 */
#include "features/skills/player_styles.h"
#include "net/network_manager.h"
#include "properties/role.h"
#include "records/skills.h"
#include "tables/heart_methods.h"
#include "tables/skills.h"
#include "tables/transfers.h"
#include "ui/effects/ui_effect.h"
#include "things/things.h"
#include "ui/lists/chosen_rows.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/motion/simple_tween.h"
#include "ui/panel.h"

struct CittaCellManifest {
  WIDGET(SImage, m_ranking_1);  // its icon
  WIDGET(Text, m_name_text);
  WIDGET(Rect, m_reward);       // shown if it is locked
  WIDGET(Rect, m_ranking_2);    // shown if it is in use
  WIDGET(Rect, m_ranking_3);    // shown if the player can use it
};
class CittaCell : public CellOf<CittaCellManifest> {};
REGISTER(CittaCell);

struct CittaPanelManifest {
  WIDGET(LoopVerticalScrollView, middleSkill, CittaCell);
  WIDGET(TriggerListenerGroup, group);  // the group of its cells
  WIDGET(Text, cur);
  WIDGET(Text, max);
  WIDGET(TriggerListener, wear);
  WIDGET(TriggerListener, unWear);
  WIDGET(Rect, eft_tra);
  WIDGET(Rect, efc1);
  WIDGET(Rect, efc2);
  WIDGET(Text, CittaName);
  WIDGET(Text, CittaState);
  WIDGET(Text, CittaLabel);  // the names of those styles
  WIDGET(Text, CittaEffect);
};

// Passives: bonuses for players who know several fighting styles. Only some can be in use at the same time.
class CittaPanel : public UIBase {
  FIELD(Ref<SImage>, m_factionIcon);
  FIELD(Ref<Node>, m_factionNoEquip);  // shown if the player has it, but doesn't use it
  // These five have an entry for each fighting style that the method needs.
  FIELD(Refs<SImage>, m_skillIcon);  // its node has an "effect" beside it
  FIELD(Refs<Node>, m_skillName);
  FIELD(Refs<Node>, m_skillHave);
  FIELD(Refs<Node>, m_skillBg);
  FIELD(Refs<Node>, m_skillUse);  // shown if the player lacks the style
  FIELD(bool, isAction);          // lasting: settings of an animation that isn't used
  FIELD(float, time, 0.5f);
  HANDLER(ShowFactionEvent);
  HANDLER(Icon_Click);
  HANDLER(EquipFactionEvent);
  HANDLER(UnEquipFactionEvent);
  HANDLER(SetAllHeartUnEquip);
  HANDLER(AddHeart);

  static constexpr int lit = 8000094, known = 8000092, used = 8000093, member = 8000091;  // IDs of effects
  CittaPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  ChosenRows<int> methods_;  // those in use come first, then the player's others; the selected one is shown

  void Init() override {
    ReadManifest(ui);
    methods_.Use(ui.middleSkill, {this, &CittaPanel::OnItemShow}, {this, &CittaPanel::ShowHeart});
  }
  void OnStart() override { methods_.Open(Sorted()); }
  void Register() override {
    Listen<KnownHeartMethods>(player_, {this, &CittaPanel::ShowAll});
    Listen<HeartMethodsInUse>(player_, {this, &CittaPanel::ShowAll});
    Listen(player_, prop::FactionCombinationNum, {this, &CittaPanel::ShowAll});
  }
  void ShowAll() { methods_.Show(Sorted()); }

  // Copies the method IDs out of one kind of record, HeartMethodsInUse or KnownHeartMethods, so
  // that callers can loop over a list of their own.
  template <class Record>
  std::vector<int> In() const {
    std::vector<int> found;
    for (const Record& row : Record::Of(player_)) found.push_back(row.method);
    return found;
  }
  // Takes the lists in this order and skips a method that is already there, so that it keeps its
  // earliest place. With 7 in use, 3 and 7 known, and 1, 3 and 7 in the table, the result is 7, 3,
  // 1.
  std::vector<int> Sorted() const {
    std::vector<int> sorted;
    for (const auto& list :
        {In<HeartMethodsInUse>(), In<KnownHeartMethods>(), ConfigManager::Get<HeartMethodCfgLoader>()->GetHeartList()})
      for (int method : list)
        if (std::ranges::find(sorted, method) == sorted.end()) sorted.push_back(method);
    return sorted;
  }
  bool IsKnown(int method) const { return KnownHeartMethods::Has(player_, method); }
  bool IsInUse(int method) const { return HeartMethodsInUse::Has(player_, method); }
  int CountInUse() const { return HeartMethodsInUse::Of(player_).Count(); }
  int Places() const { return player_->Get(prop::FactionCombinationNum); }

  void OnItemShow(Ref<LoopViewPoolCell> cell, const int& method) {
    const bool owned = IsKnown(method), inUse = IsInUse(method);
    auto& its = cell.As<CittaCell>()->ui;
    cell->node->name = std::to_string(method);
    if (auto button = cell->node->GetBelow<TriggerListener>()) {
      button->istoggle = true;
      button->triggerListenerGroup = ui.group;
      // Cells are pooled, so this one may still carry the selection of the method that it showed
      // before. The button is touched only if its state differs from the wanted one.
      if (const bool isChosen = methods_.IsChosen(method); button->Selected() != isChosen)
        isChosen ? button->DoSelect() : button->DoDeselect();
    }
    SetPhoto(its.m_ranking_1, SkillIcon(method));
    SetGrey(its.m_ranking_1, !owned);
    SetText(its.m_name_text, SkillFactionUtil::SkillName(method));
    SetActive(its.m_reward, !owned);
    SetActive(its.m_ranking_2, inUse);
    // With 2 of 3 places taken, an owned method that isn't in use gets this mark; with 3 of 3 it
    // doesn't.
    SetActive(its.m_ranking_3, owned && !inUse && CountInUse() != Places());
  }

  // 0 if nothing is selected.
  int Chosen() const { return methods_.Chosen() ? *methods_.Chosen() : 0; }
  void ShowHeart() {
    const int curIndex = Chosen();
    SetText(ui.cur, CountInUse());
    SetText(ui.max, Places());
    const bool owned = IsKnown(curIndex), inUse = IsInUse(curIndex);
    ui.wear->disabled = inUse;
    ui.unWear->disabled = !inUse;
    SetPhoto(m_factionIcon, owned || inUse ? SkillIcon(curIndex) : "citta_image_tj");
    SetActive(m_factionNoEquip, owned && !inUse);
    const Ref<SimpleTween> pulse = m_factionIcon->node->Get<SimpleTween>();
    if (!owned && !inUse) SetSimpleTweenStop(pulse);
    else if (pulse) pulse->Play();
    // The first two effects mark a method that the player has, the third one that is in use. Each
    // call also stops its effect if the condition fails, or the effect of the method selected
    // before would stay.
    Play(owned || inUse, lit, ui.eft_tra);
    Play(owned || inUse, known, ui.efc1);
    Play(inUse, used, ui.efc2);
    SetText(ui.CittaName, SkillFactionUtil::SkillName(curIndex));
    SetText(ui.CittaState, GetLanguageText(owned ? "PetMainPanel_text_2" : "PetMainPanel_text_1"));
    SetText(ui.CittaEffect, GetLanguageText(Format("skill_description_{0}", {curIndex})));
    SetText(ui.CittaLabel, GetCittaInfo(curIndex));
    ShowMembers(curIndex);
  }
  static void Play(bool on, int effect, WidgetOf<Node> place) {
    if (on) PlayUIEffect(effect, place, SortTypeEnum::FRONT, true);
    else StopUIEffect(effect, place);
  }
  // Lists the names of the method's styles, one per line, with those that the player has in green.
  // IDs below 1 mark empty entries and are skipped, as are styles without a row in their table. A
  // method without a row gives an empty text.
  std::string GetCittaInfo(int method) const {
    std::string lines;
    const auto row = ConfigManager::Get<HeartMethodCfgLoader>()->GetConfig(method);
    for (int style : row ? row->TrickList : std::vector<int>()) {
      if (style < 1 || !ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(style)) continue;
      const std::string name = GetLanguageText(ConfigManager::Get<TricksMainCfgLoader>()->GetLanguage(style));
      lines += (lines.empty() ? "" : "\n") +
          (PlayerStyles::Has(style) ? Format("<color=#00980BFF>{0}</color>", {name}) : name);
    }
    return lines;
  }
  void ShowMembers(int method) {
    const auto row = ConfigManager::Get<HeartMethodCfgLoader>()->GetConfig(method);
    // The loop ends at the shorter of TrickList and m_skillUse, so the other four lists need at
    // least as many entries as m_skillUse.
    for (size_t i = 0; row && i < row->TrickList.size() && i < m_skillUse.size(); ++i) {
      const int style = row->TrickList[i];
      // An entry is empty, known or lacking. An empty one hides its name, its background and both
      // marks, and gets a fixed picture instead of a skill's icon.
      const bool isEmpty = style < 1, has = !isEmpty && PlayerStyles::Has(style);
      SetActive(m_skillHave[i], has);
      SetActive(m_skillUse[i], !isEmpty && !has);
      SetActive(m_skillBg[i], !isEmpty);
      SetActive(m_skillName[i], !isEmpty);
      SetPhoto(m_skillIcon[i], isEmpty ? "20221006" : SkillIcon(SkillFactionUtil::GetNormalSkillIcon(style)));
      Play(has, member, {m_skillIcon[i]->node->Parent(), "effect"});
      if (!isEmpty)
        SetText(m_skillName[i], GetLanguageText(ConfigManager::Get<TricksMainCfgLoader>()->GetLanguage(style)));
    }
  }

  void ShowFactionEvent(int, Ref<Node> cell) { methods_.Choose(cell); }
  void Icon_Click(int, Ref<Node> icon) {
    if (const int* method = methods_.At(icon)) PlayerStyles::OpenHeartTips(*method, IsKnown(*method));
  }
  static void Use(int method, bool on) { Send(UseHeartMethod{on, method}); }
  void EquipFactionEvent() { Use(Chosen(), true); }
  void UnEquipFactionEvent() { Use(Chosen(), false); }
  // Sends one request for each method in use. The IDs are copied first, so the loop doesn't depend
  // on the records while it sends.
  void SetAllHeartUnEquip() {
    for (int method : In<HeartMethodsInUse>()) Use(method, false);
  }

  void AddHeart() {
    // The price row is keyed by the current number of places: a player with 3 places is asked for
    // the item of row 3.
    auto price = ConfigManager::Get<HeartUpCfgLoader>()->GetConfig(Places());
    if (!price) return;  // the player has all slots
    const int item = price->ItemID;
    GameItemUtil::CommonMessage({this,
                                    [item] {
      // Counted inside the callback, not before the question is put, so that the player's answer
      // is judged by what is there at that moment.
      if (GameItemUtil::GetItemAmountByConfigID(item) < 1) GameItemUtil::ShowSystemMessageByLanguage("heart_up_02");
      else Send(UseMoreHeartMethods());
    }},
        GameItemUtil::GetLanguageThenFormat("heart_up_01", {GameItemUtil::GetItemName(item)}));
  }
};
REGISTER(CittaPanel);
