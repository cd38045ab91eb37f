#include "core/helpers/convert.h"
#include "core/texts/numbers.h"
#include "effects/effect_manager.h"
#include "entity/base/base_entity.h"
#include "figures/ui_model.h"
#include "kits/companions/companion.h"
#include "kits/companions/feeding.h"
#include "kits/companions/companion_cell.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "records/companions.h"
#include "records/equipment.h"
#include "records/things.h"
#include "tables/bosses.h"
#include "tables/property_texts.h"
#include "tables/skills.h"
#include "ui/buttons/auto_buy_item.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/consume_helper.h"
#include "ui/items/tips_util.h"
#include "ui/motion/on_show.h"
#include "ui/openings/companions.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"

struct BeautyPanelManifest {
  WIDGET(LoopVerticalScrollView, m_LHSV, DevelopMainItemCell);
  WIDGET(UIModel, m_uimodel);
  WIDGET(Text, m_beautyName);
  WIDGET(Text, m_beautyRank);
  WIDGET(Rect, m_fightObj);
  WIDGET(Text, m_fighting);
  WIDGET(Rect, m_initiSkill);
  WIDGET(Rect, m_passiSkill);
  WIDGET(Rect, m_beautyProp);  // lines: "attribute_name", "value", "describe" with "rise" in it
  WIDGET(Text, nextFightAdd);  // the power of what she gains next
  WIDGET(Rect, timlimitTrans);
  WIDGET(Text, timeLimitCountText);
  WIDGET(Rect, upgradeEffect);
  WIDGET(TriggerListener, m_combat);
  WIDGET(TriggerListener, m_PerfuSion);
  WIDGET(TriggerListener, m_EquipTrigger);
  WIDGET(TriggerListener, m_skillTrigger);
  WIDGET(TriggerListener, m_primordiaTrigger);
  WIDGET(Rect, beautyList);    // a page of four, of BeautyPanelCells
  WIDGET(TriggerListener, m_btnLeft);
  WIDGET(TriggerListener, m_btnRight);
  WIDGET(Rect, equipList);     // what feeds them, from the third child on

  WIDGET(Rect, activationView, "activate");  // of who has to be won over first
  WIDGET(TriggerListener, m_activate);
  WIDGET(Slider, activeSlider);
  WIDGET(Text, activeText);
  WIDGET(SImage, m_actNeedIcon);
  WIDGET(Text, m_actneedCount);

  WIDGET(Rect, attributeView, "attribute");  // of who is raised
  WIDGET(Slider, m_attributeExpSlider);
  WIDGET(Text, m_attributeExp);
  WIDGET(SImage, m_needIcon);
  WIDGET(Text, m_needCount);
  WIDGET(SImage, m_alneedIcon);
  WIDGET(Text, m_alneedCount);
  WIDGET(TriggerListener, m_Btnlitre);
  WIDGET(Text, m_litre);
  WIDGET(TriggerListener, m_BtnAutolitre);
  WIDGET(Image, m_BtnAutoButtonImage);
  WIDGET(Text, m_automation);
  WIDGET(AutoBuyItem, autoItem);
  WIDGET(TriggerListener, m_icontips_1);
  WIDGET(TriggerListener, m_icontips_2);
  WIDGET(TriggerListener, m_icontips_3);
};

// All allies that there are: who isn't won yet, and who is raised, dressed, taught and taken along. Opened with more
// than one value, the second is whom it shows.
class BeautyPanel : public UIBase {
  OPERATION(DoOpenPerfuSion);
  OPERATION(DoPrimordiaClick);
  HANDLER(OnBeautyPanelCellClick);
  HANDLER(DoLeftButton);
  HANDLER(DoRightButton);
  HANDLER(ClickShowWearEquipInfo);
  HANDLER(OnSkillClick);
  HANDLER(OnImageClick);
  FIELD(Ref<Sprite>, autoImg);  // on the button that goes on by itself: it would begin, or end
  FIELD(Ref<Sprite>, stopImg);

  enum Beauty_type { None, Locked, inactivated, activated, ascend };
  enum { activationRow = 1, levelRow = 2, ascendRow = 3 };  // of UpgradeType
  static constexpr int four = 4;                            // in the window of the list, and on a page

  BeautyPanelManifest ui;
  CommonModelCfgLoader::Rows m_modelCfgs;
  Ref<NetObject> m_curBeauty;  // of who isn't his, an object with her id alone
  Beauty_type m_beautyType = None;
  int m_battlePos = 0;  // where she stands among all of them
  int currentPage = 1, beautyPosListStartIndex = 0;
  bool isAuto = false, isLevelUp = false, isCountTime = false;
  double lastTime = 0;
  ItemInfo m_itemInfo;  // what a step takes
  std::vector<Row<CommonGrowthFosterCfg>> m_curTypeList;
  Subscriptions beauties;

 public:
  void DoOpenPerfuSion() { OpenPanel(EquipAlly{.ally = m_curBeauty}); }
  void DoPrimordiaClick() {
    if (IsWon()) OpenPanel(FeedAllyGear{.ally = m_curBeauty});
  }

 private:
  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    ui.m_LHSV->SetHandler({this, &BeautyPanel::OnItemShowHandle});
    ui.m_uimodel->onFinish.Add({this, &BeautyPanel::SetEffect});
    SetBtnClick(ui.m_btnRight, {this, [this](int, Ref<Node>) { RefreshIcon(currentPage + 1); }});
    SetBtnClick(ui.m_btnLeft, {this, [this](int, Ref<Node>) { RefreshIcon(currentPage - 1); }});
    SetBtnClick(ui.m_combat, {this, [this](int, Ref<Node>) { DoCombat(); }});
    for (auto& button : {ui.m_PerfuSion, ui.m_EquipTrigger})
      SetBtnClick(button, {this, [this](int, Ref<Node>) { DoOpenPerfuSion(); }});
    SetBtnClick(ui.m_skillTrigger, {this, [this](int, Ref<Node>) { OpenPanel(TeachAlly{.ally = m_curBeauty}); }});
    SetBtnClick(ui.m_primordiaTrigger, {this, [this](int, Ref<Node>) { DoPrimordiaClick(); }});
    for (auto& button : {ui.m_activate, ui.m_Btnlitre})
      SetBtnClick(button, {this, [this](int, Ref<Node>) { DoActivate(); }});
    SetBtnClick(ui.m_BtnAutolitre, {this, [this](int, Ref<Node>) { DoAutoActivate(); }});
    for (auto& icon : {ui.m_icontips_1, ui.m_icontips_2, ui.m_icontips_3})
      SetBtnClick(icon, {this, [this](int, Ref<Node>) { TipsUtil::OnlyShowTipsByID(m_itemInfo.configid); }});
  }
  void OnStart() override {
    isAuto = false;
    m_modelCfgs = ConfigManager::Get<CommonModelCfgLoader>()->GetBeauty();
    m_curTypeList = Feeding::FoodOf(Fed::Allies);
    if (m_modelCfgs.empty()) return;
    m_curBeauty = BattleBeauty();
    if (!m_curBeauty) m_curBeauty = NetObjectManager::GetNetObject(VIEW_ID_PET_BAG, 1);
    if (!m_curBeauty) m_curBeauty = BeautyOf(m_modelCfgs[0]->ID);
    m_battlePos = std::max(0, PositionOf(m_curBeauty->ConfigID()));
    ShowModel(true);
    RefreshView();
    currentPage = 1;
    RefreshIcon(1);
    ui.m_LHSV->Resume(int(m_modelCfgs.size()));
    DataShowBeauty();
    SetMountInfo();
  }
  void Register() override {
    Listen(MainPlayer(), prop::FightPet, {this, [this] { ui.m_LHSV->Refresh(); }});
    Listen(VIEW_ID_EQUIP_BAG, {this, [this] {
      GetItemInfo();
      SetMountInfo();
    }});
    if (Ref<NetView> fighting = NetObjectManager::GetView(VIEW_ID_PET_BOX))
      Listen(fighting, {this, &BeautyPanel::PetViewChange});
    if (Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_PET_BAG))
      Listen(bag, {this, [this](Ref<NetView>, NetViewChangeTypes, int, int, Ref<NetObject>) { FollowBeauties(); }});
    FollowBeauties();
  }
  void UnRegister() override { beauties.EndAll(); }
  void FollowBeauties() {
    beauties.EndAll();
    for (auto& model : m_modelCfgs)
      if (Ref<NetObject> beauty = HeldBeauty(model->ID)) {
        beauties.Listen(beauty, {this, &BeautyPanel::NetObjectPropChangeCallback});
        beauties.Listen<AddedProperties>(beauty, {this, [this] {
          ShowProperties();
          ui.m_LHSV->Refresh();
        }});
      }
  }
  void OnUpdate() override {
    if (!isCountTime || FrameClock::Now() - lastTime < 1) return;
    lastTime = FrameClock::Now();
    DoUpdateEnableTime();
  }

  // ---- who there is

  static Ref<NetObject> BattleBeauty() { return NetObjectManager::GetNetObject(VIEW_ID_PET_BOX, 1); }
  static Ref<NetObject> HeldBeauty(int id) {
    if (Ref<NetObject> beauty = BattleBeauty(); beauty && beauty->ConfigID() == id) return beauty;
    const Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_PET_BAG);
    return bag ? bag->GetViewObjectByID(id) : nullptr;
  }
  static Ref<NetObject> BeautyOf(int id) {
    const Ref<NetObject> beauty = HeldBeauty(id);
    return beauty ? beauty : NetObjectManager::CreateClientObject(id);
  }
  int PositionOf(int id) const {
    const auto found = std::ranges::find(m_modelCfgs, id, [](auto& model) { return model->ID; });
    return found == m_modelCfgs.end() ? -1 : int(found - m_modelCfgs.begin());
  }
  bool IsFighting() const { return m_curBeauty && m_curBeauty == BattleBeauty(); }
  bool IsActive() const { return m_beautyType == activated || m_beautyType == ascend; }
  bool IsWon() const { return m_beautyType != Locked && m_beautyType != inactivated; }

  void OnBeautyPanelClick(int position) {
    isAuto = false;
    const int id = m_modelCfgs[size_t(position)]->ID;
    m_beautyType = HeldBeauty(id) ? None : Locked;
    m_curBeauty = BeautyOf(id);
    m_battlePos = position;
    ShowModel(false);
    RefreshView();
    ui.m_LHSV->Refresh();
  }
  void OnBeautyPanelCellClick(int, Ref<Node> cell) {
    const int index = ui.m_LHSV->GetIndex(cell);
    const int position = index < 0 ? PositionOf(KeyOf(cell)) : index + beautyPosListStartIndex;
    if (position >= 0) OnBeautyPanelClick(position);
  }
  void DataShowBeauty() {
    if (Data().Count() < 2) return;
    const int position = PositionOf(ParseInt(Data().GetString(1)));
    if (position < 0) return;
    if (currentPage * four <= position) RefreshIcon(currentPage + 1);
    OnBeautyPanelClick(position);
  }

  // The window of the list goes on by four, and the choice with it.
  void DoLeftButton(int, Ref<Node>) { MoveWindow(-four); }
  void DoRightButton(int, Ref<Node>) { MoveWindow(four); }
  void MoveWindow(int by) {
    isAuto = false;
    const int last = std::max(0, int(m_modelCfgs.size()) - four);
    const int moved = std::clamp(beautyPosListStartIndex + by, 0, last) - beautyPosListStartIndex;
    if (moved == 0) return;
    beautyPosListStartIndex += moved;
    OnBeautyPanelClick(std::clamp(m_battlePos + moved, 0, int(m_modelCfgs.size()) - 1));
  }
  void RefreshIcon(int page) {
    const int pages = (int(m_modelCfgs.size()) + four - 1) / four;
    if (page < 1 || page > pages || !ui.beautyList) return;
    currentPage = page;
    for (auto& icon : ui.beautyList->node->Children()) {
      const size_t at = size_t((page - 1) * four + icon->SiblingIndex());
      icon->SetActive(at < m_modelCfgs.size());
      if (at >= m_modelCfgs.size()) continue;
      icon->name = std::to_string(m_modelCfgs[at]->ID);
      SetPhoto({icon, "beautyIcon"}, "quality_bg_" + std::to_string(m_modelCfgs[at]->color));
    }
  }
  void OnItemShowHandle(Ref<LoopViewPoolCell> cell, int index) {
    const int position = index + beautyPosListStartIndex;
    cell->Reset();
    cell->node->SetActive(position < int(m_modelCfgs.size()));
    if (position >= int(m_modelCfgs.size())) return;
    const Companion beauty(BeautyOf(m_modelCfgs[size_t(position)]->ID));
    auto& its = cell.As<DevelopMainItemCell>()->cellmanifest();
    cell->node->name = std::to_string(beauty.model->ID);
    SetActive({cell->node, "chosen"}, position == m_battlePos);
    SetPhoto(its.equipIcon, beauty.model->Photo);
    SetPhoto(its.frame, Format("quality_{0}", {beauty.model->color}));
    SetPhoto(its.bg, "quality_bg_" + std::to_string(beauty.model->color));
    SetTextForColor(its.level, beauty.RankText(), beauty.model->color);
    SetTextForColor(its.nameText, beauty.Name(), beauty.model->color);
    SetActive(its.text, false);
    SetActive(its.lockTran, beauty.level->UpgradeType == activationRow);
    SetActive(its.battle, beauty.object == BattleBeauty());
    ShowRedPoint(cell, beauty.model->ID);
  }

  // ---- the shown one

  void ShowModel(bool reload) {
    ui.m_uimodel->ChangeNetObjModel(m_curBeauty, reload);
    const auto row = ConfigManager::Get<BossCloneLoader>()->GetConfigForModel(m_curBeauty->ConfigID());
    if (!row) return;
    constexpr float defaultUIModelSize = 1.3f;
    ui.m_uimodel->cameraOrthographicSize(row->Size > 0 ? row->Size : defaultUIModelSize);
    ui.m_uimodel->cameraPos(row->Position.empty() ? Vec3(0) : GameConvert::Vector3Convert(row->Position, ','));
    ui.m_uimodel->OrientVector3(FromEuler(row->UIModelRotation) * Vec3(0, 0, 1));
  }
  void SetEffect() {
    constexpr int petals = 3100093;
    if (const Ref<BaseEntity> figure = ui.m_uimodel->modelEntity())
      EffectManager::Play(petals, nullptr, Ref<Node>(figure->node));
  }

  void RefreshView() {
    const Companion beauty(m_curBeauty);
    if (!beauty) return;
    GetBeautyType(beauty);
    SetText(ui.m_beautyRank, beauty.RankText());
    SetText(ui.m_beautyName, beauty.Name());
    ShowPower();
    SetInitiativeSkill(beauty);
    ExpChange(beauty);
    GetItemInfo();
    ShowProperties();
    SetStar(beauty);
    GameItemUtil::SetPanelAllRedPoint(Ref<Node>(node), beauty.model->ID);
  }
  void GetBeautyType(const Companion& beauty) {
    const int row = beauty.level->UpgradeType;
    if (beauty.IsTimed()) {
      const int64_t until = beauty.object->Get(prop::EnableTime);
      isCountTime = until > ServerTimeManager::GetServerTime();
      m_beautyType = isCountTime ? activated : inactivated;
      SetActive(ui.attributeView, false);
      SetActive(ui.activationView, !isCountTime);
      SetActive(ui.timlimitTrans, isCountTime);
      if (isCountTime) ShowTimeLeft();
      return;
    }
    isCountTime = false;
    SetActive(ui.timlimitTrans, false);
    if (IsFighting() || row == levelRow || row == ascendRow) {
      m_beautyType = row == levelRow ? activated : ascend;
      ChangeAttText(row);
    } else if (row == activationRow) {
      if (m_beautyType != Locked) m_beautyType = inactivated;
      const bool isBought = beauty.model->UnlockType != 0;
      for (const char* part : {"schedule", "button_activate"}) SetActive({ui.activationView->node, part}, isBought);
      SetActive({ui.activationView->node, "activetext"}, !isBought);
    } else return;
    SetActive(ui.activationView, !IsActive());
    SetActive(ui.attributeView, IsActive());
  }
  void ShowPower() {
    const int64_t power = m_curBeauty->Get(prop::FightPower);
    SetActive(ui.m_fightObj, power > 0);
    SetText(ui.m_fighting, power);
  }
  void ShowTimeLeft() {
    const int64_t left = m_curBeauty->Get(prop::EnableTime) - ServerTimeManager::GetServerTime();
    SetText(ui.timeLimitCountText, GameItemUtil::FormatTimeSpanToString(std::chrono::seconds(left / 1000)));
  }
  void DoUpdateEnableTime() {
    if (m_curBeauty->Get(prop::EnableTime) > ServerTimeManager::GetServerTime()) return ShowTimeLeft();
    isCountTime = false;
    OnStart();
  }

  void SetInitiativeSkill(const Companion& beauty) const {
    const auto show = [](const Ref<Rect>& row, const std::vector<std::string>& skills, auto isLocked, auto isGrey) {
      for (auto& icon : row->node->Children()) {
        const size_t at = size_t(icon->SiblingIndex());
        icon->SetActive(at < skills.size());
        if (at >= skills.size()) continue;
        icon->name = skills[at];
        if (const auto skill = FindSkill(ParseInt(skills[at]))) SetPhoto({icon, "icon"}, skill->SkillIcon);
        SetActive({icon, "lock"}, isLocked(at));
        SetGrey({icon, "icon"}, isGrey(at));
      }
    };
    const auto isClosed = [open = size_t(beauty.UnlockedSkills())](size_t at) { return at >= open; };
    show(ui.m_initiSkill, beauty.model->activeSkillBagArray, [this](size_t) { return !IsActive(); },
        [](size_t) { return false; });
    show(ui.m_passiSkill, beauty.model->skillBagArray, isClosed, isClosed);
  }
  void OnSkillClick(int, Ref<Node> icon) {
    if (const int skill = KeyOf(icon); FindSkill(skill)) TipsUtil::OnlyShowTipsByID(skill);
  }

  struct Line {
    std::string name, value, gain;
  };
  void ShowProperties() {
    const Companion beauty(m_curBeauty);
    if (!beauty) return;
    const std::vector<int64_t> gains = beauty.Gains();
    std::vector<Line> lines;
    if (IsActive() && !beauty.IsTimed()) {
      for (auto& given : GameItemUtil::GainsOf(beauty.object, AddedProperties::Record, 1))
        lines.push_back({given.name, given.amount,
            lines.size() < gains.size() ? GameItemUtil::GetProStr(gains[lines.size()]) : ""});
    } else
      for (const int64_t gain : gains) {
        const std::string amount = GameItemUtil::GetProStr(gain);
        lines.push_back({GameItemUtil::GetPropertyLanguage(gain).value_or(""), IsActive() ? amount : "0",
            IsActive() ? "" : amount});
      }
    for (auto& place : ui.m_beautyProp->node->Children()) {
      const size_t at = size_t(place->SiblingIndex());
      place->SetActive(at < lines.size());
      if (at >= lines.size()) continue;
      SetText({place, "attribute_name"}, lines[at].name);
      SetText({place, "value"}, lines[at].value);
      SetText({place, "describe"}, lines[at].gain);
      SetActive({place, "describe/rise"}, !lines[at].gain.empty());
    }
    SetActive(ui.m_combat, IsActive() && !IsFighting());
    if (!beauty.IsTimed()) SetText(ui.nextFightAdd, GameItemUtil::GetFightPowerByPropList(gains));
  }
  void SetStar(const Companion& beauty) const {
    if (!IsActive() || beauty.IsTimed()) return;
    const int stars = beauty.level->StarNum;
    const Ref<Node> view = ui.attributeView->node, isHighest = view->Find("button_close");
    for (auto& star : view->Find("star")->Children())
      star->SetActive(star->SiblingIndex() < (isHighest->IsActiveSelf() ? 10 : stars));
    for (auto& star : view->Find("starhide")->Children())
      star->SetActive(star->SiblingIndex() >= stars && star->SiblingIndex() < stars + 10);
  }

  // ---- into the fight, and what she wears

  void DoCombat() {
    SetActive(ui.m_combat, false);
    if (IsWon())
      Send(MoveThing{
          .from = VIEW_ID_PET_BAG, .thing = Companion(m_curBeauty).Slot(), .to = VIEW_ID_PET_BOX, .place = 1});
  }
  void PetViewChange(Ref<NetView>, NetViewChangeTypes change, int slot, int, Ref<NetObject> beauty) {
    if (slot != 1) return;
    if (change == NetViewChangeTypes::Add) m_curBeauty = beauty;
    FollowBeauties();
  }
  void ClickShowWearEquipInfo(int, Ref<Node> place) {
    const int clickPos = KeyOf(place);
    const auto replace = [this, clickPos] { OpenPanel(EquipAlly{.ally = m_curBeauty, .place = clickPos}); };
    const Ref<NetObject> worn = NetObjectManager::GetNetObject(VIEW_ID_PET_EQUIP_BOX, clickPos);
    if (!worn) return replace();
    const auto unload = [this, clickPos] {
      const Companion beauty(m_curBeauty);
      Send(UndressCompanion{beauty.View(), beauty.Slot(), clickPos});
    };
    TipsUtil::ShowTipsByTwoCallback(
        worn, BUTTON_CONTENT::Unload, {this, unload}, BUTTON_CONTENT::Replace, {this, replace});
  }

  // ---- what raises her

  void GetItemInfo() {
    const Companion beauty(m_curBeauty);
    const ItemInfo step = beauty ? beauty.StepItem() : ItemInfo();
    if (step.configid == 0) return;
    m_itemInfo = step;
    const auto item = GameItemUtil::GetItemMainCfg(step.configid);
    if (!item) return;
    const std::string has = Format("X{0}", {CountOf(step.configid)});
    if (IsActive()) {
      for (auto& icon : {ui.m_needIcon, ui.m_alneedIcon}) SetPhoto(icon, item->Photo);
      SetText(ui.m_alneedCount, has);
      return SetText(ui.m_needCount, Format("X{0}", {step.number}));
    }
    if (beauty.model->UnlockType == 0)
      return SetText({ui.activationView->node, "activetext"}, GetLanguageText(beauty.model->UnlockText));
    SetPhoto(ui.m_actNeedIcon, item->Photo);
    SetText(ui.m_actneedCount, has);
    if (beauty.IsTimed()) return ShowProgress(ui.activeSlider, ui.activeText, 0, 1);
    if (beauty.level->UpgradeType == activationRow)
      ShowProgress(ui.activeSlider, ui.activeText, beauty.object->Get(prop::Exp), beauty.level->UpgradeExp);
  }
  static void ShowProgress(const Ref<Slider>& slider, const Ref<Text>& text, int64_t has, int64_t needs) {
    SetSlider(slider, needs > 0 ? float(has) / float(needs) : 0);
    SetTextFormat(text, "{0}/{1}", {has, needs});
  }
  int HighestLevel(const Companion& beauty) const {
    return ConfigManager::Get<CommonGrowthUpgradeCfgLoader>()->MaxCount(beauty.model->ActiveID);
  }
  static int LevelOf(const Companion& beauty) { return std::max(1, beauty.object->Get(prop::Level)); }
  void ExpChange(const Companion& beauty) {
    if (beauty.IsTimed() || !IsActive()) return;
    const bool isHighest = m_beautyType == activated && LevelOf(beauty) >= HighestLevel(beauty);
    SetActive({ui.attributeView->node, "button_close"}, isHighest);
    SetActive({ui.attributeView->node, "button_automation"}, !isHighest);
    if (m_beautyType == ascend) return ShowProgress(ui.m_attributeExpSlider, ui.m_attributeExp, 0, 1);
    ShowProgress(ui.m_attributeExpSlider, ui.m_attributeExp, beauty.object->Get(prop::Exp), beauty.level->UpgradeExp);
    if (!isHighest) return;
    SetSlider(ui.m_attributeExpSlider, 1);
    SetText(ui.m_attributeExp, GetLanguageText("Max"));
  }
  void ChangeAttText(int row) {
    if (row == ascendRow) isAuto = false;
    ShowAuto();
    SetText(ui.m_litre, GetLanguageText(row == ascendRow ? "BeautyPanel_4" : "BeautyPanel_2"));
    if (row == ascendRow) SetText(ui.m_automation, GetLanguageText("BeautyPanel_5"));
  }
  void ShowAuto() {
    if (ui.m_BtnAutoButtonImage) ui.m_BtnAutoButtonImage->sprite = isAuto ? stopImg : autoImg;
    SetText(ui.m_automation, GetLanguageText(isAuto ? "BeautyPanel_14" : "BeautyPanel_3"));
  }

  bool HasEnough() const { return CountOf(m_itemInfo.configid) >= std::max(1, m_itemInfo.number); }
  void DoActivate() {
    if (!HasEnough()) {
      GameItemUtil::ShowSystemMessageByLanguage("BeautyPanel_7");
      return TipsUtil::OnlyShowTipsByID(m_itemInfo.configid);
    }
    if (std::exchange(isAuto, false)) ShowAuto();
    StartRoutine(WaitAutoBuy());
  }
  void DoAutoActivate() {
    isAuto = !isAuto;
    ShowAuto();
    if (isAuto) SendActiveMes();
  }
  void SendActiveMes() {
    const Companion beauty(m_curBeauty);
    if (LevelOf(beauty) >= HighestLevel(beauty)) return;
    if (HasEnough()) return SendMes();
    if (ui.autoItem && ui.autoItem->State != 0) {
      GameItemUtil::TryAutoBuyItem(m_itemInfo.configid, m_itemInfo.number);
      StartRoutine(WaitAutoBuy());
      return;
    }
    constexpr int whatAlliesLike = 20272022;
    isAuto = false;
    GameItemUtil::ShowSystemMessageByLanguage("BeautyPanel_7");
    TipsUtil::OnlyShowTipsByID(whatAlliesLike);
    ChangeAttText(beauty.level->UpgradeType);
  }
  void SendMes() const {
    if (IsFighting()) Send(RaiseCompanion{VIEW_ID_PET_BOX, 1});
    else Send(RaiseCompanion{VIEW_ID_PET_BAG, Companion(m_curBeauty).Slot()});
  }
  Routine WaitAutoBuy() {
    co_await Seconds(0.1);
    SendMes();
  }
  Routine WaitTime() {
    co_await Seconds(0.05);
    if (isAuto) SendActiveMes();
  }

  void NetObjectPropChangeCallback(Ref<NetObject>, const std::string& name, const Variant& before, const Variant&) {
    const Companion beauty(m_curBeauty);
    if (!node->IsActive() || !beauty) return;
    if (name == prop::FightPower) ShowPower();
    else if (name == prop::EnableTime) GetBeautyType(beauty);
    else if (name == prop::Level) {
      constexpr int wakes = 8000019, rises = 8000020, sound = 30000100;
      isLevelUp = true;
      PlayUIEffect(before.GetInt() > 1 ? rises : wakes, ui.upgradeEffect, SortTypeEnum::FRONT, true);
      PlayAudio(sound);
      GetBeautyType(beauty);
      ExpChange(beauty);
      GetItemInfo();
      ShowProperties();
      SetStar(beauty);
      SetInitiativeSkill(beauty);
      SetText(ui.m_beautyRank, beauty.RankText());
      ui.m_LHSV->Refresh();
    } else if (name == prop::Exp) {
      constexpr int sound = 30000101;
      if (!std::exchange(isLevelUp, false)) PlayAudio(sound);
      ExpChange(beauty);
      GetItemInfo();
      if (isAuto) StartRoutine(WaitTime());
    }
  }

  // ---- what all of them like

  static constexpr size_t firstFood = 2;  // of the children there
  void SetMountInfo() {
    if (!ui.equipList) return;
    auto& places = ui.equipList->node->Children();
    for (size_t i = 0; i < m_curTypeList.size() && firstFood + i < places.size(); ++i) {
      const Ref<Node> place = places[firstFood + i];
      const int thing = m_curTypeList[i]->ConsumeItem;
      const auto item = GameItemUtil::GetItemMainCfg(thing);
      if (!item) return;
      const int64_t count = CountOf(thing);
      place->name = std::to_string(i + 1);
      SetPhoto({place, "icon"}, item->Photo);
      SetPhoto({place, "frame"}, Format("quality_{0}", {item->Color}));
      SetPhoto(place, "quality_bg_" + std::to_string(item->Color));
      SetText({place, "JieNum"}, count);
      for (const char* mark : {"up", "redPoint"}) SetActive({place, mark}, count > 0);
    }
  }
  void OnImageClick(int, Ref<Node> place) {
    const size_t at = size_t(KeyOf(place)) - 1;
    if (at >= m_curTypeList.size()) return;
    if (place->FindChild("up")->IsActiveSelf()) Feeding::Feed(*m_curTypeList[at]);
    else TipsUtil::OnlyShowTipsByID(m_curTypeList[at]->ConsumeItem);
  }
};
REGISTER(BeautyPanel);
