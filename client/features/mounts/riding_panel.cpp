/*
 * Shows the player's mount and drives its raising in a loop. A button sends RaiseMount, the answer
 * arrives in OnStep, and that redraws the stats and starts FillBar; when the bar is done and
 * repeats_ is still on, FillBar sends the next request, so the animation sets the pace. Whatever
 * clears repeats_ ends the loop: the stop button, hiding the panel, a step without result or the
 * highest level. The sheet of other looks is an Exteriors object that works on the same widgets
 * struct, and the food slots belong to food_.
 */
#include "core/texts/numbers.h"
#include "kits/companions/feeding.h"
#include "features/mounts/exteriors.h"
#include "net/network_manager.h"
#include "records/companions.h"
#include "records/mounts.h"
#include "records/moving.h"
#include "tables/formula_parser.h"
#include "tables/property_texts.h"
#include "ui/buttons/auto_buy_item.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/consume_helper.h"
#include "ui/items/tips_util.h"
#include "ui/items/quality.h"
#include "ui/motion/on_show.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"

// Derives from ExteriorsManifest so that one struct serves both sheets. Names that differ just in
// case are different widgets: m_HpValue belongs to the sheet of looks, m_hpValue to the mount's
// own stats.
struct RidingPanelManifest : ExteriorsManifest {
  WIDGET(Text, m_horseName);
  WIDGET(Text, m_horseLevel);
  WIDGET(Text, m_needLevel);   // the levels up to the next stage
  WIDGET(Text, m_classValue);
  WIDGET(UIModel, m_zhu);
  WIDGET(Text, m_hpValue);
  WIDGET(Text, m_phyAtkValue);
  WIDGET(Text, m_defValue);
  WIDGET(Text, m_speedValue);
  WIDGET(Text, m_addHp);       // what the next level adds
  WIDGET(Text, m_addPhyAtk);
  WIDGET(Text, m_addDef);
  WIDGET(Text, m_addSpeed);
  WIDGET(Rect, hpGround, "horse_basis/horse_attribute/HP/bg");  // the background of that value
  WIDGET(Rect, phyAtkGround, "horse_basis/horse_attribute/PhyAtk/bg");
  WIDGET(Rect, defGround, "horse_basis/horse_attribute/Def/bg");
  WIDGET(Slider, m_sliderExp);
  WIDGET(Text, m_horseExp);
  WIDGET(Rect, effect);
  WIDGET(SImage, m_demandIcon);  // the item that a step costs
  WIDGET(SImage, m_demandFrame);
  WIDGET(SImage, m_demandBg);
  WIDGET(Text, m_demandValue);
  WIDGET(Text, m_demandName);
  WIDGET(AutoBuyItem, item);
  WIDGET(TriggerListener, m_domestication);  // takes one step
  WIDGET(TriggerListener, m_automation);     // takes step after step
  WIDGET(Rect, m_start, "Select_button/automation/start");  // `m_start` and `m_stop` are the two looks of that button
  WIDGET(Rect, m_stop, "Select_button/automation/stop");
  WIDGET(TriggerListener, m_isRiding);
  WIDGET(Rect, m_riding, "Select_button/riding/riding");
  WIDGET(Rect, m_disriding, "Select_button/riding/disriding");
  WIDGET(TriggerListener, m_skill_button);
  WIDGET(TriggerListener, m_openMountPanel);
  WIDGET(TriggerListener, m_open);
  WIDGET(TriggerListener, m_close);
  WIDGET(Rect, m_mountEquip);  // the food slots
};

// The player's mount: riding, feeding and raising it, with single steps or automatically.
class RidingPanel : public UIBase {
  HANDLER(OnClickEvent);  // a tap on the item that a step costs
  HANDLER(StopRaising);  // the second look of the automatic button
  HANDLER(ChooseExterior);
  HANDLER(OnImageClick);  // a tap on food
  HANDLER(OnMountClickEvent);
  FIELD(Refs<Node>, behindLooks);  // hidden while other looks are shown

  RidingPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer(), mount_;
  Ref<Exteriors> looks_;
  Ref<FeedingStrip> food_;
  FigureFrame frame_;
  // Set by ShowExperience from the mount's row; 0 until a mount has been shown.
  int needItem_ = 0;
  bool repeats_ = false;  // steps are taken automatically

  void Init() override {
    // Has to come first, because the objects created below take widgets from ui in their
    // constructors.
    ReadManifest(ui);
    FollowRedPoints(node);
    looks_ = New<Exteriors>(ui);
    food_ = New<FeedingStrip>(ui.m_mountEquip, Fed::Mounts);
    SetBtnClick(ui.m_automation, {this, [this] { DoAutomation(); }});
    SetBtnClick(ui.m_domestication, {this, [this] { DoDomestication(); }});
    SetBtnClick(ui.m_isRiding, {this, [this] { DoIsRiding(); }});
    SetBtnClick(ui.m_open, {this, [this] {
      // Automatic steps end before the other sheet opens. Without a mount Open returns false and
      // the mount's own sheet stays visible.
      SetFlag(false);
      if (looks_->Open()) ShowBehindLooks(false);
    }});
    SetBtnClick(ui.m_close, {this, [this] {
      looks_->Close();
      ShowBehindLooks(true);
    }});
    SetBtnClick(ui.m_skill_button, {this, [] { OpenPanel("RidingSkillUIPanel"); }});
    SetBtnClick(ui.m_openMountPanel, {this, [] { OpenPanel("RidingEquipPanel"); }});
    SetBtnClick(ui.m_replace, {this, [this] { looks_->DoReplace(); }});
  }
  void OnStart() override {
    // Cleared before ShowMount, whose FillBar would otherwise go on with automatic steps from an
    // earlier visit.
    SetFlag(false);
    FindMount();
    if (!mount_) LogWarning("NO Horse");
    ShowMount(false);
    food_->Show();
  }
  void Register() override {
    Listen<MountRaised>({this, &RidingPanel::OnStep});
    Listen(player_, prop::MountFacadeState, {this, [this] { ShowRiding(player_->Get(prop::MountFacadeState) != 0); }});
    Listen(player_, prop::MountFacadeCfgId, {this, [this] { looks_->Refresh(); }});
    Listen(VIEW_ID_EQUIP_BAG, {this, [this] {
      ShowNeeded();
      food_->Show();
    }});
  }

  void OnDisable() override { SetFlag(false); }

  void FindMount() {  // keeps the last mount until the new one arrives
    if (Ref<NetObject> now = CurrentMount()) mount_ = now;
  }
  void ShowBehindLooks(bool on) {
    for (auto& part : behindLooks) SetActive(part, on);
  }

  // ---- stats of the mount

  void ShowMount(bool hasRisen) {
    auto row = MountRow(mount_);
    if (!row) return;
    SetText(ui.m_horseName, GetLanguageText("name_" + std::to_string(row->ID)));
    SetLanguageTextFormat(ui.m_classValue, "PanelTextTools_44", {GameItemUtil::NumberInWords(row->Color)});
    ShowLevel(*row, hasRisen);
    ShowRiding(player_->Get(prop::MountFacadeState) != 0);
    ui.m_zhu->ChangeNetObjModel(mount_, false);
    frame_.Fit(ui.m_zhu, row->ID);
  }
  // The button shows what a tap would do, so m_riding is on while the player doesn't ride.
  void ShowRiding(bool rides) {
    SetActive(ui.m_riding, !rides);
    SetActive(ui.m_disriding, rides);
  }

  // Follows the chain table from this row to the next mount. The result is null at the end of the
  // chain.
  static Row<MountAttributeCfg> NextStage(const MountAttributeCfg& row) {
    auto chain = ConfigManager::Get<MountUpCfgLoader>()->GetConfig(row.ID);
    return chain && chain->NextRankID > 0 ? ConfigManager::Get<MountAttributeCfgLoader>()->GetConfig(chain->NextRankID)
                                          : nullptr;
  }
  // Both conditions count: at MaxLevel with a next stage left, the mount can still be raised.
  bool IsHighest() const {
    auto row = MountRow(mount_);
    return row && mount_->Get(prop::Level) >= row->MaxLevel && !NextStage(*row);
  }

  void ShowLevel(const MountAttributeCfg& row, bool hasRisen) {
    const int level = mount_->Get(prop::Level);
    // At level 7 with MaxLevel 10, 10 - 7 = 3 levels remain, plus one step into the next stage if
    // there is one, so 4 is shown.
    if (level == row.MaxLevel && ConfigManager::Get<MountUpCfgLoader>()->IsMax(row.ID))
      SetText(ui.m_needLevel, GetLanguageText("EquipIntensifyPanel_30"));
    else SetLanguageTextFormat(ui.m_needLevel, "PanelTextTools_42", {row.MaxLevel - level + int(bool(NextStage(row)))});
    const MountValues now(mount_);
    SetText(ui.m_hpValue, NumberText(now.health));
    SetText(ui.m_phyAtkValue, NumberText(now.attack));
    SetText(ui.m_defValue, NumberText(now.defence));
    SetText(ui.m_speedValue, FormatNumber(now.speed, "F1"));
    ShowGains(row, level);
    ShowExperience(row, level, hasRisen);
  }
  void ShowGains(const MountAttributeCfg& row, int level) {
    // Without gains all three texts become empty, which happens at the highest level or if the
    // formula has no row.
    auto gains = IsHighest() ? nullptr : ConfigManager::Get<MountFormulaCfgLoader>()->GetConfig(row.FormulaID);
    auto more = [&](int value) { return gains ? "+" + std::to_string(value) : ""; };
    SetText(ui.m_addHp, more(gains ? gains->UpgradeValue0 : 0));
    SetText(ui.m_addPhyAtk, more(gains ? gains->UpgradeValue1 : 0));
    SetText(ui.m_addDef, more(gains ? gains->UpgradeValue2 : 0));
    for (auto& ground : {ui.hpGround, ui.phyAtkGround, ui.defGround}) SetActive(ground, !IsHighest());
    // Speed comes from the stage and not from the level, so a gain is shown at MaxLevel only. Rows
    // with 12000 and 10000 differ by 2000, shown as "+0.2".
    auto next = level >= row.MaxLevel ? NextStage(row) : nullptr;
    const int faster =
        next ? GameItemUtil::GetPropertyValue(next->AddProp3) - GameItemUtil::GetPropertyValue(row.AddProp3) : 0;
    SetText(ui.m_addSpeed, faster > 0 ? "+" + FormatNumber(float(faster) / 10000, "F1") : "");
    // Nothing is left to raise, so FillBar will find repeats_ off and send no further request.
    if (IsHighest()) SetFlag(false);
  }

  void ShowExperience(const MountAttributeCfg& row, int level, bool hasRisen) {
    const int64_t has = mount_->Get(prop::Exp),
                  needs = int64_t(FormulaParserManager::CalcFormula({{"Level", float(level)}}, row.UpgradeExp));
    // Has to be set before ShowNeeded, which reads it.
    needItem_ = row.NeedItem;
    ShowNeeded();
    ShowFace(repeats_);
    // An older run is stopped first; two at once would both move the bar and could both ask for
    // the next step.
    StopRoutine("FillBar");
    StartRoutine(FillBar(has, needs, level, hasRisen), "FillBar");
  }
  // Fills the bar up to the new share. After a new level it first fills up completely, with the old level beside it.
  // Then the next automatic step begins.
  Routine FillBar(int64_t has, int64_t needs, int level, bool hasRisen) {
    // 150 of 600 gives 0.25. Surplus experience is capped at a full bar, and a need of 0 counts as
    // full, which also avoids the division.
    const float share = needs > 0 ? std::min(1.0f, float(has) / float(needs)) : 1;
    SetTextFormat(ui.m_horseLevel, "LV.{0}", {hasRisen ? std::max(1, level - 1) : level});
    float shown = ui.m_sliderExp->value;
    if (shown >= 1) shown = 0;
    // Filling an empty bar completely takes about twenty waits of 0.02 seconds. If the bar already
    // stands above the new share, the loop is skipped and the exact values below are set at once.
    for (; shown < (hasRisen ? 1 : share); shown += 0.05f) {
      SetSlider(ui.m_sliderExp, shown);
      SetTextFormat(ui.m_horseExp, "{0}/{1}", {int64_t(shown * float(needs)), needs});
      co_await RealSeconds(0.02);
    }
    SetSlider(ui.m_sliderExp, share);
    SetTextFormat(ui.m_horseExp, "{0}/{1}", {has, needs});
    SetTextFormat(ui.m_horseLevel, "LV.{0}", {level});
    // Tested after the animation, since the player may have stopped the steps or left the panel
    // meanwhile.
    if (!repeats_ || !node->IsActive()) co_return;
    // Without the item and without automatic buying the request is still sent; an answer of
    // Nothing then ends the repetition in OnStep.
    if (CountOf(needItem_) < 1 && BuysMissing()) BuyAndAsk();
    else Ask(true);
  }

  // ---- raising the mount

  static void Ask(bool goesOn) { Send(RaiseMount{.goesOn = goesOn}); }
  Routine WaitAutoBuy(bool isAuto) {  // waits until the bought items arrive
    co_await Seconds(0.1);
    // isAuto is the state at the time of buying. A single step is sent in any case, an automatic
    // one just if repeats_ is still on after the wait.
    if (!isAuto || repeats_) Ask(true);  // the player may have stopped it meanwhile
  }
  bool BuysMissing() const { return ui.item && ui.item->state != 0; }
  void BuyAndAsk() {
    GameItemUtil::TryAutoBuyItem(needItem_, 1);
    StartRoutine(WaitAutoBuy(repeats_));
  }
  // Changes the flag and the button together, so that they can't disagree.
  void SetFlag(bool on) {
    repeats_ = on;
    ShowFace(on);
  }
  void ShowFace(bool stop) {
    SetActive(ui.m_start, !stop);
    SetActive(ui.m_stop, stop);
  }
  void ShowNeeded() {
    const auto item = GameItemUtil::GetItemMainCfg(needItem_);
    if (!item) return;
    FillSlot({ui.m_demandIcon, ui.m_demandBg, ui.m_demandFrame, ui.m_demandValue}, needItem_,
        Format("{0}/1", {CountOf(needItem_)}));
    SetText(ui.m_demandName, item->Name);
  }
  void TellWhatIsMissing() {
    GameItemUtil::ShowSystemMessageByLanguage("BeautyPanel_7");
    TipsUtil::OnlyShowTipsByID(needItem_);
  }

  void DoDomestication() {
    if (!mount_ || IsHighest()) return;  // the shop would sell food that the mount doesn't need
    // Without the item, either one is bought and the step follows, or the player is told what is
    // missing.
    if (CountOf(needItem_) < 1) return BuysMissing() ? BuyAndAsk() : TellWhatIsMissing();
    // A single step also ends a running series.
    SetFlag(false);
    Ask(false);
  }
  void DoAutomation() {
    if (!mount_ || IsHighest()) return;
    if (CountOf(needItem_) > 0) {
      // repeats_ still has its old value here, so the button keeps its look until the answer leads
      // to ShowExperience.
      ShowFace(repeats_);  // OnStep changes the look of the button
      repeats_ = true;
      Ask(true);
    } else if (BuysMissing()) {
      // Set before BuyAndAsk, which passes the flag on to WaitAutoBuy.
      repeats_ = true;
      BuyAndAsk();
    } else {
      TellWhatIsMissing();
    }
  }

  void OnStep(const MountRaised& raised) {
    if (!node->IsActive()) return;  // opening the panel shows the current state anyway
    // The order matters, because these values are compared with the number in the message.
    enum { Nothing, Experience, Level, Stage };
    constexpr int gains = 30000101, rises = 8000087;
    const int result = raised.result;
    if (result == Nothing) SetFlag(false);  // also if the shop sold nothing, for lack of gold
    // A new stage can come with another mount object, so it is fetched before its row is read.
    if (result == Stage) FindMount();
    auto row = MountRow(mount_);
    if (!row) return;
    if (result == Experience) {
      PlayAudio(gains);
      ShowExperience(*row, mount_->Get(prop::Level), false);
    }
    if (result == Level) ShowLevel(*row, true);
    // ShowMount calls ShowLevel itself, so a new stage needs no separate call. Passing true lets
    // the bar fill up completely first.
    if (result == Stage) ShowMount(true);
    if (result == Level || result == Stage) PlayUIEffect(rises, ui.effect, SortTypeEnum::FRONT, true);
  }

  // ---- riding, looks and food

  void DoIsRiding() {
    const bool rides = player_->Get(prop::MountFacadeState) != 0;
    // Shows the expected state before the answer. In a fight the button stays as it is for a
    // player on foot, though the request is still sent; the listener on MountFacadeState sets the
    // final look when the property changes.
    ShowRiding(!rides && !player_->Get(prop::FightState));  // players can't mount in a fight
    Send(RideMount{.rides = !rides});
  }
  void StopRaising() { SetFlag(false); }
  void OnClickEvent() { TipsUtil::OnlyShowTipsByID(needItem_); }
  void ChooseExterior(int, Ref<Node> cell) { looks_->Choose(cell); }
  void OnImageClick(int, Ref<Node> place) { food_->Tap(place); }
  void OnMountClickEvent(int, Ref<Node> up) { food_->Tap(up); }
};
REGISTER(RidingPanel);
