/*
 * Shows the dragons as a list of avatars and, for the selected one, its model, stats, skills and
 * either what wakes it or the price of its next level. Show redraws the panel from the tables and
 * the player's records; it runs on opening, on selection and when dragon records or coins change,
 * while a change in the bag refreshes only the waking condition. Drawing also sets the grey state
 * of the buttons, which their click handlers test before sending a request.
 */
#include "figures/show_models.h"
#include "kits/companions/companion_figure.h"
#include "net/network_manager.h"
#include "records/dragons.h"
#include "tables/dragons.h"
#include "tables/property_texts.h"
#include "tables/roles.h"
#include "tables/skills.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/consume_helper.h"
#include "ui/items/item_slot.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

struct DragonMainPanelManifest {
  WIDGET(TriggerListener, m_Exit);
  WIDGET(Slider, m_slider);  // the share of dragons that are awake
  WIDGET(Rect, m_avatar_list);  // "avatar0" and so on, each with "icon", "bg", "Slider" and "redPoint"
  WIDGET(Text, m_name_text);
  WIDGET(Text, m_stage_num_text);
  WIDGET(RenderRotation, m_dragonModel, "RawImage");
  WIDGET(Rect, m_targetTra);
  WIDGET(Rect, m_stage_property);  // for an awake dragon: its stats now, and at the next level
  WIDGET(Rect, m_skill_list);
  WIDGET(Rect, m_unlock_condition);  // the required dragon, and an "item"
  WIDGET(Rect, m_unlock_property);  // the stats at the highest level
  WIDGET(TriggerListener, m_property_button);
  WIDGET(TriggerListener, m_condition_button);
  WIDGET(TriggerListener, m_activate_button);
  WIDGET(TriggerListener, m_advanced_button);
  WIDGET(TriggerListener, m_decompose_button);
  WIDGET(Text, m_exp_num_text);
};

// The dragons. The selected one shows what wakes it, or its stats and the price of its next level. A grey button does
// nothing.
class DragonMainPanel : public UIBase {
  HANDLER(OnClickAvatar);
  HANDLER(OnClickSkill);
  HANDLER(OnClickNeedItem);
  DragonMainPanelManifest ui;
  std::map<std::string, int> avatarDic_, skillDic_;  // the dragon or skill in each slot, by the slot's name
  int selectDragonId_ = 0;  // kept until the panel is destroyed
  // A shownModel_ of 0 makes the next Show load a model. needItemId_ is set by ShowCondition and
  // read when the needed item is tapped.
  int shownModel_ = 0, needItemId_ = 0;

  static bool DragonIsDeblocking(int dragon) { return Dragons::Find(MainPlayer(), dragon)->unlocked == 1; }
  // A sleeping dragon counts as level 0 whatever its record says, so its avatar slider is empty
  // and skills that need a higher level look locked.
  static int GetDragonLevel(int dragon) {
    return DragonIsDeblocking(dragon) ? int(Dragons::Find(MainPlayer(), dragon)->level) : 0;
  }
  static std::string NameOf(int dragon) { return GameItemUtil::GetLanguage("DragonName_" + std::to_string(dragon)); }

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    SetBtnClick(ui.m_Exit, {this, [this] { Close(); }});
    SetBtnClick(ui.m_activate_button, {this, &DragonMainPanel::OnClickActivate});
    SetBtnClick(ui.m_advanced_button, {this, &DragonMainPanel::OnClickAdvanced});
    SetBtnClick(ui.m_decompose_button, {this, [] { OpenPanel("LJDecomposingUIPanel"); }});
    // The two buttons switch between the same pair of views. Each handler captures its own copy of
    // `whole`, so it keeps its choice after the loop has ended.
    for (auto [button, whole] : {std::pair(ui.m_property_button, true), {ui.m_condition_button, false}})
      SetBtnClick(button, {this, [this, whole] {
        SetActive(ui.m_unlock_property, whole);
        SetActive(ui.m_unlock_condition, !whole);
      }});
  }
  void OnStart() override {
    const auto& dragons = ConfigManager::Get<DragonMainCfgLoader>()->GetData();
    // Only a panel without a selection takes the first row; a reopened one returns to the dragon
    // chosen last.
    if (selectDragonId_ == 0 && !dragons.empty()) selectDragonId_ = dragons.begin()->key;
    // OnClose has cleared the render texture, so the model must be loaded again even if the same
    // dragon is still selected.
    shownModel_ = 0;
    Show();
  }
  void Register() override {
    Listen<Dragons>(MainPlayer(),
        {this, [this](Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int, int, const Variant&) {
      if (change == NetObjectRecordChangeTypes::SetValue) Show();
    }});
    Listen(MainPlayer(), prop::DragonCoin, {this, &DragonMainPanel::Show});
    // Of all that is shown, the bag affects only the item count and whether the dragon can be
    // woken, so the rest is left alone.
    Listen(VIEW_ID_EQUIP_BAG, {this, [this] {
      if (const auto row = FindDragon(selectDragonId_)) ShowCondition(*row);
    }});
  }
  void OnClose() override { ClearRenderTexture(); }

  void ShowAvatars() {
    const auto& dragons = ConfigManager::Get<DragonMainCfgLoader>()->GetData();
    auto dragon = dragons.begin();
    avatarDic_.clear();
    // One place is requested per table row, and `dragon` advances in step with the places, so the
    // avatars follow the order of the table.
    for (auto& place : ShowNumbered(ui.m_avatar_list, "avatar{0}", int(dragons.size()))) {
      const auto& [id, row] = *dragon++;
      // A click delivers only a node; this entry leads from the slot's name back to its dragon.
      avatarDic_[place->name] = id;
      SetPhoto({place, "icon"}, row.Photo);
      SetActive({place, "bg"}, id == selectDragonId_);
      // Level 3 of 10 fills 0.3. The check keeps a MaxLevel of 0 from being a divisor.
      SetSlider({place, "Slider"}, row.MaxLevel > 0 ? float(GetDragonLevel(id)) / float(row.MaxLevel) : 0);
      ShowRedPoint(place, id);
    }
  }

  void Show() {
    GameItemUtil::SetPanelAllRedPoint(Ref<Node>(node));  // grey buttons hide their red points again
    ShowAvatars();
    int awake = 0;
    for (const Dragons& each : Dragons::Of(MainPlayer())) awake += each.unlocked == 1;
    // The first awake dragon adds nothing and each further one adds a fifth: 4 awake give 0.6, and
    // 6 give 1.
    SetSlider(ui.m_slider, float(awake - 1) * 0.2f);

    const int id = selectDragonId_, level = GetDragonLevel(id);
    const bool isAwake = DragonIsDeblocking(id);
    SetActive(ui.m_unlock_condition, !isAwake);
    // Each redraw leaves the view of the highest level, which then comes back only through
    // m_property_button.
    SetActive(ui.m_unlock_property, false);
    SetActive(ui.m_stage_property, isAwake);
    SetActive(ui.m_advanced_button, isAwake);
    SetActive(ui.m_stage_num_text->node->Parent(), isAwake);
    SetActive(ui.m_activate_button, !isAwake);
    auto row = FindDragon(id);
    if (!row) return;
    // exchange stores the new id and returns the old one, so the model is loaded only when the
    // selection has changed. A redraw after a rise in level leaves the figure as it is.
    if (std::exchange(shownModel_, id) != id) SetModel(*row);
    SetText(ui.m_name_text, NameOf(id));
    // The key is built from the level: level 3 reads PanelTextTools_203.
    SetText(ui.m_stage_num_text, GetLanguageText(Format("PanelTextTools_{0}", {200 + level})));
    auto step = ConfigManager::Get<DragonPropLoader>()->GetConfig(id, level);
    // The row for the current level holds the price of the next one. A sleeping dragon passes
    // null, just as if there were no such row, and so gets a grey button.
    ShowAdvance(isAwake ? step : nullptr);
    ShowCondition(*row);
    ShowGains(*row, level, bool(step));
    ShowSkills(*row, level);
    SetText({ui.m_stage_property->node, "text"}, WakesAnother(id));
  }
  void SetModel(const DragonMainCfg& row) {  // `row.ModelName` is an effect, or the dragon has its own figure
    ClearRenderTexture();
    // A name that parses to a number other than 0 is taken as an effect id; otherwise the row's
    // own ID selects the figure.
    if (const int effect = ParseInt(row.ModelName)) ShowEffect(ui.m_dragonModel, effect, uiName);
    else ShowCompanion(ui.m_dragonModel, row.ID, uiName);
  }

  static std::string StageText(int level) { return GameItemUtil::GetLanguageThenFormat("PanelTextTools_44", {level}); }
  // `rises` says whether the current level has a price row, and with it whether the column for the
  // next level is shown.
  void ShowGains(const DragonMainCfg& row, int level, bool rises) {
    // `next` is read at the same index as `now`, so both levels must list the same properties in
    // the same order.
    const auto now = DragonGains(row, level), next = DragonGains(row, level + 1);
    const auto name = [](auto& gain) { return GameItemUtil::GetPropertyLanguageByType(gain.first).value_or(""); };
    const auto amount = [](auto& gain) { return GameItemUtil::GetPropValueContent(gain.first, gain.second, 1); };
    const auto lines = ShowNumbered({ui.m_stage_property->node, "Content"}, "property{0}", int(now.size()) + 1);
    for (size_t i = 0; i < lines.size(); ++i) {  // the first line shows the level
      SetText({lines[i], "property_name"}, i > 0 ? name(now[i - 1]) : "");
      SetText({lines[i], "num1"}, i > 0 ? amount(now[i - 1]) : StageText(level));
      if (rises) SetText({lines[i], "num2"}, i > 0 ? amount(next[i - 1]) : StageText(level + 1));
      // Set in both directions, since the same lines serve every dragon and would otherwise keep
      // the state of the last one.
      for (const char* part : {"num2", "Image"}) SetActive({lines[i], part}, rises);
    }
    const auto whole = DragonGains(row, row.MaxLevel + 1);
    const auto all = ShowNumbered({ui.m_unlock_property->node, "Content"}, "property{0}", int(whole.size()), 1);
    for (size_t i = 0; i < all.size(); ++i) {
      SetText({all[i], "name"}, name(whole[i]));
      SetText({all[i], "value"}, amount(whole[i]));
    }
  }
  void ShowSkills(const DragonMainCfg& row, int level) {
    std::vector<std::vector<int>> known;  // each entry is a level and a skill
    // Entries of the wrong size, or with a skill that the table lacks, are dropped here so that
    // the loop below looks up only skills that exist.
    for (auto& entry : row.skillList)
      if (entry.size() == 2 && ConfigManager::Get<SkillMainCfgLoader>()->Has(entry[1])) known.push_back(entry);
    const auto places = ShowNumbered({ui.m_skill_list->node, "Content"}, "skill{0}", int(known.size()));
    skillDic_.clear();
    for (size_t i = 0; i < places.size(); ++i) {
      // The inner assignment records the slot's skill for OnClickSkill and passes the same id on
      // to the lookup.
      SetPhoto({places[i], "icon"}, FindSkill(skillDic_[places[i]->name] = known[i][1])->SkillIcon);
      // An entry of {5, 70} is grey and locked at level 4 and open from level 5.
      SetGrey({places[i], "icon"}, level < known[i][0]);
      SetActive({places[i], "lock"}, level < known[i][0]);
    }
  }
  // The first match in table order wins. Without one the empty result clears the text left by the
  // dragon shown before.
  static std::string WakesAnother(int dragon) {  // names the first dragon that needs this one
    for (auto& [id, row] : ConfigManager::Get<DragonMainCfgLoader>()->GetData())
      if (row.openCondition.size() == 2 && row.openCondition[0] == dragon)
        return GameItemUtil::GetLanguageThenFormat("PanelTextTools_231", {row.openCondition2, NameOf(id)});
    return "";
  }

  void ShowCondition(const DragonMainCfg& row) {
    // An openCondition of {2, 5} asks for dragon 2 at level 5. The item counts as asked for only
    // if both its id and its number are set.
    const bool waits = row.openCondition.size() == 2, asks = row.itemId && row.needNum;
    SetActive({ui.m_unlock_condition->node, "condition1"}, waits);  // hides the conditions of the last dragon
    SetActive({ui.m_unlock_condition->node, "item"}, asks);
    if (waits)
      SetText({ui.m_unlock_condition->node, "condition1/text"},
          NameOf(row.openCondition[0]) +
              GameItemUtil::GetLanguageThenFormat("PanelTextTools_44", {row.openCondition2}));
    const int64_t has = CountOf(row.itemId, VIEW_ID_EQUIP_BAG);
    // needItemId_ is set along the way. If nothing is asked for it keeps its old value, but the
    // item is hidden then.
    if (asks)
      FillSlot({ui.m_unlock_condition->node->Find("item"), "icon", "", "from", "Text"}, needItemId_ = row.itemId,
          HaveAndNeed(has, row.needNum));
    const bool isReached = waits && GetDragonLevel(row.openCondition[0]) >= row.openCondition[1];
    // All must hold: the dragon has a record, the required one has reached its level, and the item
    // is asked for and owned in full. With a needNum of 10, owning 9 leaves the button grey.
    ShowWhether(ui.m_activate_button, Dragons::Has(MainPlayer(), row.ID) && isReached && asks && has >= row.needNum);
  }
  void ShowAdvance(const Row<DragonPropCfg>& step) {
    constexpr auto scales = CapitalType(11);
    const int64_t has = CountOf(scales);
    SetText(ui.m_exp_num_text, step ? HaveAndNeed(has, step->Cost()) : Format("{0}/0", {has}));
    // A null step ends the test before the row is read and leaves the button grey.
    ShowWhether(ui.m_advanced_button, step && CountOf(CapitalType(step->UpCapitalType)) >= step->Cost());
  }
  // Decides whether a click has any effect, since the handlers read the grey state back. It only
  // hides the red point; Show brings it back through SetPanelAllRedPoint before the buttons are
  // judged anew.
  static void ShowWhether(const Ref<TriggerListener>& button, bool can) {
    SetGrey(button, !can);
    if (!can) SetActive({button->node, "DeselectLabel/redPoint"}, false);
  }

  void OnClickActivate(int, Ref<Node> button) {
    // Nothing is changed locally; the panel follows when the player's dragon record changes and
    // the listener calls Show.
    if (!IsGrey(button)) Send(WakeDragon{selectDragonId_});
  }
  void OnClickAdvanced(int, Ref<Node> button) {
    constexpr int shines = 8000021;
    if (IsGrey(button)) return;
    PlayUIEffect(shines, ui.m_targetTra, SortTypeEnum::FRONT, true);
    Send(RaiseDragon{selectDragonId_});
  }
  void OnClickAvatar(int, Ref<Node> avatar) {
    const auto dragon = FindAround(avatarDic_, avatar);
    if (dragon == avatarDic_.end()) return;
    selectDragonId_ = dragon->second;
    // Tapping the dragon already selected redraws the panel but keeps its model, because
    // shownModel_ still matches.
    Show();
  }
  void OnClickNeedItem() { TipsUtil::OnlyShowTipsByID(needItemId_); }
  void OnClickSkill(int, Ref<Node> place) {
    if (const auto skill = FindAround(skillDic_, place); skill != skillDic_.end())
      TipsUtil::OnlyShowTipsByID(skill->second);
  }
};
REGISTER(DragonMainPanel);
