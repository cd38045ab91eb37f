/*
 * Connects the fight buttons with their helpers and keeps them in step with the player's
 * properties and records. Init collects the nodes and cells and hands them to autoFight_ and
 * styles_. Register subscribes to the changes and fills the skill buttons, so it needs the cells
 * from Init. OnSetSkillOperation rebuilds those buttons from the player's skill bar whenever the
 * bar, the style or the skill view changes. A newly added skill takes a detour: FlyIn stores it in
 * info_, and OnTweenFinished hands it over for its animation. OnUpdate runs the timers of
 * auto-fight, styles and the kill counter.
 */
#include "core/ask.h"
#include "core/config/system_cfg.h"
#include "core/open_with.h"
#include "entity/registry/entity_manager.h"
#include "hud/fight/auto_fight.h"
#include "hud/fight/style_switch.h"
#include "hud/fight/target_switch.h"
#include "hud/prompts/better_equipment.h"
#include "hud/skills/add_skill_info.h"
#include "hud/skills/dual_touch_utils.h"
#include "hud/skills/skill_cells.h"
#include "login/platform/platform_manager.h"
#include "net/cross_controller.h"
#include "net/network_manager.h"
#include "net/things_in.h"
#include "play/input/input_manager.h"
#include "play/state/scene_data_manager.h"
#include "records/fights.h"
#include "records/gains.h"
#include "records/guild.h"
#include "records/letters.h"
#include "records/red_points.h"
#include "records/skills.h"
#include "records/things.h"
#include "services/change_strong.h"
#include "tables/equipment.h"
#include "tables/rules.h"
#include "tables/scene_kind.h"
#include "tables/skills.h"
#include "tables/tricks.h"
#include "things/bag_choice.h"
#include "things/gear_values.h"
#include "things/worn_things.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/motion/on_show.h"
#include "ui/motion/simple_tween.h"
#include "ui/panel.h"

// The fight controls: the stick on the left and the skills on the right. Around them are the buttons for auto-fight,
// the next enemy and the other fighting styles.

struct DualTouchPanelManifest {
  WIDGET(Rect, joyStick);
  WIDGET(Rect, right_buttons);
  WIDGET(TriggerListener, m_intensify_button);
  WIDGET(Rect, mailTransform);
  WIDGET(Rect, icon);
  WIDGET(Rect, icon1);
  WIDGET(Rect, image1);
  WIDGET(Rect, image2);
  WIDGET(Rect, image11);
  WIDGET(Rect, image12);
  WIDGET(Text, min_exp_num);
  WIDGET(Rect, min_exp_stauw);
  WIDGET(Rect, autoLabel);
  WIDGET(Rect, momentHandLabel);
  WIDGET(Rect, hit);
  WIDGET(Rect, content);
  WIDGET(Rect, giveEquip);
};

class DualTouchPanel : public UIBase {
  FIELD(Ref<Node>, autoAttack);    // shown during auto-fight
  FIELD(Ref<Node>, escortAttack);  // shown during an escort
  FIELD(Ref<Node>, m_autoAttack);
  FIELD(Ref<Node>, m_changeSkill);
  FIELD(Refs<SImage>, m_factionIcon);
  FIELD(Ref<Node>, m_rightSet);
  FIELD(Ref<Node>, m_fly);
  FIELD(Ref<Node>, m_tips);
  FIELD(Ref<Text>, time);
  FIELD(Ref<Text>, time1);

  DualTouchPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  std::vector<Ref<DualTouchSkillCell>> skillCells_;
  Ref<DualTouchNormalSkillCell> normalCell_;
  AutoFight autoFight_;
  StyleSwitch styles_;
  TargetSwitch targets_;
  Ref<AddSkillInfo> info_;
  Ref<NetView> skills_, bag_;     // the views whose changes it follows
  double showLinkKillTime_ = 0;
  struct GiveEquipInfo {
    int id, count;
  };
  std::map<int, GiveEquipInfo> giveEquipDic_;  // by level

  void Init() override {
    CrossControllerManager::CheckCrossController(node);
    ReadManifest(ui);
    constexpr int news = 8000096;
    for (Ref<Node> button : {ui.m_intensify_button->node, ui.mailTransform->node})
      PlayUIEffect(news, {button, "effect"});
    SetBtnClick(ui.m_intensify_button, {this, &DualTouchPanel::SendShowChangeStrong});
    // Entries are separated by semicolons and hold level, item and count. For example,
    // "10,2001,1;20,2002,3" gives level 10 one piece of item 2001 and level 20 three of item 2002.
    // An entry without exactly three parts is skipped, and a repeated level keeps its last entry.
    const std::string gifts = SystemValue("NewPlayerWelfare", "EquipGive");
    for (std::string_view entry : Split(gifts, ';'))
      if (auto parts = Split(entry, ','); parts.size() == 3)
        giveEquipDic_[ParseInt(parts[0])] = {ParseInt(parts[1]), ParseInt(parts[2])};
    // Slot 0 is the normal attack and slots 1 to 6 are the skills. A missing button is skipped, so
    // skillCells_ may be shorter than six and the cells after the gap move up by one.
    for (int slot = 0; slot <= 6; ++slot) {
      Ref<Node> button = GetTargetNode(Format("right/skill_{0}", {slot}));
      Ref<LoopViewPoolCell> cell = button ? button->Get<LoopViewPoolCell>() : nullptr;
      if (!cell) continue;
      cell->Begin();
      if (slot == 0) normalCell_ = cell.As<DualTouchNormalSkillCell>();
      else skillCells_.push_back(cell.As<DualTouchSkillCell>());
    }
    styles_.icons = m_factionIcon;
    styles_.times = {time, time1};
    styles_.signs = {ui.icon->node, ui.icon1->node};
    styles_.pictures = {ui.image1->node, ui.image2->node, ui.image11->node, ui.image12->node};
    autoFight_.begin = GetTargetNode("right/automation/image");
    autoFight_.cancel = GetTargetNode("right/automation/cancel");
    autoFight_.runs = ui.autoLabel->node;
    autoFight_.interrupted = ui.momentHandLabel->node;
    autoFight_.fights = autoAttack;
    autoFight_.escorts = escortAttack;
    // Auto-fight resumes through the same handler as a tap, so the same checks apply to both.
    autoFight_.press = {this, [this] { OnAutoMation(); }};
    // On a screen with a notch each child moves 50 units to the left, so one at x = -80 ends at
    // -130. The container itself stays where it is.
    if (PlatformManager::Instance()->IsNotchScreen)
      for (auto& child : ui.right_buttons->node->Children())
        child->GetRect()->SetAnchoredPosition(child->GetRect()->AnchoredPosition() - Vec2(50, 0));
  }

  void OnStart() override {
    SetGiveEquipInfo();
    ShowMail();
    InitContributionRecDataList();
  }

  void Register() override {
    using enum GameEventTypes;
    Listen(EnterScene, {this, &DualTouchPanel::OnEvent});
    Listen(NetViewAdd, {this, &DualTouchPanel::OnEvent});
    Listen(MainUIReady, {this, &DualTouchPanel::OnMainUIReady});
    Listen(StartSmart, {this, &DualTouchPanel::OnStartSmart});
    Listen(StopSmart, {this, &DualTouchPanel::OnStopSmart});
    Listen(OpenPanellevelone, {this, &DualTouchPanel::OnHidden});
    Listen(player_, {this, &DualTouchPanel::OnPlayerChanged});
    Listen<SkillBar>(player_, {this, &DualTouchPanel::OnSetSkillOperation});
    Listen<StylesInUse>(player_, {this, [this] { styles_.ShowSlots(); }});
    Listen<StrengthOffers>(player_, {this, &DualTouchPanel::OnWorkChanged});
    Listen<Letters>(player_, {this, &DualTouchPanel::ShowMail});
    Listen<RedPointStates>(player_, {this, &DualTouchPanel::CheckChangeStrongShow});
    // Forgetting the views makes the next OnSetSkillOperation, and the next tap on auto-fight,
    // subscribe to them again.
    skills_ = bag_ = nullptr;
    OnSetSkillOperation();
  }
  void Destroy() override {
    for (auto& cell : skillCells_) cell->UnInitCell();
  }

  void OnPlayerChanged(Ref<NetObject>, const std::string& name, const Variant&, const Variant& now) {
    const bool isShown = player_->GetPropBool(prop::FacadePlayerClone);  // another screen changes the player's clothes
    // While the property for the clothes is set, a change of Faction isn't a real change of style,
    // so styles_ isn't told.
    if (name == prop::Faction && !SceneDataManager::IsCreateRole() && !isShown) styles_.OnStyleChanged(now.GetInt());
    if (name == prop::TransferProfessionLevel || name == prop::Prof || name == prop::Faction) OnSetSkillOperation();
    if (name == prop::LinkKill) ShowLinkKill(now.GetInt());
    if (name == prop::Level || name == prop::CurEquipGiveLevel) SetGiveEquipInfo();
  }
  void OnWorkChanged(Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int, int, const Variant&) {
    // The work panel opens and closes by the number of rows, which a changed value leaves as it
    // is.
    if (change == NetObjectRecordChangeTypes::SetValue) return;
    InitContributionRecDataList();
  }

  void OnUpdate() override {
    autoFight_.Update();
    styles_.Update();
    // Every new kill renews showLinkKillTime_, so the counter disappears three seconds after the
    // last one.
    if (ui.hit->node->IsActive() && FrameClock::Now() - showLinkKillTime_ >= 3) ShowHit(false);
  }

  // ---- skill buttons

  void OnEvent(GameEventTypes, QuickVarList&) { OnSetSkillOperation(); }
  void OnSkillsChanged(Ref<NetView>, NetViewChangeTypes, int, int, Ref<NetObject>) { OnSetSkillOperation(); }

  // Rebuilds all skill buttons from scratch, so it can be called on any change and as often as
  // needed. It does nothing until both the player's entity and the skill view exist.
  void OnSetSkillOperation() {
    Ref<NetView> view = NetObjectManager::GetView(VIEW_ID_SKILL_CONTAINER);
    if (!EntityManager::MainPlayer() || !view) return;
    // Subscribes only when the view differs from the remembered one. Otherwise each refresh would
    // add another listener, and each listener would cause another refresh.
    if (std::exchange(skills_, view) != view) Listen(view, {this, &DualTouchPanel::OnSkillsChanged});
    const int style = player_->Get(prop::Faction);
    int added = SceneDataManager::GetAddSkillID();
    // All cells are released first, because those beyond the filled places, and the one that waits
    // for a flying skill, aren't set up again below.
    for (auto& cell : skillCells_) cell->UnInitCell();
    const SkillBar bar = SkillBar::Of(player_)[0];
    // The smallest of the three sizes keeps the loop inside each of them: with 6 cells, 8 entries
    // on the bar and 5 columns in the record, 5 places are filled. Without a row in the record
    // there are none.
    const size_t places = SkillBar::Of(player_).Count() == 0
        ? 0
        : std::min({skillCells_.size(), bar.skill.size(), size_t(player_->GetRecordColumnNum(SkillBar::Record))});
    for (size_t i = 0; i < places; ++i) {
      const int skill = bar.skill[i];
      if (skill != 0 && skill == added) {
        // The skill has found its button on the bar, so the last line of this method mustn't send
        // it to the other panel as well.
        added = 0;
        FlyIn(skill, skillCells_[i]->node->Get<Rect>(), {this, &DualTouchPanel::OnAddSkillAnimFinished});
        // Its cell stays without a skill for now. OnAddSkillAnimFinished sets it up when the
        // animation reports back.
        OnTweenFinished();
      } else {
        SetActive(skillCells_[i], skill != 0);
        if (skill != 0) skillCells_[i]->InitCell(skill, false, style);
      }
    }
    const Row<TricksMainCfg> row = ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(style);
    if (!row) return;
    if (normalCell_) normalCell_->InitCell(row->AttackList, style);
    // The added skill isn't on the bar, so its target is a button of another panel, and there is
    // no cell to set up afterwards. It is only stored here; OnMainUIReady hands it over after its
    // own refresh.
    if (added > 0) FlyIn(added, AskPanel<Ref<Rect>>("CityFunctionIconUIPanel", "GetSkillBtnRect"), {});
  }

  // Lets a new skill fly to its button, but not in an instance.
  void FlyIn(int skill, Ref<Rect> target, Callback<void(Ref<Rect>, int, bool)> onFinish) {
    // Nothing moves yet. A request that is still waiting is replaced by the new one.
    info_ = New<AddSkillInfo>();
    info_->skillID = skill;
    info_->target = std::move(target);
    info_->onFinish = std::move(onFinish);
  }
  void OnTweenFinished() {
    // The exchange empties info_, so a skill flies once however often this is called. In an
    // instance the request stays stored for a later call.
    if (info_ && !IsFBScene()) SceneDataManager::OnAddSkillAnim(std::exchange(info_, nullptr));
  }
  void OnAddSkillAnimFinished(Ref<Rect> target, int skill, bool isLock) {
    Ref<DualTouchSkillCell> cell = target ? target->node->Get<DualTouchSkillCell>() : nullptr;
    if (!cell) return;
    SetActive(cell, true);
    // The style is read now and not when the flight began, since it may have changed in between.
    cell->InitCell(skill, isLock, player_->Get(prop::Faction));
  }

  OPERATION(GetAllSkillCell);  // adds them to the arguments
  OPERATION(GetNorSkillCell);
  void GetAllSkillCell(QuickVarList& args) {
    for (auto& cell : skillCells_) args.AddObject(cell);
  }
  void GetNorSkillCell(QuickVarList& args) { args.AddObject(normalCell_); }
  OPERATION(GetDefenseSkillCell);  // adds the button of the guard skill
  void GetDefenseSkillCell(QuickVarList& args) {
    constexpr int defenseSkill = 5422;
    // A cell without a skill has no Cfg and is passed over. If the guard skill isn't on the bar,
    // nothing is added and the caller finds no cell.
    for (auto& cell : skillCells_)
      if (cell->Cfg() && cell->Cfg()->ID == defenseSkill) return args.AddObject(cell);
  }

  // ---- for other panels

  OPERATION(HideSkillUI);
  OPERATION(ShowSkillUI);
  OPERATION(ChangeJoyStick);
  OPERATION(SetChangeSkill);
  OPERATION(SetJoyTipState);
  OPERATION(SetFaction);
  OPERATION(SetFly);
  OPERATION(showExp);
  OPERATION(IsTimer);  // adds whether the player must wait before changing the style
  static void PlayShow(const Ref<Node>& frame) {
    if (auto show = frame ? frame->Get<ReplayTweenOnShow>() : nullptr) show->Replay();
  }
  static void ShowFrame(const Ref<Node>& frame, bool isShown) {
    // The frame is switched on before its animation replays. Hiding has no animation.
    SetActive(frame, isShown);
    if (isShown) PlayShow(frame);
  }
  void HideSkillUI() {
    SetActive(ui.right_buttons, false);
    SetActive(Intensify(), false);
  }
  void ShowSkillUI() {
    ShowFrame(ui.right_buttons->node, true);
    // HideSkillUI hides this button without conditions, so showing it again has to check whether
    // there is anything to offer and whether the battle panel is open.
    if (HasChangeStrong()) SetActive(Intensify(), !GetPanel("MakinoBattlePanel"));
  }
  void ChangeJoyStick(bool isShown) {
    SetActive(ui.joyStick, isShown);
    SetActive(m_autoAttack, false);
  }
  void SetChangeSkill(bool isShown) { SetActive(m_changeSkill, isShown); }
  void SetJoyTipState(bool isShown) { SetActive(m_tips, isShown); }
  void SetFaction(bool isShown) { ShowFrame(m_rightSet, isShown); }
  void SetFly(bool isShown) { ShowFrame(m_fly, isShown); }
  void showExp(const std::string& amount) {
    // An empty amount hides the display and leaves the old text in it.
    SetActive(ui.min_exp_stauw, !amount.empty());
    if (!amount.empty()) SetText(ui.min_exp_num, amount);
  }
  void IsTimer(QuickVarList& args) { args.AddBool(styles_.IsTimer()); }

  void OnHidden(GameEventTypes, QuickVarList& args) {  // the player stops moving when a screen covers the world
    // The event names a panel, and only this panel's own name counts.
    if (const auto [panel] = ArgumentsAs<std::string>(args); panel != node->name) return;
    for (auto axis : {InputManager::touchXAxisName, InputManager::touchYAxisName}) InputManager::UpdateAxis(axis, 0);
  }

  // ---- auto-fight

  void OnMainUIReady(GameEventTypes, QuickVarList&) {
    // The order matters: this refresh may store a new skill in info_, which the next call hands
    // over.
    OnSetSkillOperation();
    OnTweenFinished();
    CheckChangeStrongShow();
    PlayShow(ui.right_buttons->node);
    // In a preparation scene auto-fight must not start by itself. Elsewhere it starts at once in
    // PVP_ARENA and after three seconds in RankArena.
    if (SceneDataManager::IsPrepareScene(NetObjectManager::Scene())) return;
    const EventDefine kind = GameItemUtil::GetCloneCommon();
    if (kind == EventDefine::PVP_ARENA) AutoFight::Begin();
    if (kind == EventDefine::RankArena) autoFight_.BeginLater();
  }

  HANDLER(OnAutoMation);
  void OnAutoMation() {
    if (!EntityManager::MainPlayer() || DualTouchUtils::IsNoClickState()) return;
    Ref<NetView> view = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
    // The bag is followed from the first tap on auto-fight that gets this far, and again if its
    // view is replaced. OnBagChanged therefore runs only after bag_ has been set.
    if (view && std::exchange(bag_, view) != view) Listen(view, {this, &DualTouchPanel::OnBagChanged});
    autoFight_.Touch();
  }
  void OnStartSmart(GameEventTypes, QuickVarList& args) { autoFight_.OnStart(args); }
  void OnStopSmart(GameEventTypes, QuickVarList& args) { autoFight_.OnStop(args); }

  OPERATION(ChangeAutoToTemporary);  // the player interrupts auto-fight for a moment
  OPERATION(SetAutoMationLabelChange);  // the player steers during auto-fight
  OPERATION(ResetAutoLabelText);
  void ChangeAutoToTemporary() { autoFight_.TakeHand(); }
  void SetAutoMationLabelChange() {
    // Only the text changes here. Unlike TakeHand, this leaves auto-fight running and plans no
    // resumption.
    if (Ref<PlayerEntity> player = EntityManager::MainPlayer(); player && player->HasSmart()) autoFight_.ShowHand(true);
  }
  void ResetAutoLabelText() { autoFight_.ShowHand(false); }

  void OnBagChanged(Ref<NetView>, NetViewChangeTypes change, int slot, int, Ref<NetObject>) {
    const Ref<PlayerEntity> player = EntityManager::MainPlayer();
    // Selling waits until a piece lands in the last place of the bag: with a capacity of 50, that
    // is slot 49 or above. It also needs auto-fight to be running, so nothing is sold while the
    // player fights by hand.
    if (change == NetViewChangeTypes::Add && slot >= bag_->Capacity() - 1 && player && player->HasSmart())
      SendWith<SellThings>(ThingsIn(VIEW_ID_EQUIP_BAG, &DualTouchPanel::MaySell));
  }
  // True for pieces of another profession, and for those no better than the piece that they would replace. Pieces with
  // gems or rerolled stats are never sold.
  static bool MaySell(const Ref<NetObject>& thing) {
    const Row<EquipMainCfg> piece = FindPiece(thing->ConfigID());
    // These conditions hold for every piece, so they come before the question of profession, which
    // can already answer yes.
    if (!piece || piece->CanAutomaticSell == 0 || !GameItemUtil::CanEquipEat(thing)) return false;
    if (!BetterEquipment::IsForPlayer(thing)) return true;
    const bool hasGrade = GradeOf(thing) > 0;  // otherwise the server hasn't sent it yet
    return hasGrade && GameItemUtil::IsPlayerEquip(thing->ConfigID()) && BetterEquipment::IsSpare(thing);
  }

  HANDLER(TargetSelect);
  void TargetSelect() { targets_.Next(); }

  // ---- fighting styles

  HANDLER(OnRightSet);
  HANDLER(OnExit);
  HANDLER(OnChangeFaction);
  HANDLER(OnFlyChange);
  HANDLER(OnSkillWithRecruitPanelBtnClick);
  void OnRightSet() {
    ShowStyles(true);
    // The slots are refreshed on opening, after their frame has become visible.
    styles_.ShowSlots();
  }
  void OnExit() { ShowStyles(false); }
  // The list of styles and the skill buttons take turns: showing one hides the other.
  void ShowStyles(bool show) {
    SetFaction(show);
    SetActive(ui.right_buttons, !show);
  }
  void OnChangeFaction(int, Ref<Node> slot) {
    // During the creation of a role the style is only tried out, and auto-fight then begins by
    // itself after a delay. Otherwise the list closes only if styles_ accepts the choice, and
    // stays open for another one if not.
    if (SceneDataManager::IsCreateRole()) {
      Send(TryStyle{});
      CallLater(1, {this, [] { AutoFight::Begin(); }});
    } else if (styles_.Choose(KeyOf(slot))) {
      ShowStyles(false);
    }
  }
  void OnSkillWithRecruitPanelBtnClick() { OpenPanel("SkillSelectPanel", UILAYER::NORMAL, {"SkillWithRecruitPanel"}); }
  void OnFlyChange() {
    if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->StopMove();
  }

  // ---- kills in a row

  void ShowHit(bool isShown) {  // without digits at first
    // Digits of an earlier, longer number would otherwise remain: after 12, a count of 3 would
    // still show the 2 in second place.
    for (auto& digit : ui.content->node->Children()) digit->SetActive(false);
    SetActive(ui.hit, isShown);
  }
  void ShowLinkKill(int count) {
    const std::string kinds = SystemValue("EvenKill", "RuleType"),
                      kind = std::to_string(int(GameItemUtil::GetCloneCommon()));
    // Whole entries are compared, so kind 5 matches the list "3,5" but not "3,15". Counts below 1
    // show nothing, and a counter already on the screen runs out by its timer.
    if (count < 1 || !std::ranges::count(Split(kinds, ','), kind)) return;
    ShowHit(true);
    const std::string digits = std::to_string(count);
    // Digits are placed from the left: a count of 25 puts fight_2 on number_0 and fight_5 on
    // number_1. A digit without a node of its own is left out.
    for (size_t i = 0; i < digits.size(); ++i)
      if (Ref<Node> digit = ui.content->node->Find(Format("number_{0}", {int(i)}))) {
        SetPhoto(digit, std::string("fight_") + digits[i]);
        digit->SetActive(true);
      }
    if (Ref<SimpleTween> tween = ui.hit->node->Get<SimpleTween>()) {
      // The counter swells to one and a half times its size and returns. Reset makes it start over
      // when the next kill comes during the animation.
      tween->SetTweenScale({Vec2(1), Vec2(1.5f), Vec2(1)});
      tween->Reset();
      tween->Play();
    }
    showLinkKillTime_ = FrameClock::Now();
  }

  // ---- mail

  OPERATION(ShowMail);
  void ShowMail() {
    // One letter whose read column is 0 is enough to show the button.
    const bool isUnread = Letters::Has(player_, &Letters::read, 0);
    SetActive(ui.mailTransform, isUnread && !GetPanel("MakinoBattlePanel"));
  }
  HANDLER(ClickMailBtn);
  void ClickMailBtn() {
    if (CrossControllerManager::CrossDisabled()) return;
    OpenWith("FriendSelectPanel", "SelectMailBtn");
  }

  // ---- ways to become stronger

  Ref<Node> Intensify() { return GetTargetNode("right/intensify"); }
  static bool HasChangeStrong() { return !ChangeStrongManager::CheckChangeStrong().empty(); }
  void CheckChangeStrongShow() {
    const bool hasWays = HasChangeStrong();
    // Without that panel the button is left as it is, whether shown or hidden.
    if (!GetPanel("CityFunctionIconUIPanel")) return;
    if (!hasWays || AskPanel<bool>("CityFunctionIconUIPanel", "IsDownInfoVisible")) SetActive(Intensify(), false);
    else if (!CrossControllerManager::CrossHide(Intensify())) SetActive(Intensify(), true);
  }
  void SendShowChangeStrong() {
    if (HasChangeStrong() && !GetPanel("ChangeStrongPanel")) OpenPanel("ChangeStrongPanel");
  }

  // ---- equipment for new players

  const GiveEquipInfo* Gift() {
    // The property holds the level of the gift that is due, which is the key in giveEquipDic_. The
    // pointer leads into the map and stays valid because the map is filled only in Init. Null
    // means that no gift belongs to this level.
    auto found = giveEquipDic_.find(player_->Get(prop::CurEquipGiveLevel));
    return found == giveEquipDic_.end() ? nullptr : &found->second;
  }
  bool MayTakeGift() { return player_->Get(prop::Level) >= player_->Get(prop::CurEquipGiveLevel); }
  void SetGiveEquipInfo() {
    const GiveEquipInfo* gift = Gift();
    SetActive(ui.giveEquip, gift);
    if (!gift) return;
    const Ref<Node> card = ui.giveEquip->node;
    // The card appears before the gift can be taken: at level 18 with a gift for level 20, it
    // shows the item and the required level but no "get". OnPlayerChanged calls this again when
    // either level changes.
    SetActive({card, "get"}, MayTakeGift());
    SetLanguageTextFormat(
        {card, "describe"}, SystemValue("NewPlayerWelfare", "GiveTip"), {player_->Get(prop::CurEquipGiveLevel)});
    SetText({card, "name"}, GameItemUtil::GetItemName(gift->id));
    FillSlot({card, "photo", "tupianbeijing", {}, "value"}, gift->id, gift->count);
  }
  HANDLER(GiveEquipClick);
  HANDLER(ClickGetGiveEquip);
  void GiveEquipClick() {
    if (Gift()) TipsUtil::OnlyShowTipsByID(Gift()->id);
  }
  void ClickGetGiveEquip() {
    // The level is checked again at the tap, before the request goes to the server.
    if (MayTakeGift()) Send(TakeNewcomerGift{});
  }

  // ---- players who offer their strength; the work panel reads them from the record

  void InitContributionRecDataList() {
    constexpr const char* work = "CityTheWorkUiPanel";
    // Without offers an open panel is closed, and a closed one stays closed.
    if (StrengthOffers::Of(player_).Count() == 0) {
      if (GetPanel(work)) ClosePanel(work);
      return;
    }
    // Scenes with this property don't get the panel, but one that is already open can still be
    // closed above.
    if (NetObjectManager::Scene()->HasProperty(prop::_TransmittalExpScene)) return;
    if (!GetPanel(work)) OpenPanel(work);
    // Called after OpenPanel, so that a panel just opened and one that was open before both read
    // the record anew.
    CallPanel(work, "ShowWork");
  }
};
REGISTER(DualTouchPanel);
