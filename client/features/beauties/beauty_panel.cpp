#include "features/beauties/beauty_panel.h"

#include "core/helpers/convert.h"
#include "effects/effect_manager.h"
#include "entity/base/base_entity.h"
#include "kits/companions/feeding.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "records/companions.h"
#include "records/equipment.h"
#include "records/things.h"
#include "tables/bosses.h"
#include "tables/property_texts.h"
#include "tables/skills.h"
#include "ui/items/tips_util.h"
#include "ui/red_points/red_points.h"

REGISTER(BeautyPanel);

void BeautyPanel::DoPrimordiaClick() {
  if (IsWon()) OpenPanel(FeedAllyGear{.ally = m_curBeauty});
}

void BeautyPanel::Init() {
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

void BeautyPanel::OnStart() {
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

void BeautyPanel::Register() {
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

void BeautyPanel::FollowBeauties() {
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

void BeautyPanel::OnUpdate() {
  if (!isCountTime || FrameClock::Now() - lastTime < 1) return;
  lastTime = FrameClock::Now();
  DoUpdateEnableTime();
}

// ---- who there is

Ref<NetObject> BeautyPanel::HeldBeauty(int id) {
  if (Ref<NetObject> beauty = BattleBeauty(); beauty && beauty->ConfigID() == id) return beauty;
  const Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_PET_BAG);
  return bag ? bag->GetViewObjectByID(id) : nullptr;
}

Ref<NetObject> BeautyPanel::BeautyOf(int id) {
  const Ref<NetObject> beauty = HeldBeauty(id);
  return beauty ? beauty : NetObjectManager::CreateClientObject(id);
}

int BeautyPanel::PositionOf(int id) const {
  const auto found = std::ranges::find(m_modelCfgs, id, [](auto& model) { return model->ID; });
  return found == m_modelCfgs.end() ? -1 : int(found - m_modelCfgs.begin());
}

void BeautyPanel::OnBeautyPanelClick(int position) {
  isAuto = false;
  const int id = m_modelCfgs[size_t(position)]->ID;
  m_beautyType = HeldBeauty(id) ? None : Locked;
  m_curBeauty = BeautyOf(id);
  m_battlePos = position;
  ShowModel(false);
  RefreshView();
  ui.m_LHSV->Refresh();
}

void BeautyPanel::OnBeautyPanelCellClick(int, Ref<Node> cell) {
  const int index = ui.m_LHSV->GetIndex(cell);
  const int position = index < 0 ? PositionOf(KeyOf(cell)) : index + beautyPosListStartIndex;
  if (position >= 0) OnBeautyPanelClick(position);
}

void BeautyPanel::DataShowBeauty() {
  if (Data().Count() < 2) return;
  const int position = PositionOf(ParseInt(Data().GetString(1)));
  if (position < 0) return;
  if (currentPage * four <= position) RefreshIcon(currentPage + 1);
  OnBeautyPanelClick(position);
}

void BeautyPanel::MoveWindow(int by) {
  isAuto = false;
  const int last = std::max(0, int(m_modelCfgs.size()) - four);
  const int moved = std::clamp(beautyPosListStartIndex + by, 0, last) - beautyPosListStartIndex;
  if (moved == 0) return;
  beautyPosListStartIndex += moved;
  OnBeautyPanelClick(std::clamp(m_battlePos + moved, 0, int(m_modelCfgs.size()) - 1));
}

void BeautyPanel::RefreshIcon(int page) {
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

void BeautyPanel::OnItemShowHandle(Ref<LoopViewPoolCell> cell, int index) {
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

void BeautyPanel::ShowModel(bool reload) {
  ui.m_uimodel->ChangeNetObjModel(m_curBeauty, reload);
  const auto row = ConfigManager::Get<BossCloneLoader>()->GetConfigForModel(m_curBeauty->ConfigID());
  if (!row) return;
  constexpr float defaultUIModelSize = 1.3f;
  ui.m_uimodel->cameraOrthographicSize(row->Size > 0 ? row->Size : defaultUIModelSize);
  ui.m_uimodel->cameraPos(row->Position.empty() ? Vec3(0) : GameConvert::Vector3Convert(row->Position, ','));
  ui.m_uimodel->OrientVector3(FromEuler(row->UIModelRotation) * Vec3(0, 0, 1));
}

void BeautyPanel::SetEffect() {
  constexpr int petals = 3100093;
  if (const Ref<BaseEntity> figure = ui.m_uimodel->modelEntity())
    EffectManager::Play(petals, nullptr, Ref<Node>(figure->node));
}

void BeautyPanel::RefreshView() {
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

void BeautyPanel::GetBeautyType(const Companion& beauty) {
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

void BeautyPanel::ShowPower() {
  const int64_t power = m_curBeauty->Get(prop::FightPower);
  SetActive(ui.m_fightObj, power > 0);
  SetText(ui.m_fighting, power);
}

void BeautyPanel::ShowTimeLeft() {
  const int64_t left = m_curBeauty->Get(prop::EnableTime) - ServerTimeManager::GetServerTime();
  SetText(ui.timeLimitCountText, GameItemUtil::FormatTimeSpanToString(std::chrono::seconds(left / 1000)));
}

void BeautyPanel::DoUpdateEnableTime() {
  if (m_curBeauty->Get(prop::EnableTime) > ServerTimeManager::GetServerTime()) return ShowTimeLeft();
  isCountTime = false;
  OnStart();
}

void BeautyPanel::SetInitiativeSkill(const Companion& beauty) const {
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

void BeautyPanel::OnSkillClick(int, Ref<Node> icon) {
  if (const int skill = KeyOf(icon); FindSkill(skill)) TipsUtil::OnlyShowTipsByID(skill);
}

void BeautyPanel::ShowProperties() {
  struct Line {
    std::string name, value, gain;
  };
  const Companion beauty(m_curBeauty);
  if (!beauty) return;
  const std::vector<int64_t> gains = beauty.Gains();
  std::vector<Line> lines;
  if (IsActive() && !beauty.IsTimed()) {
    for (auto& given : GameItemUtil::GainsOf(beauty.object, AddedProperties::Record, 1))
      lines.push_back(
          {given.name, given.amount, lines.size() < gains.size() ? GameItemUtil::GetProStr(gains[lines.size()]) : ""});
  } else
    for (const int64_t gain : gains) {
      const std::string amount = GameItemUtil::GetProStr(gain);
      lines.push_back(
          {GameItemUtil::GetPropertyLanguage(gain).value_or(""), IsActive() ? amount : "0", IsActive() ? "" : amount});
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

void BeautyPanel::SetStar(const Companion& beauty) const {
  if (!IsActive() || beauty.IsTimed()) return;
  const int stars = beauty.level->StarNum;
  const Ref<Node> view = ui.attributeView->node, isHighest = view->Find("button_close");
  for (auto& star : view->Find("star")->Children())
    star->SetActive(star->SiblingIndex() < (isHighest->IsActiveSelf() ? 10 : stars));
  for (auto& star : view->Find("starhide")->Children())
    star->SetActive(star->SiblingIndex() >= stars && star->SiblingIndex() < stars + 10);
}

// ---- into the fight, and what she wears

void BeautyPanel::DoCombat() {
  SetActive(ui.m_combat, false);
  if (IsWon())
    Send(MoveThing{.from = VIEW_ID_PET_BAG, .thing = Companion(m_curBeauty).Slot(), .to = VIEW_ID_PET_BOX, .place = 1});
}

void BeautyPanel::PetViewChange(Ref<NetView>, NetViewChangeTypes change, int slot, int, Ref<NetObject> beauty) {
  if (slot != 1) return;
  if (change == NetViewChangeTypes::Add) m_curBeauty = beauty;
  FollowBeauties();
}

void BeautyPanel::ClickShowWearEquipInfo(int, Ref<Node> place) {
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
