#pragma once
#include "figures/client_model_manager.h"
#include "figures/figure_widget.h"
#include "figures/shown_copy.h"
#include "platform/draw/camera.h"
#include "platform/widgets/image.h"
#include "platform/widgets/pointer.h"

// Add it beside a RawImage to show a character or an item, such as a weapon, with a camera of its own. The player can
// turn it by dragging.
//
//   ui.hero->ChangeNetObjModel(MainPlayer(), false);
//   ui.sword->ChangeObjectModel("20000011", "effects/fx_20000011.bundle");
//
// The character follows the changes of its object and plays the animations of the widget's sheet. Nothing is visible
// until everything has loaded.
class UIModel : public FigureWidget, public PointerReceiver {
 public:
  // A character with the same config ID stays, unless `reload` is set. `skills` are the IDs of its skills.
  void ChangeNetObjModel(Ref<NetObject> object, bool reload) {
    ChangeNetObjShowSkillModel(std::move(object), {}, reload);
  }
  void ChangeNetObjShowSkillModel(Ref<NetObject> object, const std::vector<Variant>& skills, bool reload);
  void ChangeObjectModel(const std::string& assetName, const std::string& bundlePath);
  CallbackList<> onFinish;  // called when everything has loaded, and again when it becomes visible

  Ref<BaseEntity> modelEntity() const { return model_ ? model_->entity() : nullptr; }
  Ref<Node> GetObj() const { return model_ ? model_->normalNode() : nullptr; }
  void Reset();  // restores the original position and rotation

  // These can be set at any time. No code here sets the light and the direction: lasting.
  float cameraOrthographicSize() const { return orthographicSize; }
  void cameraOrthographicSize(float size) { SetCamSize(orthographicSize = size); }
  void SetCamSize(float size);  // without changing the stored size
  Vec3 cameraPos() const { return m_cameraPos; }
  void cameraPos(Vec3 place);
  Vec3 objPos() const { return m_objPos; }
  void objPos(Vec3 place);
  Vec3 objScale() const { return m_objScale; }
  void objScale(Vec3 scale);
  Vec3 OrientVector3() const { return orientVector3; }
  void OrientVector3(Vec3 direction);
  Vec3 cameraRotation() const { return m_cameraRotation; }
  void cameraRotation(Vec3 degrees);  // turns the item, in addition to its own rotation
  Vec3 lightDir() const { return dir; }
  void lightDir(Vec3 direction) {
    dir = direction;
    Light();
  }
  Color lightColor() const { return color; }
  void lightColor(Color shine) {
    color = shine;
    Light();
  }

  FIELD(std::string, bundleName, "zhanshi_003");  // the asset with the camera and its light
  FIELD(std::string, assetName, "zhanshi_003");
  FIELD(float, rotationspeed, 0.5f);  // degrees per pixel, for items
  FIELD(float, speed, 0.01f);         // radians per pixel, for characters
  FIELD(bool, IsSwitch);              // true: it turns by itself
  FIELD(bool, rotateEntity, true);
  FIELD(bool, rotateObj, true);
  FIELD(Vec3, dir, 0.0f, -1.0f, 0.0f);  // the direction of the light on a character
  FIELD(Color, color, 1, 0, 0, 1);
  FIELD(Vec3, orientVector3, 0.0f, 0.0f, -1.0f);
  FIELD(float, orthographicSize, 1.3f);
  FIELD(Vec3, m_cameraPos, 0.0f, 0.0f, 0.0f);
  FIELD(Vec3, m_cameraRotation, 0.0f, 0.0f, 0.0f);
  FIELD(Vec3, m_objPos, 0.0f, 0.0f, 0.0f);
  FIELD(Vec3, m_objScale, 1.0f, 1.0f, 1.0f);

  void LoadedAsset();  // called by ClientModel when everything has loaded

  PointerKinds Receives() const override { return {PointerKind::Drag}; }
  void OnPointer(PointerKind, PointerEvent& event) override { Turn(event.delta.x); }

 private:
  void OnCreate() override;
  void OnEnable() override { isSeen_ = false; }
  void OnUpdate() override;
  void OnLateUpdate() override;
  void Ask(bool reload);
  void Turn(float amount);
  void Light();
  void FaceCamera();
  Routine ShowPicture();
  void MakeTarget();  // in the size of the widget
  void OnSizeChanged() override;
  Ref<BaseEntity> Figure() const override { return modelEntity(); }
  Ref<NetObject> FigureObject() const override { return copy_ ? copy_->object : nullptr; }

  Ref<ClientModel> model_;
  Ref<ShownCopy> copy_;
  std::optional<ClientModelAssetBundleInfo> thing_;
  Ref<Camera> camera_;
  Vec3 entityPosition_{0};
  bool isSeen_ = false;
};
