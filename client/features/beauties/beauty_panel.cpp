#include "features/companions/growth_panel.h"
#include "net/network_manager.h"
#include "ui/panel.h"

struct BeautyPanelManifest {
  WIDGET(TriggerListener, m_EquipTrigger);
  WIDGET(TriggerListener, m_skillTrigger);
  WIDGET(TriggerListener, m_primordiaTrigger);
};

// All allies that the valley has. Those whom the player has met are won over and raised; one of them fights beside him.
// Opened with two values, the second is whom it shows.
class BeautyPanel : public GrowthPanel {
  OPERATION(DoOpenPerfuSion);
  OPERATION(DoPrimordiaClick);
  BeautyPanelManifest more;
  std::map<int, Ref<NetObject>> strangers;  // allies whom he has not met, made of their ids alone

 public:
  BeautyPanel() : GrowthPanel({VIEW_ID_PET_BOX, VIEW_ID_PET_BAG}, Fed::Allies) {}
  void DoOpenPerfuSion() { OpenFor("BeautyEquipPanel"); }
  void DoPrimordiaClick() { if (Chosen() && Chosen().IsActive()) OpenFor("BeautyPrimordialUIPanel"); }

 private:
  void Init() override {
    GrowthPanel::Init();
    ReadManifest(more);
    for (auto& model : ConfigManager::Get<CommonModelCfgLoader>()->GetBeauty()) strangers[model->ID] = NetObjectManager::CreateClientObject(model->ID);
    SetBtnClick(more.m_EquipTrigger, {this, [this](int, Ref<Node>) { OpenFor("BeautyEquipPanel"); }});
    SetBtnClick(more.m_skillTrigger, {this, [this](int, Ref<Node>) { OpenFor("BeautySkillUIPanel"); }});
    SetBtnClick(more.m_primordiaTrigger, {this, [this](int, Ref<Node>) { DoPrimordiaClick(); }});
  }
  void OnStart() override { Choose(Data().Count() > 1 ? Data().GetInt(1) : 0); }
  void OpenFor(const char* panel) { if (Chosen()) OpenPanel(panel, UILAYER::NORMAL, {Chosen().object}); }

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
    NetworkManager::SendCustom(CLIENT_CUSTOMMSG_MOVEITEM, {int(VIEW_ID_PET_BAG), ally.Slot(), int(VIEW_ID_PET_BOX), 1});
  }
  std::string HintFor(const Companion& ally) const override {
    if (ally.Slot() >= 0 && (ally.IsActive() || ally.model->UnlockType != 0)) return GrowthPanel::HintFor(ally);
    return GetLanguageText(ally.model->UnlockText.empty() ? "companion_not_met" : ally.model->UnlockText);
  }
  void ShowMore(const Companion& ally) override {
    for (auto& button : {more.m_EquipTrigger, more.m_skillTrigger, more.m_primordiaTrigger}) SetGrey(button, !ally.IsActive());
  }
};
REGISTER(BeautyPanel);
