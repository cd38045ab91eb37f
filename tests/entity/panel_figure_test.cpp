/*
 * Puts render objects from RenderTextureManager on widgets in panels and checks when they load,
 * appear, hide and are disposed. The fixture builds its managers once the tables are ready, and
 * game time passes only in the frames that a test runs. A test asks for a render object, hands it
 * to a widget, draws until it has loaded, then lets seconds pass or raises events to see what
 * survives. The headless window gives pixels that can be counted or saved.
 */
#include "figures/render_rotation.h"
#include "figures/render_texture_manager.h"
#include "figures/ui_model.h"
#include "platform/draw/camera.h"
#include "platform/widgets/canvas.h"
#include "tests/entity/world.h"
#include "ui/panels/panel_manager.h"

// Figures in panels. Also takes pictures for people to look at: panel_*.png in the folder for temporary files.
struct PanelFigureTest : EntityTest {
  Window window{{.width = 1280, .height = 720, .headless = true}};
  // The window is a member, so it exists before these managers are created.
  PanelFigureTest() {
    PanelManager::CreateInstance();
    RenderTextureManager::CreateInstance();
    Frame();
  }
  static Ref<NetObject> Player(int64_t id) {
    Ref<NetObject> object = New<NetObject>(id, 0);
    for (auto& [name, value] : std::initializer_list<std::pair<const char*, Variant>>{
             {"RoleKey", 5}, {"Sex", 0}, {"Weapon", 20000011}, {"Head", 2}})
      object->SetProperty(name, value);
    return object;
  }
  // The node takes the layer of the panel parent. The RawImage goes on before the widget, so the
  // widget finds it on its own node.
  template <class Widget>
  static Ref<Widget> AddWidget(Vec2 at, Vec2 size) {
    Ref<Node> node = Scene::AddRect("figure", PanelManager::Parent());
    node->SetLayerOfAll(PanelManager::Parent()->layer);
    node->GetRect()->SetAnchoredPosition(at);
    node->GetRect()->SetSizeDelta(size);
    node->Add<RawImage>();
    return node->Add<Widget>();
  }
  // Time moves first, then the layout, then the cameras, so the picture shows the state of this
  // frame.
  static void Draw() {
    Frame();
    Canvases::LayOut();
    Cameras::DrawAll();
  }
  // The 30 further frames are one second of game time, for figures that appear a moment after
  // loading. A timeout fails the test but doesn't stop it.
  static void DrawUntil(auto done) {
    EXPECT_TRUE(Comes(done, Draw));
    for (int i = 0; i < 30; ++i) Draw();
  }
  static void Take(const std::string& name) {
    Files::Write(testing::TempDir() + "/panel_" + name + ".png", WritePng(*GraphicsDevice::Current().Read()));
  }
  static int Covered(const Ref<Texture>& picture) {  // the number of pixels that aren't transparent
    int count = 0;
    for (int y = 0; y < picture->height; ++y)
      for (int x = 0; x < picture->width; ++x) count += picture->PixelAt(x, y).a > 0;
    return count;
  }
};

// The second figure is requested while the first still loads. The first finishes all the same, and
// its entity must then stay invisible. The reference in "late" lets the test look at it after it
// was replaced.
TEST_F(PanelFigureTest, AFigureThatIsReplacedWhileItLoadsStaysHidden) {
  Ref<RenderObject> late = RenderTextureManager::RenderNpcEntity(New<NetObject>(9, 6001), Vec3(0), {1, 0, 0});
  RenderTextureManager::RenderNpcEntity(New<NetObject>(10, 6002), Vec3(0), {1, 0, 0});
  DrawUntil([&] { return late->IsDone(); });
  EXPECT_FALSE(late.As<NetObjectRenderObject>()->Entity()->IsVisible());
}

TEST_F(PanelFigureTest, AFigureIsThereWhenItsScreenComesBack) {
  auto widget = AddWidget<RenderRotation>({0, 0}, {600, 900});
  Ref<RawImage> picture = widget->node->Get<RawImage>();
  widget->SetRenderObject(RenderTextureManager::RenderPlayerEntity(Player(7)));
  EXPECT_EQ(picture->color->a, 0);  // the figure appears after a moment
  widget->node->SetActive(false);   // as if a cut-scene began
  // The half second passes while the node is inactive. No frame runs between SetActive(true) and
  // the check, so the picture must be opaque at once.
  Run(0.5f);
  widget->node->SetActive(true);
  EXPECT_EQ(picture->color->a, 1);
}

TEST_F(PanelFigureTest, StagesShowOneThingAtATimeAndKeepTheOthersForAWhile) {
  auto hero = AddWidget<RenderRotation>({-420, 0}, {600, 900});
  auto wolf = AddWidget<RenderRotation>({360, 200}, {700, 420});
  auto sword = AddWidget<RenderRotation>({360, -250}, {400, 400});
  Ref<RenderObject> figure = RenderTextureManager::RenderPlayerEntity(Player(7));
  hero->SetRenderObject(figure);
  Ref<RenderObject> beast = RenderTextureManager::RenderNpcEntity(New<NetObject>(9, 6001), Vec3(0), {1, 0, 0});
  wolf->SetRenderObject(beast);
  sword->SetRenderObject(RenderTextureManager::RenderMultiTemplate(
      "effects/fx_20000011.bundle", "20000011", Vec3(0), Vec3(0), "BagPanel", true, false));
  DrawUntil([&] { return figure->IsDone() && beast->IsDone() && sword->renderObj->IsDone(); });
  Take("stages");
  // Reads the target of each render camera, not the window, so an empty stage can't hide behind
  // another widget.
  for (auto& widget : {hero, wolf, sword})
    EXPECT_GT(Covered(GraphicsDevice::Current().Read(widget->renderObj->renderCamera->target)), 500);

  Ref<RenderObject> boss = RenderTextureManager::RenderNpcEntity(New<NetObject>(10, 6101));
  // Monsters with the same config ID share one.
  EXPECT_EQ(RenderTextureManager::RenderNpcEntity(New<NetObject>(11, 6101)), boss);
  // Frames of a millisecond let the boss load while hardly any game time passes for the beast that
  // it replaced.
  EXPECT_TRUE(Comes([&] { return boss->IsDone(); }, [] { Frame(0.001f); }));  // its time counts from then on
  // The beast is still kept after 20 seconds, and asking for it again returns the same object.
  // That makes the boss the one that waits: 31 seconds later it is disposed, while the beast
  // stays.
  for (int second = 0; second < 20; ++second) Frame(1);
  EXPECT_FALSE(beast->IsDisposed);
  EXPECT_EQ(RenderTextureManager::RenderNpcEntity(New<NetObject>(9, 6001)), beast);
  for (int second = 0; second < 31; ++second) Frame(1);
  EXPECT_TRUE(boss->IsDisposed);
  EXPECT_FALSE(beast->IsDisposed);
  // The sword was made for "BagPanel", so closing the panel of that name disposes it. The figure
  // and the beast go with the scene.
  PooledList closed{"BagPanel"};
  GameEventManager::RaiseEvent(GameEventTypes::DestroyPanelEvent, closed);
  EXPECT_TRUE(sword->renderObj->IsDisposed);
  GameEventManager::RaiseEvent(GameEventTypes::ExitScene);
  EXPECT_TRUE(beast->IsDisposed && figure->IsDisposed);
}

TEST_F(PanelFigureTest, WhatNoWidgetShowsAnyMoreIsNotDrawnAndGoes) {
  auto widget = AddWidget<RenderRotation>({0, 0}, {400, 400});
  std::vector<Ref<RenderObject>> swords;
  for (const char* sword : {"20000011", "20000031"}) {
    const std::string bundle = Format("effects/fx_{0}.bundle", {sword});
    swords.push_back(
        RenderTextureManager::RenderMultiTemplate(bundle, sword, Vec3(0), Vec3(0), "BagPanel", true, false));
    // In the second round the new sword takes the place of the first on the same widget.
    widget->SetRenderObject(swords.back());
    DrawUntil([&] { return swords.back()->IsDone(); });
  }
  EXPECT_FALSE(swords[0]->active);
  EXPECT_TRUE(swords[1]->active);
  // Both swords wait equally long, but only the one without a widget is disposed. The references
  // in the vector don't keep it.
  for (int second = 0; second < 31; ++second) Frame(1);
  EXPECT_TRUE(swords[0]->IsDisposed);
  EXPECT_FALSE(swords[1]->IsDisposed);
}

TEST_F(PanelFigureTest, AWidgetShowsACharacterThatFollowsItsObject) {
  Ref<NetObject> object = Player(7);
  object->Set(prop::MountFacadeState, 1);
  auto widget = AddWidget<UIModel>({-300, 0}, {600, 900});
  widget->ChangeNetObjModel(object, false);
  auto thing = AddWidget<UIModel>({400, 0}, {500, 500});
  thing->ChangeObjectModel("20000031", "effects/fx_20000031.bundle");
  int finished = 0;
  // The callback is added after the model was requested, so it relies on loading to finish in a
  // later frame. It must come twice before the test goes on.
  widget->onFinish.Add({widget.get(), [&] { ++finished; }});
  DrawUntil([&] { return finished == 2 && thing->GetObj() && thing->node->Get<RawImage>()->IsEnabled(); });
  Take("model");

  // The figure has a net object of its own. A new weapon reaches it, but mounting and death don't,
  // not even the mount state that was set before the widget got the object.
  Ref<NetObject> shown = widget->modelEntity()->netObject;
  object->Set(prop::MountFacadeState, 2);
  object->SetPropByte("Dead", 1);
  object->Set(prop::Weapon, 20000012);
  EXPECT_EQ(shown->Get(prop::MountFacadeState), 0);
  EXPECT_EQ(shown->GetPropByte("Dead"), 0);
  EXPECT_EQ(shown->Get(prop::Weapon), 20000012);

  Ref<BaseEntity> figure = widget->modelEntity();
  widget->ChangeNetObjModel(Player(8), false);
  EXPECT_EQ(widget->modelEntity(), figure);  // the figure stays if its kind is the same
  Scene::DestroyNow(widget->node);
  Run(0.1f);
  // The test still holds the reference, but it equals nullptr once the entity is destroyed.
  EXPECT_EQ(figure, nullptr);
}
