#include "effects/effect_manager.h"
#include "entity/base/base_entity.h"
#include "kits/companions/growth_panel.h"
#include "net/network_manager.h"
#include "records/companions.h"
#include "records/things.h"
#include "tables/companion_gear.h"
#include "ui/items/item_slot.h"
#include "ui/items/tips_util.h"
#include "ui/openings/companions.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct BeautyPanelManifest {
  WIDGET(Rect, beautyList);  // a page of four of them, and the ways to the others
  WIDGET(TriggerListener, m_btnLeft);
  WIDGET(TriggerListener, m_btnRight);
  WIDGET(TriggerListener, rosterBack);  // four back or on in the list
  WIDGET(TriggerListener, rosterNext);
  WIDGET(Rect, equipList);   // what all of them wear
  WIDGET(TriggerListener, m_EquipTrigger);
  WIDGET(TriggerListener, m_skillTrigger);
  WIDGET(TriggerListener, m_primordiaTrigger);
};

// All allies that the valley has. Those whom the player has met are won over and raised; one of them fights beside him.
// Opened with two values, the second is whom it shows.
class BeautyPanel : public GrowthPanel {
  OPERATION(DoOpenPerfuSion);
  OPERATION(DoPrimordiaClick);
  HANDLER(OnBeautyPanelCellClick);
  HANDLER(DoLeftButton);
  HANDLER(DoRightButton);
  HANDLER(ClickShowWearEquipInfo);
  static constexpr int four = 4;
  BeautyPanelManifest more;
  std::map<int, Ref<NetObject>> strangers;  // allies whom he has not met, made of their ids alone
  int currentPage = 1, windowStart = 0;

 public:
  BeautyPanel() : GrowthPanel({VIEW_ID_PET_BOX, VIEW_ID_PET_BAG}, Fed::Allies) {}
  double PauseOfSteps() const override { return 0.05; }
  void DoOpenPerfuSion() { OpenFor(EquipAlly()); }
  void DoPrimordiaClick() {
    if (Chosen() && Chosen().IsActive()) OpenFor(FeedAllyGear());
  }

 private:
  void Init() override {
    GrowthPanel::Init();
    ReadManifest(more);
    for (auto& model : ConfigManager::Get<CommonModelCfgLoader>()->GetBeauty())
      strangers[model->ID] = NetObjectManager::CreateClientObject(model->ID);
    SetBtnClick(more.m_btnLeft, {this, [this](int, Ref<Node>) { TurnTo(currentPage - 1); }});
    SetBtnClick(more.m_btnRight, {this, [this](int, Ref<Node>) { TurnTo(currentPage + 1); }});
    SetBtnClick(more.m_EquipTrigger, {this, [this](int, Ref<Node>) { OpenFor(EquipAlly()); }});
    SetBtnClick(more.m_skillTrigger, {this, [this](int, Ref<Node>) { OpenFor(TeachAlly()); }});
    SetBtnClick(more.m_primordiaTrigger, {this, [this](int, Ref<Node>) { DoPrimordiaClick(); }});
  }
  void OnStart() override {
    const auto [page, wanted] = Given<std::string, int>();
    currentPage = 1;
    Choose(wanted);
    if (ChosenAt() >= four) TurnTo(ChosenAt() / four + 1);
  }
  void Register() override {
    GrowthPanel::Register();
    Listen(VIEW_ID_PET_EQUIP_BOX, {this, &BeautyPanel::ShowWorn});
  }
  void OpenFor(auto opening) {
    opening.ally = Chosen().object;
    if (opening.ally) OpenPanel(opening);
  }

  std::vector<Ref<NetObject>> Roster() const override {
    std::vector<Ref<NetObject>> all;
    for (auto& model : ConfigManager::Get<CommonModelCfgLoader>()->GetBeauty()) {
      Ref<NetObject> ally;
      for (auto id : {VIEW_ID_PET_BOX, VIEW_ID_PET_BAG})
        if (Ref<NetView> view = NetObjectManager::GetView(id); view && !ally) ally = view->GetViewObjectByID(model->ID);
      all.push_back(ally ? ally : strangers.at(model->ID));
    }
    return all;
  }
  bool GoesAlong(const Companion& ally) const override { return ally.View() == VIEW_ID_PET_BOX && ally.Slot() == 1; }
  void TakeAlong(const Companion& ally) override {
    Send(MoveThing{.from = VIEW_ID_PET_BAG, .thing = ally.Slot(), .to = VIEW_ID_PET_BOX, .place = 1});
  }
  std::string HintFor(const Companion& ally) const override {
    if (ally.Slot() >= 0 && ally.IsTimed() && !ally.IsActive()) return "";  // his time is out: he is won over anew
    if (ally.Slot() >= 0 && (ally.IsActive() || ally.model->UnlockType != 0)) return GrowthPanel::HintFor(ally);
    return GetLanguageText(ally.model->UnlockText.empty() ? "companion_not_met" : ally.model->UnlockText);
  }
  void ShowFigure(const Companion& ally) override {
    GrowthPanel::ShowFigure(ally);
    StartRoutine(Appear(ui.RawImage->renderObj));
  }
  Routine Appear(Ref<RenderObject> stage) {
    constexpr int petals = 3100093;
    while (stage && !stage->IsDone()) co_await NextFrame();
    Ref<NetObjectRenderObject> figure = stage.As<NetObjectRenderObject>();
    if (figure && figure->Entity() && ui.RawImage->renderObj == stage)
      EffectManager::Play(petals, nullptr, Ref<Node>(figure->Entity()->node));
  }
  void ShowMore(const Companion&) override {
    ShowPage();
    ShowWorn();
  }

  // ---- pages of four

  int Pages() const { return (int(Listed().size()) + four - 1) / four; }
  void TurnTo(int page) {
    if (page < 1 || page > Pages()) return;
    currentPage = page;
    ShowPage();
  }
  void ShowPage() {
    const int first = (currentPage - 1) * four;
    if (more.beautyList)
      for (auto& icon : more.beautyList->node->Children()) {
        const size_t at = size_t(first + icon->SiblingIndex());
        icon->SetActive(at < Listed().size());
        if (at >= Listed().size()) continue;
        const Companion ally(Listed()[at]);
        icon->name = std::to_string(ally.model->ID);
        SetPhoto({icon, "beautyIcon"}, "quality_bg_" + std::to_string(std::max(1, ally.model->color)));
        SetPhoto({icon, "icon"}, ally.model->Photo);
        SetActive({icon, "select"}, int(at) == ChosenAt());
      }
  }
  void OnBeautyPanelCellClick(int, Ref<Node> icon) {
    auto is = [id = KeyOf(icon)](const Ref<NetObject>& ally) { return ally->ConfigID() == id; };
    ChooseAt(int(std::ranges::find_if(Listed(), is) - Listed().begin()));
  }

  // The list goes on by four, and the choice with it.
  void DoLeftButton(int, Ref<Node>) { MoveWindow(-four); }
  void DoRightButton(int, Ref<Node>) { MoveWindow(four); }
  void MoveWindow(int by) {
    const int to = std::clamp(windowStart + by, 0, std::max(0, int(Listed().size()) - four)), moved = to - windowStart;
    if (moved == 0) return;
    windowStart = to;
    ChooseAt(std::clamp(ChosenAt() + moved, 0, int(Listed().size()) - 1));
    ScrollTo(windowStart);
  }

  // ---- what they wear

  static Ref<NetObject> WornAt(int place) { return NetObjectManager::GetNetObject(VIEW_ID_PET_EQUIP_BOX, place); }
  void ShowWorn() {
    for (auto& place : more.equipList->node->Children()) {
      Ref<NetObject> worn = WornAt(KeyOf(place));
      ShowItem(place, worn);
      SetActive({place, "label"}, !worn);
    }
  }
  void ClickShowWearEquipInfo(int, Ref<Node> slot) {
    const int place = KeyOf(slot);
    const Companion ally = Chosen();
    Ref<NetObject> worn = WornAt(place);
    if (!ally || ally.Slot() < 0) return GameItemUtil::ShowSystemMessageByLanguage("companion_not_met");
    auto replace = [ally, place] { OpenPanel(EquipAlly{.ally = ally.object, .place = place}); };
    if (!worn) return replace();
    TipsUtil::ShowTipsByTwoCallback(worn, BUTTON_CONTENT::Unload,
        {this,
            [ally, worn, place] {
      if (WornAt(place) == worn) Send(UndressCompanion{ally.View(), ally.Slot(), place});
    }},
        BUTTON_CONTENT::Replace, {this, replace});
  }
};
REGISTER(BeautyPanel);
