#pragma once  // The screen of the allies: BeautyPanel; what raises them is in beauty_growth.cpp
#include "figures/ui_model.h"
#include "kits/companions/companion.h"
#include "kits/companions/companion_cell.h"
#include "net/net_object_manager.h"
#include "ui/buttons/auto_buy_item.h"
#include "ui/items/consume_helper.h"
#include "ui/openings/companions.h"
#include "ui/panel.h"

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
  void DoPrimordiaClick();

 private:
  void Init() override;
  void OnStart() override;
  void Register() override;
  void UnRegister() override { beauties.EndAll(); }
  void FollowBeauties();
  void OnUpdate() override;

  // ---- who there is

  static Ref<NetObject> BattleBeauty() { return NetObjectManager::GetNetObject(VIEW_ID_PET_BOX, 1); }
  static Ref<NetObject> HeldBeauty(int id);
  static Ref<NetObject> BeautyOf(int id);
  int PositionOf(int id) const;
  bool IsFighting() const { return m_curBeauty && m_curBeauty == BattleBeauty(); }
  bool IsActive() const { return m_beautyType == activated || m_beautyType == ascend; }
  bool IsWon() const { return m_beautyType != Locked && m_beautyType != inactivated; }

  void OnBeautyPanelClick(int position);
  void OnBeautyPanelCellClick(int, Ref<Node> cell);
  void DataShowBeauty();

  // The window of the list goes on by four, and the choice with it.
  void DoLeftButton(int, Ref<Node>) { MoveWindow(-four); }
  void DoRightButton(int, Ref<Node>) { MoveWindow(four); }
  void MoveWindow(int by);
  void RefreshIcon(int page);
  void OnItemShowHandle(Ref<LoopViewPoolCell> cell, int index);

  // ---- the shown one

  void ShowModel(bool reload);
  void SetEffect();

  void RefreshView();
  void GetBeautyType(const Companion& beauty);
  void ShowPower();
  void ShowTimeLeft();
  void DoUpdateEnableTime();

  void SetInitiativeSkill(const Companion& beauty) const;
  void OnSkillClick(int, Ref<Node> icon);

  void ShowProperties();
  void SetStar(const Companion& beauty) const;

  // ---- into the fight, and what she wears

  void DoCombat();
  void PetViewChange(Ref<NetView>, NetViewChangeTypes change, int slot, int, Ref<NetObject> beauty);
  void ClickShowWearEquipInfo(int, Ref<Node> place);

  // ---- what raises her

  void GetItemInfo();
  static void ShowProgress(const Ref<Slider>& slider, const Ref<Text>& text, int64_t has, int64_t needs);
  int HighestLevel(const Companion& beauty) const;
  static int LevelOf(const Companion& beauty) { return std::max(1, beauty.object->Get(prop::Level)); }
  void ExpChange(const Companion& beauty);
  void ChangeAttText(int row);
  void ShowAuto();

  bool HasEnough() const { return CountOf(m_itemInfo.configid) >= std::max(1, m_itemInfo.number); }
  void DoActivate();
  void DoAutoActivate();
  void SendActiveMes();
  void SendMes() const;
  Routine WaitAutoBuy();
  Routine WaitTime();

  void NetObjectPropChangeCallback(Ref<NetObject>, const std::string& name, const Variant& before, const Variant&);

  // ---- what all of them like

  static constexpr size_t firstFood = 2;  // of the children there
  void SetMountInfo();
  void OnImageClick(int, Ref<Node> place);
};
