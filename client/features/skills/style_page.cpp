#include <regex>

#include "core/config/system_cfg.h"
#include "features/skills/style_skill_cell.h"
#include "login/announcements/announcement_item_cell.h"
#include "net/network_manager.h"
#include "platform/widgets/layout.h"
#include "properties/role.h"
#include "records/skills.h"
#include "tables/shops.h"
#include "tables/skills.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/openings/skills.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

struct FactionSkillResetPanelManifest {
  WIDGET(Text, factionName);
  WIDGET(Text, factionName1);
  WIDGET(Text, factionName2);  // a description of the style
  WIDGET(Rect, star);          // these three are stars for attack, support and control
  WIDGET(Rect, star1);
  WIDGET(Rect, star2);
  WIDGET(LoopVerticalScrollView, middleSkill, SkillResetCell);
  WIDGET(LoopVerticalScrollView, desSkill, AnnouncementItemCell);  // additional skills of the style
  // For a style that the player doesn't have: its pages, and a button when they are complete.
  WIDGET(Rect, silderAndActive);
  WIDGET(Slider, slider);
  WIDGET(Text, curPraText);
  WIDGET(TriggerListener, setActive);
  WIDGET(Rect, Get);
  WIDGET(Text, language);  // another way to learn the style
  WIDGET(Rect, Acitive);   // for a style that the player has
  WIDGET(Rect, currencyTrans);  // the currencies for its skills, and the player's amounts
  WIDGET(SImage, needItemPhoto);
  WIDGET(TriggerListener, curIncrease);  // leads to more of the currency
  WIDGET(Rect, redpointHint);
  WIDGET(Rect, resetTrans);  // the question before all levels are reset
  WIDGET(Rect, resetContentTrans);
  WIDGET(Text, resetMessage);
};

// The page of a fighting style: how to get it, its skills, and how to raise or reset them. Raising works for single
// skills, or for all in turn. Opened with the style, the key of its name, and whether the player has it.
class FactionSkillResetPanel : public UIBase {
  HANDLER(UseFactionEvent);
  HANDLER(UseSkillEvent);
  HANDLER(AllUpgradeEvent);
  HANDLER(OnClickResetBtn);
  HANDLER(OnClickCancelResetBtn);
  HANDLER(OnClickConfirmResetBtn);
  HANDLER(OnRedPointHintClick);
  HANDLER(Icon_Click);
  HANDLER(OnCurrencyItemCllick);
  HANDLER(OnCurrencyIncreaseCllick);
  HANDLER(OnUseCurIncreaseCllick);
  FIELD(Refs<SImage>, m_image);  // for additional skills: icons, each in the second node of its entry
  FIELD(Refs<Node>, m_imageLock);
  FIELD(Refs<Text>, m_skillText);  // names of the additional skills
  FIELD(Ref<Node>, m_desSkillText);  // descriptions of the additional skills, each with a title

  static constexpr int own = 4;  // the number of normal skills of a style; the others are additional

  FactionSkillResetPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  int factionID_ = 0;
  std::string TaoluName_;
  bool isHave_ = false;
  std::vector<TricksPropCfg> cfg_;
  std::vector<int> raisable_;  // the skills that the player can raise
  std::vector<int> consumeItemIDList_;
  bool auto_ = false;  // raises the lowest skill again and again, until the player can't pay

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    ui.middleSkill->SetHandler({this, &FactionSkillResetPanel::OnItemShow});
    ui.desSkill->SetHandler({this, &FactionSkillResetPanel::OnDesItemShow});
  }
  void OnStart() override {
    auto_ = false;
    SetActive(ui.resetTrans, false);  // it may still ask about another style
    std::tie(factionID_, TaoluName_, isHave_) = Given<int, std::string, bool>();
    ShowActivation();
    ShowFaction();
    consumeItemIDList_ = ConfigManager::Get<TricksConsumeCfgLoader>()->GetConsumeItemIDList(factionID_);
    ShowCurrencies();
    if (cfg_.empty()) return;
    ui.middleSkill->Resume(int(raisable_.size()));
    ui.desSkill->Resume(std::max(0, int(cfg_.size()) - own));
    ShowDesContent();
    ShowPraValue();
    ShowHint();
  }
  void OnDisable() override { auto_ = false; }  // otherwise it would go on while the page is hidden
  void Register() override {
    Listen<StyleSkills>(player_, NetObject::RecordCallback{this, &FactionSkillResetPanel::OnSkillsChanged});
    Listen<KnownStyles>(player_,
        NetObject::RecordCallback{this,
            [this](
                Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int row, int, const Variant&) {
      if (change != NetObjectRecordChangeTypes::AddRow || KnownStyles::Of(player_)[row].style != factionID_) return;
      isHave_ = true;
      ShowFaction();
      ui.middleSkill->Resume(int(raisable_.size()));
      ShowDesContent();
      ShowActivation();
    }});
    Listen(player_, prop::FactionUpgradeRedPointMask, {this, &FactionSkillResetPanel::ShowHint});
    Listen(VIEW_ID_EQUIP_BAG, {this, [this] {
      ShowCurrencies();
      ShowPraValue();
    }});
  }
  void OnSkillsChanged(
      Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int row, int, const Variant&) {
    ShowFaction();
    if (change == NetObjectRecordChangeTypes::SetValue) {
      const auto changed = std::ranges::find(raisable_, StyleSkills::Of(player_)[row].skill);
      const int place = int(changed - raisable_.begin());
      if (const auto cell = ui.middleSkill->GetLoopCell(place); cell && changed != raisable_.end())
        OnItemShow(cell, place);
    }
    if (auto_) RaiseLowest();
    if (change != NetObjectRecordChangeTypes::SetValue) ui.middleSkill->Resume(int(raisable_.size()));
    ShowDesContent();
  }

  static bool IsBesideBar(const TricksPropCfg& row) { return row.SkillPosition == 4 || row.SkillPosition == 5; }
  bool IsHeld(int skill) const { return isHave_ && StyleSkills::Has(player_, &StyleSkills::skill, skill); }
  const TricksPropCfg* RowOf(int skill) const {
    const auto found = std::ranges::find(cfg_, skill, &TricksPropCfg::SkillID);
    return found == cfg_.end() ? nullptr : &*found;
  }

  void ShowActivation() {
    SetActive(ui.Acitive, isHave_);
    SetActive(ui.Get, isHave_);
    SetActive(ui.silderAndActive, !isHave_);
  }
  void ShowFaction() {
    const auto rows = ConfigManager::Get<TricksPropCfgLoader>()->GetConfig(factionID_);
    const auto skills = ConfigManager::Get<SkillMainCfgLoader>();
    cfg_ = rows ? *rows : std::vector<TricksPropCfg>();
    if (cfg_.empty()) return;
    raisable_.clear();
    for (int i = 0; i < int(cfg_.size()); ++i) {
      const int skill = cfg_[size_t(i)].SkillID;
      if (i < own ? skills->Has(skill) : IsHeld(skill)) raisable_.push_back(skill);
    }
    for (size_t i = 0; i < m_image.size(); ++i) {
      const size_t row = own + i;
      const bool isThere = row < cfg_.size() && skills->Has(cfg_[row].SkillID);
      m_image[i]->node->Parent()->Parent()->SetActive(isThere);
      if (!isThere) continue;
      const int skill = cfg_[row].SkillID;
      SetPhoto(m_image[i], SkillIcon(skill));
      SetActive(m_imageLock[i], !IsHeld(skill));
      SetText(m_skillText[i], SkillFactionUtil::SkillName(skill));
    }
    SetText(ui.factionName, GetLanguageText(TaoluName_));
    SetText(ui.factionName1, GetLanguageText(TaoluName_));
    const size_t line = TaoluName_.find('_');
    SetText(ui.factionName2,
        GetLanguageText("Skill_description_" + (line == std::string::npos ? TaoluName_ : TaoluName_.substr(line + 1))));
  }

  void OnItemShow(Ref<LoopViewPoolCell> shown, int index) {
    const int skill = raisable_.at(size_t(index));
    const auto cell = shown.As<SkillResetCell>();
    const TricksPropCfg* row = RowOf(skill);
    if (!row || !ConfigManager::Get<SkillMainCfgLoader>()->Has(skill)) return;
    cell->SetP(SkillIcon(skill), index + 1);
    cell->SetName(SkillFactionUtil::SkillName(skill));
    cell->node->name = std::to_string(skill);
    cell->node->SetActive(!IsBesideBar(*row));
    if (const auto info = StyleSkills::Find(player_, &StyleSkills::skill, skill)) cell->SetInfo(*info, *row);
    if (!isHave_) cell->SetUnInfo();
    // Hidden for a style that the player doesn't have, because another style may share the skill.
    SetActive({cell->node, "practice_button"}, isHave_);
    ShowRedPoint({cell->node, "practice_button"}, skill);
  }
  void OnDesItemShow(Ref<LoopViewPoolCell> cell, int index) {
    const TricksPropCfg& row = cfg_.at(size_t(index + own));
    auto& its = cell.As<AnnouncementItemCell>()->ui;
    cell->node->name = Format("Skill_{0}", {index + own + 1});
    cell->node->SetActive(!IsBesideBar(row));
    SetText(its.headLine, SkillFactionUtil::SkillName(row.SkillID));
    SetPhoto(Ref<Node>(its.img->node), SkillIcon(row.SkillID));
  }
  static std::string Grey(const std::string& text) {
    static const std::regex tags("<[^>]+>");
    return Format("<color=#868B8DFF>{0}</color>", {std::regex_replace(text, tags, "")});
  }
  void ShowDesContent() {
    for (int i = 0; i < m_desSkillText->ChildCount(); ++i) {
      const Ref<Node> block = m_desSkillText->Child(i);
      block->SetActive(own + i < int(cfg_.size()));
      if (!block->IsActiveSelf()) continue;
      const int skill = cfg_[size_t(own + i)].SkillID;
      int level = 1;
      for (const StyleSkills& info : StyleSkills::Of(player_))
        if (info.style == factionID_ && info.skill == skill) level = info.level;
      const std::string title = GetLanguageText(Format("skill_description_{0}_01", {skill})),
                        text = SkillFactionUtil::SetDes(skill, level);
      SetText(block->Child(0), IsHeld(skill) ? title : Grey(title));
      SetText(block, IsHeld(skill) ? text : Grey(text));
    }
    Layouts::Now(m_desSkillText);
  }

  // Shows the style's ratings, and the pages of its book.
  void ShowPraValue() {
    auto style = ConfigManager::Get<TricksMainCfgLoader>()->GetFramgment(factionID_);
    if (!style || style->starList.size() != 3) return;
    int rating = 0;
    for (auto& stars : {ui.star, ui.star1, ui.star2}) ShowChildren(stars->node, style->starList[size_t(rating++)]);
    const int held = style->ItemID > 0 ? GameItemUtil::GetItemAmountByConfigID(style->ItemID) : 0,
              needed = style->Fragment;
    SetActive(ui.language, needed < 1 && !isHave_);
    if (needed < 1) {
      SetText(ui.language, GetLanguageText(style->ActivationLanguage));
      return SetActive(ui.silderAndActive, false);
    }
    SetSlider(ui.slider, float(held) / float(needed));
    SetLanguageTextFormat(ui.curPraText, "EmoshenyuanPanel_13", {held, needed});
    SetActive(ui.setActive, held >= needed);
    SetActive(ui.Get, held < needed);
  }
  void ShowHint() {
    const int bit = factionID_ % 1000;
    if (bit <= 63) SetActive(ui.redpointHint, !(player_->Get(prop::FactionUpgradeRedPointMask) >> bit & 1));
  }

  // ---- the price of its skills

  void ShowCurrencies() {
    for (size_t i = 0; auto& place : ShowChildren(ui.currencyTrans->node, int(consumeItemIDList_.size()))) {
      const int thing = consumeItemIDList_[i++];
      const ItemLook look = FindLook(thing);
      FillSlot({place, "item", "Image (1)", {}, "num"}, look, CountOf(thing, VIEW_ID_EQUIP_BAG));
      SetPhoto(ui.needItemPhoto, look.photo);
    }
  }
  void TellOfCurrency(int place, bool withWays) {
    if (place < 0 || place >= int(consumeItemIDList_.size())) return;
    TipsUtil::OnlyShowTipsByID(consumeItemIDList_[size_t(place)]);
    if (withWays) CallPanel("ItemTipsPanel", "DoHrefEvent");
  }
  void OnCurrencyItemCllick(int, Ref<Node> icon) { TellOfCurrency(PlaceInRow(ui.currencyTrans, icon), false); }
  void OnCurrencyIncreaseCllick(int, Ref<Node> plus) { TellOfCurrency(PlaceInRow(ui.currencyTrans, plus), true); }
  void OnUseCurIncreaseCllick() {
    if (ui.curIncrease) Pointers::Click(ui.curIncrease->node);
  }

  // ---- raising skills

  void UseSkillEvent(int, Ref<Node> button) {
    const int skill = KeyOf(button);
    const TricksPropCfg* row = RowOf(skill);
    if (!row) return;
    const StyleSkills info = PlayerStyles::Find(skill);
    if (info.level >= PlayerStyles::MostLevel(*row))
      return GameItemUtil::ShowSystemMessageByLanguage("system_92002138");
    auto cost = ConfigManager::Get<TricksConsumeCfgLoader>()->GetConfigByNum(info.skill, info.level);
    for (const ThingCount& part : cost ? cost->Cost() : Things())
      if (CountOf(part.thing, VIEW_ID_EQUIP_BAG) < part.count) return TipsUtil::OnlyShowTipsByID(part.thing);
    auto_ = false;  // still set if the server has refused the last step
    Send(RaiseStyleSkill{skill});
  }
  std::optional<StyleSkills> Lowest() const {  // only skills that can rise now and that the player can pay for
    std::optional<StyleSkills> lowest;
    for (const StyleSkills& skill : StyleSkills::Of(player_)) {
      const TricksPropCfg* row = RowOf(skill.skill);
      if (skill.style != factionID_ || !row || IsBesideBar(*row)) continue;
      if (skill.level >= PlayerStyles::MostLevel(*row) || !PlayerStyles::CanPay(skill)) continue;
      if (!lowest || skill.level < lowest->level) lowest = skill;
    }
    return lowest;
  }
  void RaiseLowest() {
    const auto lowest = Lowest();
    auto_ = lowest.has_value();
    if (lowest) Send(RaiseStyleSkill{lowest->skill});
  }
  void AllUpgradeEvent() { RaiseLowest(); }

  void UseFactionEvent() { Send(LearnStyle{factionID_}); }
  void OnRedPointHintClick() { Send(HideStyleHint{factionID_}); }
  // The icon's entry has a name that ends with the skill's place, from 1 on: "skill_001", "Skill_5".
  void Icon_Click(int, Ref<Node> icon) {
    const int place = KeyOf(icon, "kill_") - 1;
    if (place < 0 || place >= int(cfg_.size())) return;
    OpenPanel(TellAboutSkill{.style = factionID_,
        .place = place,
        .level = PlayerStyles::Find(cfg_[size_t(place)].SkillID).level,
        .styleName = TaoluName_});
  }

  // ---- resetting all skills; the price depends on the style's stars

  std::optional<int> ResetCost() const {
    const auto style = ConfigManager::Get<TricksMainCfgLoader>()->GetFramgment(factionID_);
    const std::string costs = SystemValue("FactionReset", "ResetCost");
    for (std::string_view entry : Split(costs, ';'))
      if (const auto parts = Split(entry, ','); style && parts.size() == 2 && ParseInt(parts[0]) == style->TricksStar)
        return ParseInt(parts[1]);
    return {};
  }
  Things Refund() const {
    Things refund;
    for (const StyleSkills& skill : StyleSkills::Of(player_))
      for (int level = 1; skill.style == factionID_ && level < skill.level; ++level)
        if (auto cost = ConfigManager::Get<TricksConsumeCfgLoader>()->GetConfigByNum(skill.skill, level);
            cost && cost->itemIdList.size() == cost->itemNumList.size())
          refund.Add(cost->Cost());
    return refund;
  }
  void ShowRefund() {
    const Things refund = Refund();
    for (size_t i = 0; auto& slot : ShowNumbered(ui.resetContentTrans, "item_{0}", int(refund.size()))) {
      const auto [thing, count] = refund[i++];
      FillSlot({slot, "photo", "bg", "frame", "value"}, thing, count);
    }
  }
  bool HasRisen() const {  // true if any skill of the style was raised
    for (const StyleSkills& skill : StyleSkills::Of(player_))
      if (skill.style == factionID_ && skill.level >= 2) return true;
    return false;
  }
  void OnClickResetBtn() {
    if (!HasRisen()) return GameItemUtil::ShowSystemMessageByLanguage("FactionResetPanel_7");
    const auto cost = ResetCost();
    if (ui.resetTrans->node->IsActiveSelf() || !cost) return;
    ShowRefund();
    SetText(ui.resetMessage,
        GameItemUtil::GetLanguageThenFormat(
            "FactionResetPanel_6", {GetLanguageText(Format("Skill_{0}", {factionID_})), *cost}));
    SetActive(ui.resetTrans, true);
  }
  void OnClickCancelResetBtn() { SetActive(ui.resetTrans, false); }
  void OnClickConfirmResetBtn() {
    SetActive(ui.resetTrans, false);
    auto_ = false;  // otherwise it would spend the materials that come back
    Send(ResetStyle{factionID_});
  }
};
REGISTER(FactionSkillResetPanel);
