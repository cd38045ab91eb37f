#pragma once
#include "platform/text/text.h"
#include "platform/widgets/canvas.h"
#include "platform/widgets/slider.h"
#include "play/input/input_manager.h"
#include "tests/combat/fight.h"
#include "tests/combat/rules.h"
#include "ui/panels/panel_manager.h"

// The player in the village, with panels of the main screen.
struct HudTest : FightTest {
  Ref<NetObject> object = player->netObject, scene = NetObjectManager::Scene();
  HudTest() {
    PanelManager::CreateInstance();
    InputManager::CreateInstance();
  }

  static Ref<Node> At(const char* panel, const char* path) {
    return PanelManager::GetPanel(panel)->node->FindBelow(path);
  }
  static bool IsShown(const char* panel, const char* path) { return At(panel, path)->IsActive(); }
  static std::string TextOf(const char* panel, const char* path) {
    return IsShown(panel, path) ? At(panel, path)->GetBelow<Text>()->Caption() : "-";
  }
  static float ShareOf(const char* panel, const char* path) { return At(panel, path)->GetBelow<Slider>()->value; }
  static void Click(const char* panel, const char* path) {
    PointerEvent finger;
    At(panel, path)->Get<TriggerListener>()->OnPointer(PointerKind::Click, finger);
  }
  void Set(std::initializer_list<std::pair<const char*, Variant>> properties) {
    for (auto& [name, value] : properties) object->SetProperty(name, value);
  }
  // Adds an empty view of the server, such as a bag. Use Put() to fill its slots, which begin at 1.
  static Ref<NetView> AddView(int id, int capacity) {
    Ref<NetView> view = New<NetView>(id, capacity);
    NetObjectManager::AddView(view);
    return view;
  }
  static Ref<NetObject> Put(const Ref<NetView>& view, int slot, int config,
      std::initializer_list<std::pair<const char*, Variant>> properties = {}) {
    Ref<NetObject> thing = New<NetObject>(view->ID(), config);
    for (auto& [name, value] : properties) thing->SetProperty(name, value);
    view->AddViewObject(slot, thing);
    return thing;
  }
};
