/*
 * Shows the main player's state and keeps it current in three ways. OnStart draws everything once,
 * the listeners from Register redraw only the part that a change belongs to, and OnUpdate polls
 * what is not listened to here, such as the network, the download and the device. Init has to run
 * first, because it reads the widgets and attaches the helper components for digits, PK modes and
 * buff icons. The list of passive skills is built from the buff icons on screen, so the icons are
 * refilled before it.
 */
#include "combat/requests/behavior_buffer_manager.h"
#include "core/update/download_manager.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "hud/revival/check_can_relive.h"
#include "hud/role/buff_icons.h"
#include "hud/role/debuff_times.h"
#include "hud/role/device_readouts.h"
#include "hud/role/pk_modes.h"
#include "hud/role/power_digits.h"
#include "hud/role/scene_steps.h"
#include "hud/role/skill_banner.h"
#include "hud/role/vitals.h"
#include "login/platform/platform_manager.h"
#include "properties/role.h"
#include "records/events.h"
#include "records/player_records.h"
#include "play/input/input_manager.h"
#include "play/state/scene_data_manager.h"
#include "records/buffs.h"
#include "records/tasks.h"
#include "services/open_functions.h"
#include "tables/named.h"
#include "tables/roles.h"
#include "tables/rules.h"
#include "tables/scene_kind.h"
#include "tables/scenes.h"
#include "ui/buttons/locked_functions.h"
#include "ui/effects/ui_effect.h"
#include "ui/motion/on_show.h"
#include "ui/openings/bag.h"
#include "ui/panel.h"

struct CityRoleUIPanelManifest {
  WIDGET(SImage, userImg);
  WIDGET(Slider, hpSlider);
  WIDGET(Slider, mpSlider);
  WIDGET(Slider, shieldSlider);
  WIDGET(Rect, shieldMax);
  WIDGET(Rect, shieldFillArea);
  WIDGET(Slider, expSlider);
  WIDGET(Rect, expAddEffectTrans);
  WIDGET(Slider, batteryLevelSlider);
  WIDGET(TriggerListener, ridBtn);
  WIDGET(TriggerListener, userBtn);
  WIDGET(SImage, wifiImg);
  WIDGET(Text, timeText);
  WIDGET(Text, fpsText);
  WIDGET(Text, fgText);  // shown on a mobile network
  WIDGET(Text, userNameText);
  WIDGET(Text, hpValueText);
  WIDGET(Text, mpValueText);
  WIDGET(Text, levelText);
  WIDGET(Rect, topLevelImage);
  WIDGET(Text, m_relationTxt);  // the player's PK mode
  WIDGET(LoopVerticalScrollView, m_modeSelectScrollView, CityPanelRelationCell);
  WIDGET(Rect, m_modeSelect);
  WIDGET(LoopHorizontalScrollView, m_fightPowerScrollView, CityPanelFightPowerCell);
  WIDGET(LoopViewPool, m_bufferPool, CityPanelBufferCell);
  WIDGET(Rect, m_bufferParent);
  WIDGET(Slider, m_downLoadSlider);
  WIDGET(Text, m_downLoadText);
  WIDGET(TriggerListener, m_downLoadBtn);
  WIDGET(TriggerListener, marriageBtn);
  WIDGET(Rect, heartEffect);
  WIDGET(TriggerListener, makioBtn);
  WIDGET(TriggerListener, m_gather);
  WIDGET(TriggerListener, m_ExpJadeBtn);
  WIDGET(Rect, anonymousBtn);
  WIDGET(Text, passiveText);
  WIDGET(TriggerListener, topStrong);
};

// The player's own corner of the main screen: portrait, health and strength, buffs and PK mode. It also has things that
// fit nowhere else, such as mounting after some steps, and the question how a defeated player wants to go on.
class CityRoleUIPanel : public UIBase {
  FIELD(Refs<Node>, m_buffTra);  // large countdowns of debuffs, by category from 1 on
  FIELD(Ref<Node>, m_skillBg);  // the banner of the great skills, see SkillBanner
  FIELD(Refs<Node>, m_moji);
  FIELD(Refs<Node>, m_skillTra);

  static constexpr const char* buffTips = "BuffTipsPanel";
  static constexpr const char* passiveTips = "BuffDescriptionUIPanel";

  CityRoleUIPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  Ref<PowerDigits> digits_;
  Ref<PkModes> modes_;
  Ref<BuffIcons> buffs_;
  DebuffTimes debuffs_;
  SkillBanner banner_;
  SceneSteps steps_;
  DeviceReadouts device_;
  AutoMount mount_;
  // Far enough in the past that the first call of UpdateNetworkDisplay does not wait.
  double networkTime_ = -10;
  // No real percentage equals -1, so the first one is always written.
  int progress_ = -1;  // of the download, in percent
  std::vector<int> passiveSkillID_;  // all passive skills and buffs of the player

  int Prop(std::string_view name) const { return player_->GetPropInt(name); }

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_gather, {this, &CityRoleUIPanel::GatherClick});
    // If a widget is absent, its helper stays null. That is why digits_ and buffs_ are tested
    // before use.
    if (ui.m_fightPowerScrollView) digits_ = ui.m_fightPowerScrollView->node->GetOrAdd<PowerDigits>();
    if (ui.m_modeSelect) modes_ = ui.m_modeSelect->node->GetOrAdd<PkModes>();
    if (ui.m_bufferParent) buffs_ = ui.m_bufferParent->node->GetOrAdd<BuffIcons>();
    debuffs_.slots = m_buffTra;
    banner_.SetUp(m_skillBg, m_moji, m_skillTra);
  }

  void OnStart() override {
    ShowLocks(uiName);
    // The listener reports only changes, so a player who is already dead when the panel opens
    // needs this check.
    if (Prop("Dead") != 0) CheckCanRelive();
    ShowName();
    ShowHealth(ui.hpSlider, ui.hpValueText, *player_);
    ShowStrength(ui.mpSlider, ui.mpValueText, *player_);
    SetShieldInfo();
    SetLevelInfo();
    SetExpInfo();
    if (buffs_) buffs_->Fill(ui.m_bufferPool);
    if (modes_) modes_->Fill(ui.m_modeSelectScrollView);
    PkModes::ShowMode(ui.m_relationTxt);
    SetMarriageBtnState();
    SetMakioBtnState();
    // There is no earlier value yet; 0 makes RefreshPlayerFightPower treat this as the first
    // display.
    RefreshPlayerFightPower(0, player_->Get(prop::FightPower));
    ShowExpJadeHint();
    const int event = NetObjectManager::Scene()->Get(prop::EventID);
    steps_.Find(node, event);
    ShowAnonymous();
    GetPassiveSkillID();
    CallLater(1, {this, &CityRoleUIPanel::GetPassiveSkillID});  // the skills arrive a little later
  }

  void Register() override {
    Listen(player_, {this, &CityRoleUIPanel::OnPlayerChanged});
    Listen<Buffs>(player_, {this, &CityRoleUIPanel::OnBufferRecordChange});
    Listen(VIEW_ID_PASSIVE_CONTAINER, {this, &CityRoleUIPanel::GetPassiveSkillID});
    Listen(GameEventTypes::BeginSkill, {this, &CityRoleUIPanel::OnBeginSkillEvent});
    // In a boss scene the panel requests this mode by itself, without a click in the list of
    // modes.
    if (SceneDataManager::IsBossScene()) Send(ChooseFoes{.mode = int(PK_MODE::PK_MODE_FRIEND)});
  }

  // The first matching name wins. Both Level and TransferProfessionLevel redraw the level, because
  // its display depends on the two together. Dead calls CheckCanRelive in either direction, since
  // that function returns by itself when the player is alive.
  void OnPlayerChanged(Ref<NetObject>, const std::string& name, const Variant& before, const Variant& now) {
    if (IsOfHealth(name)) ShowHealth(ui.hpSlider, ui.hpValueText, *player_);
    else if (IsOfStrength(name)) ShowStrength(ui.mpSlider, ui.mpValueText, *player_);
    else if (name == prop::PKMode) PkModes::ShowMode(ui.m_relationTxt);
    else if (name == prop::Name) ShowName();
    else if (name == prop::ShieldValue || name == prop::ShieldValMax) SetShieldInfo();
    else if (name == prop::Level) {
      PlayAudio(30000094);
      SetLevelInfo();
      SetMakioBtnState();
    } else if (name == prop::TransferProfessionLevel) SetLevelInfo();
    else if (name == prop::PlayerExp) SetExpInfo();
    else if (name == prop::FightPower && !SceneDataManager::IsCreateRole())
      RefreshPlayerFightPower(before.GetInt64(), now.GetInt64());
    else if (name == prop::Dead) CheckCanRelive();
    else if (name == prop::ExpJadeRed) ShowExpJadeHint();
    else if (name == prop::Anonymous) ShowAnonymous();
  }

  void OnUpdate() override {
    device_.Update(ui.fpsText, "{0:N1}", ui.timeText, ui.batteryLevelSlider);
    Ref<PlayerEntity> player = EntityManager::MainPlayer();
    // The condition is false without a player entity, while the player defends, and while a
    // defence is just beginning.
    mount_.Update(2, player && !player->IsDefense() && !player->IsBeginUseDef());
    UpdateNetworkDisplay();
    SceneDataManager::UpdateAutoMove();
    banner_.Update();
    debuffs_.Update();
    // A touch anywhere closes the buff tips; BufferClickEvent has to allow for this.
    if (InputManager::GetButton(InputManager::touchScreenName)) ClosePanel(buffTips);
    UpdateDownLoad();
    // Gives way while either of these panels is open. It is polled, so it returns by itself once
    // both are closed.
    SetActive(ui.topStrong, !GetPanel("TargetInfoPanel") && !GetPanel("MakinoBattlePanel"));
  }

  // ---- name, level and fight power

  void ShowName() { SetText(ui.userNameText, PlainText(player_->Get(prop::Name))); }

  void SetShieldInfo() {
    const int value = Prop("ShieldValue"), most = Prop("ShieldValMax");
    SetActive(ui.shieldSlider, most >= 1);
    // Without a maximum the whole slider is hidden, and there is no share to work out.
    if (most < 1) return;
    // Exactly one of the two pictures is visible: at 300 of 500 the fill area, at 500 of 500 the
    // one for a full shield.
    SetActive(ui.shieldFillArea, value < most);
    SetActive(ui.shieldMax, value >= most);
    SetSlider(ui.shieldSlider, ShareOf(value, most));
  }

  // Levels beyond the highest one count from 0 again, with a mark.
  void SetLevelInfo() {
    const int level = Prop("Level");
    Row<RoleKeyCfg> role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(Prop("RoleKey"));
    // Both conditions are needed. With a TopLevel of 100, level 105 shows as 5 with the mark if
    // TransferProfessionLevel is 4, but as plain 105 if it is 3.
    const bool isBeyond = role && level >= role->TopLevel && Prop("TransferProfessionLevel") > 3;
    SetActive(ui.topLevelImage, isBeyond);
    SetText(ui.levelText, isBeyond ? level - role->TopLevel : level);
    SetPhoto(ui.userImg, role ? role->ProfPhoto : "");
  }

  void SetExpInfo() {
    if (!ui.expSlider) return;
    // Read as doubles and not through Prop, which would narrow the experience to an int.
    ui.expSlider->value =
        ShareOf(player_->GetPropDouble(prop::PlayerExp), player_->GetPropDouble(prop::PlayerUpgradeExp));
    if (!ui.expAddEffectTrans) return;
    const float width = ui.expSlider->node->GetRect()->Width();
    // Puts the effect at the end of the filled part, measured from the middle of the bar: with a
    // width of 400, a value of 0.75 gives 100 and a value of 0 gives -200.
    ui.expAddEffectTrans->node->SetLocalPosition(
        {(ui.expSlider->value - 0.5f) * width, ui.expSlider->node->LocalPosition().y, 0});
    PlayUIEffect(8000017, ui.expAddEffectTrans, SortTypeEnum::FRONT, true);
  }

  OPERATION(RefreshPlayerFightPower);
  void RefreshPlayerFightPower(int64_t before, int64_t now) {
    // A previous value below 1 marks the first display, as when OnStart passes 0.
    if (digits_) digits_->Show(ui.m_fightPowerScrollView, now, before < 1);
  }

  // ---- PK mode

  HANDLER(RoleRelationButtonClick);
  HANDLER(RoleRelationSelectButtonClick);
  HANDLER(HideRelationSelect);
  // Works as a toggle: the list's own visibility decides whether the click opens or closes it.
  void RoleRelationButtonClick() { modes_->Open(!modes_->node->IsActiveSelf()); }
  void RoleRelationSelectButtonClick(int, Ref<Node> button) { modes_->Choose(button); }
  void HideRelationSelect() { modes_->Open(false); }

  // ---- buffs and passive skills

  HANDLER(BufferClickEvent);
  HANDLER(PassiveSkillClick);
  HANDLER(PassiveSkillInfoClick);
  void PassiveSkillInfoClick() {}
  void BufferClickEvent() {
    // OnUpdate closes the tips while this button counts as pressed. Without the release, the touch
    // that opens them could close them again.
    InputManager::Released(InputManager::touchScreenName);
    if (GetPanel(buffTips)) ClosePanel(buffTips);
    else OpenPanel(buffTips);
  }
  void PassiveSkillClick() {
    if (GetPanel(passiveTips)) return ClosePanel(passiveTips);
    OpenPanel(passiveTips);
    // Comes after the opening, because GetPassiveSkillID hands the list only to a panel that is
    // already open.
    GetPassiveSkillID();
  }

  void OnBufferRecordChange(
      Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int row, int, const Variant& before) {
    using enum NetObjectRecordChangeTypes;
    // A changed value leaves the rows where they are, and BuffIcons reads start and duration
    // afresh on each update. Only added or removed rows need a refill.
    if (change == SetValue || !buffs_) return;
    buffs_->Fill(ui.m_bufferPool);
    // Must follow Fill, since it collects the buffs from the new cells.
    GetPassiveSkillID();
    // An added row can be read from the record by its number. A removed one is no longer there, so
    // its buff comes from the old row in `before`. If that holds no row either, it is unknown
    // which debuff ended, and all countdowns stop.
    if (change == AddRow) debuffs_.Begin(Buffs::Of(player_)[row].buff);
    else if (auto gone = before.GetObject<Box<RecordRow>>()) debuffs_.End(Buffs::From(gone->value).buff);
    else debuffs_.EndAll();
  }

  // Rebuilds the list from nothing: first the visible skills of the passive container, then the
  // buffs that have an icon. Clearing first keeps repeated calls, such as the delayed one from
  // OnStart, from adding entries twice.
  void GetPassiveSkillID() {
    passiveSkillID_.clear();
    if (Ref<NetView> passives = NetObjectManager::GetView(VIEW_ID_PASSIVE_CONTAINER)) {
      passives->EnumerateOcuppied([&](int, Ref<NetObject> skill) {
        if (BuffIcons::IsSeen(skill->ConfigID())) passiveSkillID_.push_back(skill->ConfigID());
        return true;
      });
      if (buffs_)
        for (auto& cell : buffs_->Cells()) passiveSkillID_.push_back(cell->config);
    }
    SetLanguageTextFormat(ui.passiveText, "system_ui_auto_2927", {int(passiveSkillID_.size())});
    // The number above is kept current at all times, but the list itself is passed on only while
    // its panel is open.
    if (!GetPanel(passiveTips)) return;
    PooledList ids;
    for (int id : passiveSkillID_) ids->AddInt(id);
    CallPanel(passiveTips, "Resume", ids);
  }

  void OnBeginSkillEvent(GameEventTypes, QuickVarList& args) {
    const auto [skill] = ArgumentsAs<int>(args);
    banner_.Begin(skill);
  }

  // ---- buttons that open other panels

  OPERATION(SetMarriageBtnState);
  OPERATION(SetMakioBtnState);
  void SetMarriageBtnState() {
    constexpr int courtship = 112;
    // The button is left alone only between two events: once the courtship task is complete, and
    // until LoveBtn is unlocked.
    if (ButtonControllerManager::IsButtonUnlock("LoveBtn") || !GameItemUtil::TaskIsComplete(courtship))
      SetActive(ui.marriageBtn, false);
  }
  void SetMakioBtnState() {
    const int level = Prop("Level");
    // Each branch only hides a button, so at most one of the two remains: from level 80 to 149 the
    // marriage button goes, at 79 or 150 the other one.
    if (level >= 80 && level <= 149) SetActive(ui.marriageBtn, false);
    else SetActive(ui.makioBtn, false);
  }

  HANDLER(OpenPreMarryPanel);
  HANDLER(OnOpenMakioBattlePanel);
  HANDLER(OnOpenDownLoadPanel);
  HANDLER(OpenRoleSelectPanel);
  HANDLER(OpenToBeStrongSelectPanel);
  HANDLER(GatherClick);
  void OpenPreMarryPanel() { OpenPanel("PhotoWallPanel"); }
  void OnOpenMakioBattlePanel() { OpenPanel("MakioPhotoWallPanel"); }
  void OnOpenDownLoadPanel() { OpenPanel("ResourceDownloadPanel"); }
  void OpenRoleSelectPanel() { OpenPanel("RoleSelectPanel"); }
  void OpenToBeStrongSelectPanel() { OpenPanel("ToBeStrongSelectPanel"); }
  void GatherClick() { OpenPanel("QmshUISelectPanel"); }

  HANDLER(MountButtonClick);
  void MountButtonClick() {
    Ref<PlayerEntity> player = EntityManager::MainPlayer();
    if (!player || player->IsDefense()) return;
    // The argument is the wanted state, so the same button mounts (1) and dismounts (0).
    BehaviorBufferManager::UseBehaviorBuffer(BehaviorBufferType::BehaviorBufferTypeHorse, {player->isRiding() ? 0 : 1});
  }

  // ---- experience jades

  void ShowExpJadeHint() {
    const int full = Prop("ExpJadeRed");
    SetActive(ui.m_ExpJadeBtn, full > 0);
    // The number sits in a child of the button, so the button has to exist before its node is
    // used.
    if (ui.m_ExpJadeBtn) SetText({ui.m_ExpJadeBtn->node, "multi/value"}, full);
  }
  HANDLER(DoExpJadeClick);
  void DoExpJadeClick() {
    constexpr int fromLevel = 55;
    if (Prop("Level") < fromLevel) return GameItemUtil::ShowSystemMessageByLanguage("system_92002101");
    Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
    if (!bag) return;
    // Doubles as the mark for "none found", so only slots from 1 on count.
    int full = 0;
    bag->EnumerateOcuppied([&](int slot, Ref<NetObject> thing) {
      const bool isFull = thing->Get(prop::CurExp) >= thing->Get(prop::MaxExp);
      if (isFull && thing->ConfigID() == Named::JadeOfExperience) full = slot;
      // Ends the search at the first full jade; a later one would otherwise overwrite the slot.
      return full == 0;
    });
    if (full > 0) OpenPanel(SpendFullJade{.slot = full});
  }

  // ---- scenes where players are anonymous

  void ShowAnonymous() {
    Row<SceneListCfg> place =
        ConfigManager::Get<SceneListCfgLoader>()->GetConfig(NetObjectManager::Scene()->ConfigID());
    if (!ui.anonymousBtn) return;
    // A scene without a configuration counts as one where players are not anonymous, and the
    // button is hidden.
    SetActive(ui.anonymousBtn, place && place->IsAnonymous == 1);
    // The checkmark follows the player's property and not the click, so it changes when the
    // property does.
    SetActive({ui.anonymousBtn->node, "Background/Checkmark"}, Prop("Anonymous") == 1);
  }
  HANDLER(OnAnonymousBtnClick);
  void OnAnonymousBtnClick(int, Ref<Node> button) { steps_.Raise(button); }

  // ---- network and downloads

  void UpdateNetworkDisplay() {
    // Asks for the network at most every two seconds, in real time.
    if (FrameClock::RealNow() - networkTime_ < 2) return;
    networkTime_ = FrameClock::RealNow();
    const Reachability network = PlatformManager::networkRechability();
    // The two signs exclude each other, and without a connection both are hidden.
    SetActive(ui.wifiImg, network == Reachability::ReachableViaLocalAreaNetwork);
    SetActive(ui.fgText, network == Reachability::ReachableViaCarrierDataNetwork);
  }

  void UpdateDownLoad() {
    using enum UpdaterState;
    const UpdaterState state = DownLoadManager::State();
    const bool loads = state == DownLoading || state == DownLoadPause;
    if (state == None || state == Complete) return SetActive(ui.m_downLoadSlider, false);
    // In any other state the slider stays as it was.
    if (!loads && state != ResReady && state != UnPacking) return;
    // When the resources are ready the bar starts empty, whatever Progress would return.
    const float share = state == ResReady ? 0 : DownLoadManager::Progress();
    SetActive(ui.m_downLoadSlider, true);
    SetSlider(ui.m_downLoadSlider, share);
    // The percentage belongs to loading and pausing; unpacking moves the bar without it.
    if (state != ResReady) SetActive(ui.m_downLoadText, loads);
    // Stores the new percentage and compares the old one in a single step, so the text is written
    // only when the whole number changes: 0.421 and 0.427 both give 42.
    if (loads && std::exchange(progress_, int(share * 100)) != int(share * 100))
      SetTextFormat(ui.m_downLoadText, "{0}", {progress_});
  }
};
REGISTER(CityRoleUIPanel);
