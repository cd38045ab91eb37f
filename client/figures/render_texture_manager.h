#pragma once
#include "core/game_event_manager.h"
#include "figures/render_object.h"
#include "platform/scene/manager.h"

// Makes the picture that a camera draws a figure into. It uses no more samples for smooth edges than the main picture.
// Otherwise it would need shaders of its own, which would be made in the frame in which the first figure appears.
Ref<RenderTexture> PictureOfFigure(int width, int height);

using RenderObjects = std::map<std::string, Ref<RenderObject>>;  // by key

// A place with a camera. It shows one figure or item at a time.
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

// A stage of a single panel, with a picture of its own.
class RenderRootObject : public Object {
 public:
  RenderRootObject(const Ref<Node>& pattern, Vec3 position, std::string uiName, bool highTex, float xAngle);
  const std::string uiName;
  RenderStage stage;
  RenderObjects objects;
  void Dispose();
};

// The stages on which panels show figures and items. A panel requests a figure and gives it to its RenderRotation,
// which shows the picture of the stage's camera:
//
//   ui.figure->SetRenderObject(RenderTextureManager::RenderPlayerEntity(MainPlayer()));
//
// One stage is for players, another for everything else. Each shows one figure at a time. To show several at once, use
// the "Multi" functions: they give each figure its own stage until the panel clears them or closes. Hidden figures are
// kept for half a minute, and all end with the scene. The result is never none.
class RenderTextureManager : public ManagerTemplate<RenderTextureManager> {
 public:
  static Ref<RenderObject> RenderTemplate(const std::string& bundlePath, const std::string& assetName,  // lasting
      Vec3 offsetPos = Vec3(0), Vec3 rotation = Vec3(0), bool isOffset = true, bool cfgRotation = false);
  static Ref<RenderObject> RenderNpcEntity(
      Ref<NetObject> object, Vec3 offsetPos = Vec3(0), Vec3 rotation = Vec3(0), bool isOffset = true);
  static Ref<RenderObject> RenderPlayerEntity(
      Ref<NetObject> object, Vec3 offsetPos = Vec3(0), Vec3 rotation = Vec3(0), bool isOffset = true);

  // `highTex` doubles the size of the picture. `xAngle` is how far the camera looks down, in degrees.
  static Ref<RenderObject> RenderMultiTemplate(const std::string& bundlePath, const std::string& assetName,
      Vec3 offsetPos, Vec3 rotation, const std::string& uiName, bool isOffset, bool cfgRotation, bool highTex = false,
      float xAngle = 0);
  static Ref<RenderObject> RenderMultiEntity(Ref<NetObject> object, Vec3 offsetPos, Vec3 rotation,
      const std::string& uiName, bool isOffset, bool highTex = false, float xAngle = 0);
  static void ClearMultiRender(const std::string& uiName = {});  // clears the stages of a panel, or of all panels
  OPERATION(ClearRenderTexture);  // the same for code that may not include this header
  void ClearRenderTexture(const std::string& uiName) { ClearMultiRender(uiName); }

  static Ref<Node> renderRoot() { return Instance()->root_; }  // lasting
  static Color renderColor() { return Instance()->renderColor_; }      // the colour of the light on the stages
  static Vec3 lightForward() { return Instance()->lightForward_; }     // the direction towards the light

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
  RenderObjects shared_;  // on both shared stages
  std::vector<Ref<RenderRootObject>> roots_;
  Color renderColor_{1, 0, 0, 1};
  Vec3 lightForward_{0, -1, 0};
};
