#include "core/config/system_cfg.h"
#include "features/skills/skill_cell.h"
#include "features/skills/talent_point_cell.h"
#include "net/network_manager.h"
#include "properties/role.h"
#include "records/skills.h"
#include "tables/shops.h"
#include "ui/items/consume_helper.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

struct FactionSkillResetPanelManifest {
  WIDGET(Text, factionName);
  WIDGET(Text, factionName2);      // what the style is like
  WIDGET(Rect, star);              // attack, support, control
  WIDGET(Rect, star1);
  WIDGET(Rect, star2);
  WIDGET(LoopVerticalScrollView, middleSkill, SkillResetCell);
  WIDGET(LoopVerticalScrollView, desSkill, PassiveSkillCell);  // passive ones
  WIDGET(Rect, silderAndActive);  // of a style that he has not got: its pages, and the button when they are complete
  WIDGET(Slider, slider);
  WIDGET(Text, curPraText);
  WIDGET(TriggerListener, setActive);
  WIDGET(Text, language);  // or how else it is learned
  WIDGET(Rect, Acitive);  // of one that he has
  WIDGET(Rect, currencyTrans);  // what its skills cost, and how much of it he has
  WIDGET(TriggerListener, autoBtn);
  WIDGET(Rect, redpointHint);
  WIDGET(Rect, resetTrans);  // the question before all is taken back
  WIDGET(Rect, resetContentTrans);
  WIDGET(Text, resetMessage);
};

// The page of one fighting style: how to come by it, its skills and what raises them, one by one or all in turn, and
// the way back. Opened with the style, the key of its name, and whether the player has it.
class FactionSkillResetPanel : public UIBase {
  HANDLER(UseFactionEvent);
  HANDLER(UseSkillEvent);
  HANDLER(OnClickResetBtn);
  HANDLER(OnClickCancelResetBtn);
  HANDLER(OnClickConfirmResetBtn);
  HANDLER(OnRedPointHintClick);
  HANDLER(Icon_Click);

  FactionSkillResetPanelManifest ui;
  Ref<NetObject> player = MainPlayer();
  int m_factionID = 0;
  std::vector<TricksPropCfg> active, passive;
  bool m_auto = false;  // the lowest skill rises until nothing can be paid

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    ui.middleSkill->SetHandler({this, &FactionSkillResetPanel::ShowSkill});
    ui.desSkill->SetHandler({this, &FactionSkillResetPanel::ShowPassive});
    SetBtnClick(ui.autoBtn, {this, &FactionSkillResetPanel::AllUpgradeEvent});
  }
  void OnStart() override {
    m_auto = false;
    std::tie(m_factionID) = Given<int>();
    SetActive(ui.resetTrans, false);
    ShowFaction();
    ui.middleSkill->Resume(int(active.size()));
    ui.desSkill->Resume(int(passive.size()));
  }
  void Register() override {
    Listen<StyleSkills>(player,
        NetObject::RecordCallback{this,
            [this](Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int, int, const Variant&) {
      const size_t before = active.size();
      ShowFaction();
      if (change == NetObjectRecordChangeTypes::SetValue && before == active.size()) {
        ui.middleSkill->Refresh();
        ui.desSkill->Refresh();
      } else {
        ui.middleSkill->Resume(int(active.size()));
        ui.desSkill->Resume(int(passive.size()));
      }
      if (m_auto) RaiseLowest();
    }});
    Listen<KnownStyles>(player,
        NetObject::RecordCallback{this,
            [this](Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int, int, const Variant&) {
      if (change == NetObjectRecordChangeTypes::AddRow) OnStart();
    }});
    Listen(player, prop::FactionUpgradeRedPointMask, {this, &FactionSkillResetPanel::ShowHint});
    Listen(VIEW_ID_EQUIP_BAG, {this, &FactionSkillResetPanel::ShowFaction});
    if (auto style = ConfigManager::Get<TricksMainCfgLoader>()->GetFramgment(m_factionID))
      Listen(VIEW_ID_EQUIP_BAG, style->ItemID, {this, &FactionSkillResetPanel::ShowPraValue});
  }

  bool IsHave() const { return PlayerStyles::Has(m_factionID); }

  void ShowFaction() {
    constexpr int own = 4, hidden4 = 4, hidden5 = 5;
    active.clear();
    passive.clear();
    if (auto skills = ConfigManager::Get<TricksPropCfgLoader>()->GetConfig(m_factionID))
      for (size_t i = 0; i < skills->size(); ++i) {
        const TricksPropCfg& row = (*skills)[i];
        if (row.SkillPosition == hidden4 || row.SkillPosition == hidden5) continue;
        if (i < own || PlayerStyles::Find(row.SkillID).level > 0) active.push_back(row);
        if (i >= own) passive.push_back(row);
      }
    const auto [style, name] = Given<int, std::string>();
    SetText(ui.factionName, GetLanguageText(name));
    SetText(ui.factionName2, GetLanguageText(Format("Skill_description_{0}", {m_factionID})));
    const bool has = IsHave();
    SetActive(ui.Acitive, has);
    SetActive(ui.silderAndActive, !has);
    SetActive(ui.autoBtn, has);
    const auto& costs = ConfigManager::Get<TricksConsumeCfgLoader>()->GetConsumeItemIDList(m_factionID);
    if (ui.currencyTrans) {
      const auto slots = SlotsOf(ui.currencyTrans->node, int(costs.size()));
      for (size_t i = 0; i < costs.size(); ++i)
        ShowItem(slots[i], FindLook(costs[i]), std::to_string(CountOf(costs[i])));
    }
    ShowPraValue();
    ShowHint();
  }

  // Its ratings, and the pages of its book.
  void ShowPraValue() {
    auto style = ConfigManager::Get<TricksMainCfgLoader>()->GetFramgment(m_factionID);
    if (!style || style->starList.size() != 3) return;
    int rating = 0;
    for (auto& stars : {ui.star, ui.star1, ui.star2})
      if (stars) ShowChildren(stars->node, style->starList[size_t(rating++)]);
    const int held = GameItemUtil::GetItemAmountByConfigID(style->ItemID), needed = style->Fragment;
    SetActive(ui.slider, needed > 0);
    SetActive(ui.curPraText, needed > 0);
    SetActive(ui.setActive, needed > 0 && held >= needed);
    SetActive(ui.language, needed < 1 || held < needed);
    SetText(ui.language, GetLanguageText(style->ActivationLanguage));
    if (needed < 1) return;
    SetSlider(ui.slider, float(held) / float(needed));
    SetLanguageTextFormat(ui.curPraText, "EmoshenyuanPanel_13", {held, needed});
  }
  void ShowHint() {
    const int bit = m_factionID % 1000;
    if (bit <= 63) SetActive(ui.redpointHint, IsHave() && !(player->Get(prop::FactionUpgradeRedPointMask) >> bit & 1));
  }

  void ShowSkill(Ref<LoopViewPoolCell> cell, int index) {
    const TricksPropCfg& row = active.at(size_t(index));
    auto skill = cell.As<SkillResetCell>();
    const StyleSkills info = PlayerStyles::Find(row.SkillID);
    skill->SetInfo(info, row);
    if (!IsHave() || info.level == 0) skill->SetUnInfo();
    ShowRedPoint(cell, row.SkillID);
  }
  void ShowPassive(Ref<LoopViewPoolCell> cell, int index) {
    const int skill = passive.at(size_t(index)).SkillID, level = PlayerStyles::Find(skill).level;
    cell.As<SkillCell>()->Show(skill, SkillFactionUtil::SetDes(skill, std::max(1, level)), level == 0 || !IsHave());
  }

  // ---- raising

  void UseSkillEvent(int, Ref<Node> button) {
    const int place = ui.middleSkill->GetIndex(button);
    if (place < 0 || place >= int(active.size())) return;
    const TricksPropCfg& row = active[size_t(place)];
    const StyleSkills skill = PlayerStyles::Find(row.SkillID);
    if (skill.level >= PlayerStyles::MostLevel(row))
      return GameItemUtil::ShowSystemMessageByLanguage("system_92002138");
    auto cost = ConfigManager::Get<TricksConsumeCfgLoader>()->GetConfigByNum(skill.skill, skill.level);
    for (const ThingCount& part : cost ? cost->Cost() : Things())
      if (CountOf(part.thing) < part.count) return TipsUtil::OnlyShowTipsByID(part.thing);
    Send(RaiseStyleSkill{row.SkillID});
  }
  std::optional<StyleSkills> Lowest() const {  // of those that he can pay for
    std::optional<StyleSkills> lowest;
    for (const StyleSkills& skill : StyleSkills::Of(player)) {
      auto row = std::ranges::find(active, skill.skill, &TricksPropCfg::SkillID);
      if (skill.style != m_factionID || row == active.end() || skill.level >= PlayerStyles::MostLevel(*row) ||
          !PlayerStyles::CanPay(skill))
        continue;
      if (!lowest || skill.level < lowest->level) lowest = skill;
    }
    return lowest;
  }
  void RaiseLowest() {
    const auto lowest = Lowest();
    m_auto = lowest.has_value();
    if (lowest) Send(RaiseStyleSkill{lowest->skill});
  }
  void AllUpgradeEvent(int, Ref<Node>) { RaiseLowest(); }

  void UseFactionEvent(int, Ref<Node>) { Send(LearnStyle{m_factionID}); }
  void OnRedPointHintClick(int, Ref<Node>) { Send(HideStyleHint{m_factionID}); }
  void Icon_Click(int, Ref<Node> icon) {
    const int place = ui.middleSkill->GetIndex(icon);
    if (place >= 0) PlayerStyles::OpenTips(m_factionID, active.at(size_t(place)).SkillID);
  }

  // ---- taking all of it back, for a price by the style's stars

  int ResetCost() const {
    auto style = ConfigManager::Get<TricksMainCfgLoader>()->GetFramgment(m_factionID);
    return style ? SystemValueFor(style->TricksStar, "FactionReset", "ResetCost") : 0;
  }
  Things Refund() const {
    Things refund;
    for (const StyleSkills& skill : StyleSkills::Of(player))
      for (int level = 1; skill.style == m_factionID && level < skill.level; ++level)
        if (auto cost = ConfigManager::Get<TricksConsumeCfgLoader>()->GetConfigByNum(skill.skill, level))
          refund.Add(cost->Cost());
    return refund;
  }
  void OnClickResetBtn(int, Ref<Node>) {
    const Things refund = Refund();
    if (refund.empty()) return GameItemUtil::ShowSystemMessageByLanguage("FactionResetPanel_7");
    if (ResetCost() == 0) return;
    ShowItems(ui.resetContentTrans, refund);
    SetText(ui.resetMessage,
        GameItemUtil::GetLanguageThenFormat(
            "FactionResetPanel_6", {GetLanguageText(Format("Skill_{0}", {m_factionID})), ResetCost()}));
    SetActive(ui.resetTrans, true);
  }
  void OnClickCancelResetBtn(int, Ref<Node>) { SetActive(ui.resetTrans, false); }
  void OnClickConfirmResetBtn(int, Ref<Node>) {
    SetActive(ui.resetTrans, false);
    Send(ResetStyle{m_factionID});
  }
};
REGISTER(FactionSkillResetPanel);
