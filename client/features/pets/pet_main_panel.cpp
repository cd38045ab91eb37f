#include "behaviour/links/hyperlink_manager.h"
#include "kits/companions/growth_panel.h"
#include "net/network_manager.h"
#include "net/things_in.h"
#include "records/companions.h"
#include "ui/openings/companions.h"
#include "ui/panel.h"

struct PetMainPanelManifest {
  WIDGET(TriggerListener, button_perfusion);  // all treats
  WIDGET(TriggerListener, Renewal_button);    // more days of one that comes for some
  WIDGET(TriggerListener, buy_button);
};

// The player's pets. One of them goes with him. Opened with the id of a pet, it shows that one.
class PetMainPanel : public GrowthPanel {
  PetMainPanelManifest more;

 public:
  PetMainPanel() : GrowthPanel({VIEW_ID_GROWTH_BOX}, Fed::Pets) {}
  double PauseOfSteps() const override { return 0.1; }

 private:
  void Init() override {
    GrowthPanel::Init();
    ReadManifest(more);
    SetBtnClick(more.button_perfusion, {this, [this](int, Ref<Node>) { OpenTreats(); }});
    SetBtnClick(more.Renewal_button, {this, [this](int, Ref<Node>) {
      if (Chosen()) OpenPanel(ExtendPet{.thing = Chosen().model->GrowthItem});
    }});
    SetBtnClick(more.buy_button, {this, [](int, Ref<Node>) {
      constexpr int shopOfPets = 17000026;
      HyperlinkManager::BeginHyperlink(shopOfPets);
    }});
  }
  void OnStart() override {
    const auto [wanted] = Given<int>();
    Choose(Data().Count() == 1 ? wanted : 0);
  }

  static std::vector<Ref<NetObject>> Pets() {
    constexpr int pet = 2;
    return ThingsIn(VIEW_ID_GROWTH_BOX, [](auto& thing) {
      const Companion whom(thing);
      return whom && whom.model->NPCType == pet;
    });
  }
  // Of a pet that comes for some days and its like that stays, with the same picture, one is in the list: who is there,
  // or who would stay.
  static bool IsListed(const Companion& pet, const std::vector<Ref<NetObject>>& pets) {
    for (auto& each : pets) {
      const Companion other(each);
      if (other.IsTimed() == pet.IsTimed() || other.model->Photo != pet.model->Photo) continue;
      if (pet.IsTimed()) return !other.IsActive() && pet.IsActive();
      return !other.IsActive() || pet.IsActive();
    }
    return true;
  }
  std::vector<Ref<NetObject>> Roster() const override {
    const std::vector<Ref<NetObject>> all = Pets();
    std::vector<Ref<NetObject>> listed = all;
    std::erase_if(listed, [&](auto& pet) { return !IsListed(Companion(pet), all); });
    return listed;
  }

  bool GoesAlong(const Companion& pet) const override { return MainPlayer()->Get(prop::CutePet) == pet.model->ID; }
  void TakeAlong(const Companion& pet) override { Send(BringCompanion{pet.Slot()}); }
  void ShowMore(const Companion& pet) override {
    SetActive(more.Renewal_button, pet.IsTimed());
    SetActive(more.buy_button, pet.IsTimed() && !pet.IsActive());
  }
  void OpenTreats() {
    const Companion pet = Chosen();
    if (!pet || !pet.IsActive()) return GameItemUtil::ShowSystemMessageByLanguage("Pet_ui_1");
    OpenPanel(SeeFood{.bag = pet.View(), .slot = pet.Slot()});
  }
};
REGISTER(PetMainPanel);
