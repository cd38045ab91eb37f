/*
 * Shows the current target in one of two layouts: health, strength, level and photo for another
 * player, or a sectioned health bar and a damage ranking for a boss. OnStart passes the entity to
 * InitInfo, which stores target_ and isPlayer_ and fills the layout. Register has to come after
 * that, since it listens only to a target already stored. Its handlers branch on isPlayer_ and
 * redraw just the part that changed, while the buttons for a player act on the target's name.
 * OnClose hides the button box and the ranking again.
 */
#include "core/ask.h"
#include "entity/npcs/npc_entity.h"
#include "entity/npcs/npc_kind.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "entity/relations/rule_utils.h"
#include "hud/role/boss_bar.h"
#include "hud/role/vitals.h"
#include "hud/target/damage_ranking.h"
#include "net/cross_controller.h"
#include "net/network_manager.h"
#include "records/bosses.h"
#include "services/chat/social.h"
#include "tables/boss_areas.h"
#include "tables/formula_parser.h"
#include "tables/npcs.h"
#include "tables/scenes.h"
#include "ui/openings/world.h"
#include "ui/panel.h"
#include "ui/panels/main_panels.h"

struct TargetInfoPanelManifest {
  WIDGET(Rect, playerTrans);
  WIDGET(SImage, playerImg);
  WIDGET(Slider, hpSlider);
  WIDGET(Slider, mpSlider);
  WIDGET(TriggerListener, playerImgBtn);
  WIDGET(Text, playerNameText);
  WIDGET(Text, hpValueText);
  WIDGET(Text, mpValueText);
  WIDGET(Text, levelText);
  WIDGET(Rect, bossTrans);
  WIDGET(Image, bloodbackImg);
  WIDGET(Image, bloodtailImg);
  WIDGET(Image, bloodfrontImg);
  WIDGET(Text, bossNameText);
  WIDGET(Text, bossLevelText);
  WIDGET(Text, countText);
  WIDGET(SImage, bossImg);
  WIDGET(TriggerListener, message);  // opens the private chat with the player
  WIDGET(Rect, function);      // the buttons for a player
  WIDGET(Rect, m_name_anger);
  WIDGET(LoopVerticalScrollView, playerDamageLVSV, PlayerDamageCell);
  WIDGET(TriggerListener, disPlayBtn);
  WIDGET(TriggerListener, hiddenBtn);
  WIDGET(Rect, selfRank);  // these three contain a text each
  WIDGET(Rect, selfName);
  WIDGET(Rect, selfDamage);
  WIDGET(Rect, rankList);
  WIDGET(Rect, rankParent);
};

// The player's target, if it is another player or a boss. Opened with the entity.
class TargetInfoPanel : public UIBase {
  TargetInfoPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  Ref<BaseEntity> targetEntity_;
  Ref<NetObject> target_;
  bool isPlayer_ = false, isRanked_ = false;
  Ref<BossBar> blood_;
  Ref<DamageRanking> ranking_;

  static constexpr const char* icons = "CityFunctionIconUIPanel";

  void Init() override {
    CrossControllerManager::CheckCrossController(node);
    ReadManifest(ui);
    // The names run against the effect: disPlayBtn folds the ranking and hiddenBtn unfolds it.
    SetBtnClick(ui.disPlayBtn, {this, [this] { UnfoldRanks(false); }});
    SetBtnClick(ui.hiddenBtn, {this, [this] { UnfoldRanks(true); }});
    if (ui.playerDamageLVSV) ranking_ = ui.playerDamageLVSV->node->GetOrAdd<DamageRanking>();
    if (!ui.bossTrans) return;
    blood_ = ui.bossTrans->node->GetOrAdd<BossBar>();
    blood_->front = ui.bloodfrontImg;
    blood_->back = ui.bloodbackImg;
    blood_->tail = ui.bloodtailImg;
    blood_->number = ui.countText;
  }

  void OnStart() override { InitInfo(Given<SeeTarget>().entity.As<BaseEntity>()); }

  void InitInfo(const Ref<BaseEntity>& entity) {
    // Without an entity target_ stays null, and Register then listens to nothing.
    if (!entity) return;
    targetEntity_ = entity;
    target_ = entity->netObject;
    isPlayer_ = entity->IsPlayer();
    SetActive(ui.playerTrans, isPlayer_);
    SetActive(ui.bossTrans, !isPlayer_);
    // Hidden for both kinds of target at first; SetNPCDamagePlayerList shows it again for a ranked
    // boss.
    SetActive(ui.rankParent, false);
    if (isPlayer_) SetPlayerInfo();
    else SetNpcInfo();
    const std::optional<int> anger = BossAreas::AngerOf(entity->ConfigID());
    // An anger of 0 is still shown; only a missing value hides the field.
    SetActive(ui.m_name_anger, anger.has_value());
    if (anger && ui.m_name_anger) SetText({ui.m_name_anger->node, "anger_num"}, *anger);
    // OnClose makes the same call with false, so the two have to stay paired.
    CallPanel(icons, "SetVIPExperienceActiveHide", {true});
  }

  void Register() override {
    if (target_) {
      Listen(target_, {this, &TargetInfoPanel::OnTargetChanged});
      Listen<BossDamage>(target_, {this, &TargetInfoPanel::OnDamage});
    }
  }

  void OnClose() override {
    SetActive(ui.function, false);
    SetActive(ui.rankParent, false);
    UnfoldRanks(false);
    CallPanel(icons, "SetVIPExperienceActiveHide", {false});
    Social::ForgetWhisper();
  }

  void OnTargetChanged(Ref<NetObject>, const std::string& name, const Variant&, const Variant& now) {
    // A boss's health goes to the sectioned bar, whereas the slider and text below belong to the
    // player layout.
    if (!isPlayer_) {
      if (name == prop::HP) SetNpcHpInfo(now.GetInt64(), true);
      return;
    }
    if (IsOfHealth(name)) ShowHealth(ui.hpSlider, ui.hpValueText, *target_);
    else if (IsOfStrength(name)) ShowStrength(ui.mpSlider, ui.mpValueText, *target_);
    else if (name == prop::Level || name == prop::Name) SetLevelInfo();
    else if (name == prop::Camp) ShowBossName();
  }

  // ---- another player

  std::string NameOfTarget() { return target_->Get(prop::Name); }

  void SetPlayerInfo() {
    ShowHealth(ui.hpSlider, ui.hpValueText, *target_);
    ShowStrength(ui.mpSlider, ui.mpValueText, *target_);
    SetLevelInfo();
    // Sex 0 picks icon_role_1, every other value icon_role_2.
    SetPhoto(ui.playerImg, Format("icon_role_{0}", {target_->Get(prop::Sex) == 0 ? 1 : 2}));
  }
  void SetLevelInfo() {
    Row<SceneListCfg> place =
        ConfigManager::Get<SceneListCfgLoader>()->GetConfig(NetObjectManager::Scene()->ConfigID());
    // In an anonymous scene a shared text replaces the name. The test belongs here because later
    // changes of name or level come through this method too, and would otherwise reveal the name.
    // A scene without a row shows the real one.
    const std::string name =
        place && place->IsAnonymous == 1 ? GameItemUtil::GetLanguage("Territory_Name") : PlainText(NameOfTarget());
    const int level = target_->Get(prop::Level);
    SetText(ui.playerNameText, name);
    SetText(ui.levelText, level);
    // The button box has its own copies of name and level, which have to change together with the
    // labels above.
    if (ui.function) {
      SetText({ui.function->node, "name"}, name);
      SetText({ui.function->node, "level"}, level);
    }
  }

  HANDLER(ClickShowFunction);
  HANDLER(CheckEquip);
  HANDLER(InvitedToTheTeam);
  HANDLER(ChatSecret);
  HANDLER(AddFriend);
  HANDLER(GiveGift);
  HANDLER(MoveToBlacklist);
  void ClickShowFunction() {
    if (ui.function) SetActive(ui.function, !ui.function->node->IsActiveSelf());
  }
  void CheckEquip() {
    Ask([](const std::string& name) { Social::LookAt(name); });
  }
  // Passes on the raw name rather than the label, which may hold the anonymous text. As a plain
  // function pointer, the parameter accepts only lambdas that capture nothing.
  void Ask(void (*question)(const std::string&)) {
    if (isPlayer_) question(NameOfTarget());
  }
  void InvitedToTheTeam() {
    Ask([](const std::string& name) { Social::Invite(name); });
  }
  void AddFriend() {
    Ask([](const std::string& name) { Send(AskForFriend{name}); });
  }
  void GiveGift() { OpenPanel("GiveHuaPanel"); }
  void MoveToBlacklist() {
    Ask([](const std::string& name) { Social::Block(name); });
  }

  void ChatSecret() {
    // Doesn't go through Ask, because a whisper takes the RoleKey as well as the name.
    if (isPlayer_) Social::Whisper(NameOfTarget(), target_->Get(prop::RoleKey));
  }

  // ---- a boss

  void SetNpcInfo() {
    const int boss = target_->ConfigID();
    Row<NpcCfg> row = FindNpc(boss);
    Row<NpcPowertypeCfg> power =
        row ? ConfigManager::Get<NpcPowertypeCfgLoader>()->GetConfig(row->PowerType, 0) : nullptr;
    // Without a row there is no power either, so this test also covers the uses of row below. A
    // boss with less than 1 HP gets no further details.
    if (target_->Get(prop::HP) < 1 || !power) return;
    const int own = target_->Get(prop::Level);
    // The boss's own level wins: 40 is shown as 40, and only 0 falls back to the formula of its
    // power type.
    SetText(ui.bossLevelText, own != 0 ? own : int(FormulaParserManager::CalcFormula(target_, power->Level)));
    ShowBossName();
    if (!row->NpcPhoto.empty()) SetPhoto(ui.bossImg, row->NpcPhoto);
    blood_->Jump(1);
    SetNpcHpInfo(target_->Get(prop::HP), false);
    const int scene = NetObjectManager::Scene()->ConfigID();
    // Has to be set before the next call, which reads it to decide whether rankParent is shown.
    isRanked_ = row->BossType == 2 && scene != 505 && scene != 530;
    SetNPCDamagePlayerList();
  }
  void ShowBossName() {
    const int camp = target_->Get(prop::Camp);
    // For config id 7 the key is name_7_red, name_7_blue or, with any other camp, name_7.
    SetText(ui.bossNameText,
        GameItemUtil::GetLanguage(Format(camp == RedSide ? "name_{0}_red"
                : camp == BlueSide                       ? "name_{0}_blue"
                                                         : "name_{0}",
            {target_->ConfigID()})));
  }

  void SetNpcHpInfo(int64_t health, bool animate) {
    const BossSections sections(target_->Get(prop::MaxHP), target_->GetPropInt("HPSection"));
    // With a section size of 0 the health can't be split into sections, so the bar is left as it
    // is.
    if (!blood_ || sections.size == 0) return;
    const int left = sections.Left(health);
    blood_->Show(left);
    if (left < 1) {
      blood_->Jump(0);
      return SetFill(ui.bloodbackImg, 0);
    }
    const float share = sections.Share(health);
    // Having no sections left was handled above, so a share of 0 means that the health lies
    // exactly on a section's border. It is drawn as a full section, not as an empty bar.
    if (animate) blood_->Run(share > 0 ? share : 1, blood_->Tail());
  }
  static void SetFill(const Ref<Image>& image, float share) {
    if (image) image->fillAmount = share;
  }

  void OnDamage(Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int, int, const Variant&) {
    // Register listens to the records of both kinds of target, so players are sorted out here.
    if (!isPlayer_) SetNPCDamagePlayerList();
  }
  void SetNPCDamagePlayerList() {
    if (!ranking_) return;
    // Comes first, because RankOf and Ranks below read the list that this call sorts.
    ranking_->Show(ui.playerDamageLVSV, *target_);
    SetActive(ui.rankParent, isRanked_);
    const std::string own = player_->Get(prop::Name);
    // Searches by the raw name, since that is what RankOf compares; PlainText is for the label
    // only. Ranks count from 1, so rank 3 reads Ranks()[2], and 0 shows dashes.
    const int rank = ranking_->RankOf(own);
    SetText({ui.selfName->node}, PlainText(own));
    SetText({ui.selfRank->node}, rank > 0 ? std::to_string(rank) : "--");
    SetText({ui.selfDamage->node},
        rank > 0 ? GameItemUtil::FormatMoneyToString(ranking_->Ranks()[size_t(rank - 1)].damage, 0) : "--");
  }
  void UnfoldRanks(bool isUnfolded) {
    // Only the button for the opposite change stays visible, so the two never show together.
    SetActive(ui.hiddenBtn, !isUnfolded);
    SetActive(ui.disPlayBtn, isUnfolded);
    SetActive(ui.rankList, isUnfolded);
  }
};
REGISTER(TargetInfoPanel);
