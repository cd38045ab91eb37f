#include "kits/companions/companion.h"
#include "net/net_object_manager.h"
#include "ui/openings/companions.h"
#include "ui/pages/tab_host.h"
#include "ui/panel.h"

// The window for pets. Opened with "PetMainPanel" and a pet's ID, it shows that pet. Other arguments are the names of
// panels to open.
class PetSelectPanel : public TabHost {
  PAGE(pet_tab, PetMainPanel);
  HANDLER(OnClickEvent);

  void OnStart() override {
    const auto [page, wanted] = Given<std::string, int>();
    if (Data().Count() < 2 || page == "PetMainPanel") {
      PooledList pet;
      if (Data().Count() > 1) pet->Add(wanted);
      return ShowPage("PetMainPanel", pet);
    }
    for (int i = 1; i < Data().Count(); ++i)
      if (const std::string panel = Data().GetString(i); panel == "PerfusionMainPanel") OpenPerfusionMainPanel();
      else if (panel == "PetMainPanel") ShowPage(panel);
      else OpenPanel(panel);
  }
  void OnClickEvent(int, Ref<Node> button) {
    if (button->name != "Exit") return;
    FinishPages();
    Close();
  }
  // The food is for all pets, but the panel needs one of them: the one that is out, or the first.
  static void OpenPerfusionMainPanel() {
    int slot = 0;
    if (Ref<NetView> box = NetObjectManager::GetView(VIEW_ID_GROWTH_BOX))
      box->EnumerateOcuppied([&](int place, const Ref<NetObject>& thing) {
        const Companion pet(thing);
        if (!pet || pet.model->IsAddTime == 1 || !pet.IsActive()) return true;
        const bool goesAlong = MainPlayer()->Get(prop::CutePet) == pet.model->ID;
        if (slot == 0 || goesAlong) slot = place;
        return !goesAlong;
      });
    if (slot > 0) OpenPanel(SeeFood{.bag = VIEW_ID_GROWTH_BOX, .slot = slot});
    else GameItemUtil::ShowSystemMessageByLanguage("Pet_ui_1");
  }
};
REGISTER(PetSelectPanel);
