#pragma once
#include "core/game_event_manager.h"
#include "figures/render_object.h"
#include "platform/scene/manager.h"

// What a camera draws a figure into. Its edges are as smooth as the device can afford: with more samples than the
// player's picture has, it would need shaders of its own, made in the frame in which the first figure shows.
Ref<RenderTexture> PictureOfFigure(int width, int height);

using RenderObjects = std::map<std::string, Ref<RenderObject>>;  // by their keys

// A place with a camera, where one thing at a time is seen.
struct RenderStage {
  Ref<Node> root;
  Ref<Camera> camera;
  Ref<UIModelCamera> modelCamera;
  Ref<RenderObject> current;

  static RenderStage At(const Ref<Node>& root);
  using Maker = std::function<Ref<RenderObject>()>;
  Ref<RenderObject> Show(
      RenderObjects& objects, const std::string& key, Vec3 offsetPos, Vec3 rotation, bool isOffset, const Maker& make);
};

// A stage that belongs to one panel, with a picture of its own.
class RenderRootObject : public Object {
 public:
  RenderRootObject(const Ref<Node>& pattern, Vec3 position, std::string uiName, bool highTex, float xAngle);
  const std::string uiName;
  RenderStage stage;
  RenderObjects objects;
  void Dispose();
};

// The stages on which panels show figures and things in space. A panel asks for one of them, and gives it to
// its RenderRotation, which shows the picture of the stage's camera:
//
//   ui.figure->SetRenderObject(RenderTextureManager::RenderPlayerEntity(MainPlayer()));
//
// There is one stage for players and one for everything else, each with one thing at a time. For several at
// once, the "Multi" operations give every thing a stage of its own, until the panel clears them or is gone. What has
// been shown stays ready for half a minute; everything goes with the scene. The result is never none.
class RenderTextureManager : public ManagerTemplate<RenderTextureManager> {
 public:
  static Ref<RenderObject> RenderTemplate(const std::string& bundlePath, const std::string& assetName,  // lasting
      Vec3 offsetPos = Vec3(0), Vec3 rotation = Vec3(0), bool isOffset = true, bool cfgRotation = false);
  static Ref<RenderObject> RenderNpcEntity(
      Ref<NetObject> object, Vec3 offsetPos = Vec3(0), Vec3 rotation = Vec3(0), bool isOffset = true);
  static Ref<RenderObject> RenderPlayerEntity(
      Ref<NetObject> object, Vec3 offsetPos = Vec3(0), Vec3 rotation = Vec3(0), bool isOffset = true);

  // highTex: a picture of twice the size; xAngle: how far the camera looks down, in degrees.
  static Ref<RenderObject> RenderMultiTemplate(const std::string& bundlePath, const std::string& assetName,
      Vec3 offsetPos, Vec3 rotation, const std::string& uiName, bool isOffset, bool cfgRotation, bool highTex = false,
      float xAngle = 0);
  static Ref<RenderObject> RenderMultiEntity(Ref<NetObject> object, Vec3 offsetPos, Vec3 rotation,
      const std::string& uiName, bool isOffset, bool highTex = false, float xAngle = 0);
  static void ClearMultiRender(const std::string& uiName = {});  // of that panel, or of all
  OPERATION(ClearRenderTexture);  // the same for who may not know this room
  void ClearRenderTexture(const std::string& uiName) { ClearMultiRender(uiName); }

  static Ref<Node> renderRoot() { return Instance()->root_; }  // lasting
  static Color renderColor() { return Instance()->renderColor_; }      // of the light there,
  static Vec3 lightForward() { return Instance()->lightForward_; }     // and the way towards it

 private:
  void InitManager() override;
  void OnUpdate() override;
  void OnExitScene(GameEventTypes, QuickVarList&);
  void OnDestroyPanel(GameEventTypes, QuickVarList& args);
  void LoadRenderRoot();
  void Sweep(RenderObjects& objects, std::initializer_list<RenderStage*> stages);
  RenderRootObject& StageFor(const std::string& key, const std::string& uiName, bool highTex, float xAngle);

  Ref<Node> root_, pattern_;
  RenderStage npcs_, players_;
  RenderObjects shared_;  // of both
  std::vector<Ref<RenderRootObject>> roots_;
  Color renderColor_{1, 0, 0, 1};
  Vec3 lightForward_{0, -1, 0};
};
