/*
 * Draws the stars, stats and costs of the selected relic and sends the requests to wake or raise
 * it. RelicPage keeps the selection and calls ShowChosen, which redraws what depends on it; the
 * listeners for the bag and the relic records call it too. The place of a relic decides what can
 * be done: the first is raised by turns on another panel, the second can only be raised here, and
 * the third can be woken as well. Buttons don't change the shown values themselves; those follow
 * when the records change.
 */
#include "features/relics/relic_page.h"
#include "net/network_manager.h"
#include "properties/relics.h"
#include "tables/property_texts.h"
#include "ui/items/consume_helper.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/node_looks.h"

struct ArtifactPanelManifest {
  // Contains the stars, each with "Lock", "open", and "progress" except for the last one.
  WIDGET(Rect, m_RankLevelList);
  WIDGET(Text, m_RankText);
  WIDGET(Text, m_EXPText);
  WIDGET(Rect, m_activationProperty);  // contains "property1" to "property3", each with "title" and "num"
  WIDGET(Rect, m_previewProperty);     // the same, also with "add_icon" and "add_num"
  WIDGET(Rect, m_GrowNum);
  WIDGET(Rect, m_Items);
  WIDGET(Text, m_Hint);
  WIDGET(TriggerListener, m_GrowBtn);
  WIDGET(TriggerListener, m_ItemGrowBtn_2);
  WIDGET(TriggerListener, m_ItemGrowBtn_3);
  WIDGET(TriggerListener, m_ActiveBtn);
  WIDGET(TriggerListener, m_FightBtn);
};

// The relics. The selected one shows its stats, and what it costs to wake or raise it. The first relic has a wheel for
// that.
class ArtifactPanel : public RelicPage {
  ArtifactPanelManifest ui;

  void Init() override {
    RelicPage::Init();
    ReadManifest(ui);
    FollowRedPoints(node);
    // The three buttons share one action, which goes by the selected relic and not by the button
    // pressed.
    for (auto& button : {ui.m_GrowBtn, ui.m_ItemGrowBtn_2, ui.m_ItemGrowBtn_3})
      SetBtnClick(button, {this, [this] { TryGrow(); }});
    SetBtnClick(ui.m_ActiveBtn, {this, [this] {
      // This button is shown only while the third relic is selected and asleep, so Chosen() is
      // that relic and the request needs no index.
      if (CountOf(Chosen()->unLockNum) >= Chosen()->unLockNum1) Send(WakeThirdRelic());
      else GameItemUtil::ShowSystemMessageByLanguage("Composite_4");
    }});
    SetBtnClick(ui.m_FightBtn, {this, [] { OpenPanel("ArtifactplayedPanel"); }});
    OnClick({ui.m_Items->node, "equip/icon"}, {this, &ArtifactPanel::ShowTips});
  }
  void OnStart() override {
    // The panel works only once the first relic is awake. Otherwise the player gets a message and
    // the panel closes without drawing the page.
    if (Own(0).active) return RelicPage::OnStart();
    GameItemUtil::ShowSystemMessageByLanguage("system_92002064");
    Close();
  }
  void Register() override {
    // The same condition as in OnStart: a panel that closes at once needs no listeners.
    if (!Own(0).active) return;
    Listen(player_, prop::god_count, {this, &ArtifactPanel::ShowTurns});
    Listen(VIEW_ID_EQUIP_BAG, {this, &ArtifactPanel::ShowChosen});  // the player may buy the material meanwhile
    Listen<Relics>(player_, {this, [this] {
      // The list on the left shows levels too, and ShowChosen doesn't draw it, so a record change
      // has to refresh both.
      ShowLeftList();
      ShowChosen();
    }});
  }

  void ShowChosen() override {
    // The first relic is skipped because it grows by turns and not by an item, which is what
    // ShowFakeRedPoint looks at.
    for (auto& relic : page_.m_GodThingsList->node->Children())
      if (relic->SiblingIndex() > 0) SetActive({relic, "redPoint"}, ShowFakeRedPoint(relic->SiblingIndex()));
    ShowRankAndLevel();
    ShowProperty();
    ShowSkill(true);
    ShowGrowOrActive();
    GameItemUtil::SetPanelAllRedPoint(Ref<Node>(node));
  }
  // True if the player has the items to raise the relic, or to wake it.
  bool ShowFakeRedPoint(int relic) const {
    const auto row = All().at(size_t(relic));
    // An awake relic needs a configured item, at least one of it in the player's possession, and a
    // level below the highest.
    if (Own(relic).active)
      return !row->ConsumeItem.empty() && CountOf(ParseInt(row->ConsumeItem)) > 0 && Own(relic).level < row->MaxLevel;
    // The second relic can't be woken on this panel, so it gets no point while it sleeps, whatever
    // the player owns.
    return relic != 1 && CountOf(row->unLockNum) >= row->unLockNum1;
  }
  void ShowRankAndLevel() {
    const auto level = Own().active ? LevelOf(Own().level) : nullptr;
    auto& stars = ui.m_RankLevelList->node->Children();
    for (auto& star : stars) {
      // The index of the last lit star. A ViewLevel of 3 gives 2, so stars 0 to 2 are lit; without
      // a level it is -1 and each star stays locked.
      const int i = star->SiblingIndex(), last = level ? level->ViewLevel - 1 : -1;
      SetActive({star, "Lock"}, i > last);
      SetActive({star, "open"}, i <= last);
      // The last star has no bar to fill. Bars before the last lit star are full and those after
      // it empty. The one at that star shows the share of experience, so 30 of 120 gives 0.25. The
      // test for Exp above 0 prevents a division by zero, and the casts keep the fraction.
      if (i + 1 < int(stars.size()))
        star->FindChild("progress")->GetBelow<Image>()->fillAmount = i < last ? 1
            : i == last && level->Exp > 0                                     ? float(Own().exp) / float(level->Exp)
                                                                              : 0;
    }
    SetText(ui.m_RankText, level ? std::to_string(level->ViewRank) + GetLanguageText("god_things_rank") : "");
    // Hides the parent, so that whatever surrounds the text goes with it while the relic sleeps.
    SetActive(ui.m_EXPText->node->Parent(), bool(level));
    if (level) SetTextFormat(ui.m_EXPText, "{0}/{1}", {Own().exp, level->Exp});
  }
  void ShowProperty() {
    const Relics own = Own();
    // Decides between two layouts: an awake relic shows its stats with those of the next level,
    // and a sleeping one shows what it would give at level 1.
    const bool isActive = own.active != 0;
    const auto now = LevelOf(isActive ? own.level : 1),
               next = own.level < Chosen()->MaxLevel ? LevelOf(own.level + 1) : nullptr;
    SetActive(ui.m_previewProperty, isActive);
    SetActive(ui.m_activationProperty, !isActive);
    if (!now) return;
    // The two lists are matched by position below, so the next level must name its properties in
    // the same order as this one. At the highest level the second list is empty.
    const auto given = now->Props(), to = next ? next->Props() : std::vector<int64_t>();
    const Ref<Rect>& list = isActive ? ui.m_previewProperty : ui.m_activationProperty;
    const auto lines = ShowNumbered(list, "property{0}", int(given.size()), 1);
    for (size_t i = 0; i < lines.size(); ++i) {
      const Ref<Node>& line = lines[i];
      SetText({line, "title"}, GameItemUtil::GetPropertyLanguage(given[i]).value_or(""));
      SetText({line, "num"}, GameItemUtil::GetProStr(given[i]));
      // The lines for a sleeping relic have no "add_icon" or "add_num", so they are finished here.
      if (!isActive) continue;
      // Without a next value the icon is hidden and the text says that the maximum is reached.
      SetActive({line, "add_icon"}, i < to.size());
      SetText({line, "add_num"}, i < to.size() ? GameItemUtil::GetProStr(to[i]) : GetLanguageText("god_things_max"));
    }
  }

  // Shows the controls that fit the place and state of the relic. The second one asleep shows only
  // the hint. The third always shows its items, and waking it swaps the wake button for the raise
  // button.
  void ShowGrowOrActive() {
    const bool isActive = Own().active != 0, isFirst = curGodIndex_ == 0, isSecond = curGodIndex_ == 1;
    SetActive(ui.m_GrowNum, isFirst);
    SetActive(ui.m_GrowBtn, isFirst);
    SetActive(ui.m_ItemGrowBtn_2, isSecond && isActive);
    SetActive(ui.m_ItemGrowBtn_3, curGodIndex_ == 2 && isActive);
    SetActive(ui.m_ActiveBtn, curGodIndex_ == 2 && !isActive);
    SetActive(ui.m_Hint, isSecond && !isActive);
    SetActive(ui.m_Items, !isFirst && (isActive || !isSecond));
    if (isSecond && !isActive) SetText(ui.m_Hint, GetLanguageText("god_things_unlock"));
    if (isFirst) ShowTurns();
    else ShowItems();
  }
  void ShowTurns() { SetText({ui.m_GrowNum->node, "Text"}, std::to_string(player_->Get(prop::god_count)) + "/3"); }
  void ShowItems() {
    const auto relic = Chosen();
    const bool isActive = Own().active != 0;
    // Raising and waking take different items. The chosen text is also the name of the picture.
    const std::string& thing = isActive ? relic->ConsumeItem : relic->unlockName;
    if (thing.empty()) return;
    const Ref<Node>& place = ui.m_Items->node;
    SetPhoto({place, "equip/icon"}, thing);
    SetText({place, "label"}, GetLanguageText(isActive ? "god_things_gitem" : "god_things_uitem"));
    // Raising costs one item, so a player with 3 of them sees "3/1". Waking counts unLockNum
    // against the required unLockNum1.
    SetTextFormat({place, "equip/value"}, "{0}/{1}",
        {CountOf(isActive ? ParseInt(thing) : relic->unLockNum), isActive ? 1 : relic->unLockNum1});
  }
  void ShowTips(int, Ref<Node> icon) {
    // The name of the picture doubles as the item's id, which works because ShowItems sets the
    // picture from that text.
    if (const auto picture = icon->GetAbove<SImage>()) TipsUtil::OnlyShowTipsByID(ParseInt(picture->spriteName()));
  }

  // Checks run from the missing item to the highest level, so a player without the item is told
  // about the item even at the highest level. The first relic skips the item checks, as it is
  // raised by turns.
  void TryGrow() {
    const auto relic = Chosen();
    const bool isHighest = Own().level >= relic->MaxLevel;
    const int food = ParseInt(relic->ConsumeItem);
    // A relic without a configured item can't be raised, and the click is ignored without a
    // message.
    if (curGodIndex_ > 0 && food == 0) return;
    if (curGodIndex_ > 0 && CountOf(food) < 1) return GameItemUtil::ShowSystemMessageByLanguage("Composite_4");
    if (isHighest) return GameItemUtil::ShowSystemMessageByLanguage("god_things_groumax");
    if (curGodIndex_ > 0) Send(RaiseRelic{curGodIndex_});
    else OpenPanel("ArtifacttrainPanel");
  }
};
REGISTER(ArtifactPanel);

struct ArtifactplayedPanelManifest {
  WIDGET(TriggerListener, m_FightBtn);
};

// Selects the relic that accompanies the player. Its skill helps in fights.
class ArtifactplayedPanel : public RelicPage {
  ArtifactplayedPanelManifest ui;

  void Init() override {
    RelicPage::Init();
    ReadManifest(ui);
    SetBtnClick(ui.m_FightBtn, {this, [this] {
      // The request counts relics from 1 while curGodIndex_ counts from 0, so the third relic is
      // sent as 3. ShowIsFight makes the same shift.
      if (Own().active) Send(WearRelic{curGodIndex_ + 1});
    }});
  }
  void OnStart() override {
    RelicPage::OnStart();
    // The base draws the page but not the "played_icon" marks, which depend on the player and not
    // on the selection.
    ShowIsFight();
  }
  void Register() override { Listen(player_, prop::god_wear, {this, &ArtifactplayedPanel::ShowIsFight}); }
  void ShowChosen() override {
    ShowSkill(false);
    SetActive(ui.m_FightBtn, Own().active != 0);
  }
  // With god_wear at 2, the child at index 1 gets the mark. A value of 0 matches no child, so no
  // relic is marked.
  void ShowIsFight() {
    for (auto& relic : page_.m_GodThingsList->node->Children())
      SetActive({relic, "played_icon"}, player_->Get(prop::god_wear) == relic->SiblingIndex() + 1);
  }
};
REGISTER(ArtifactplayedPanel);
