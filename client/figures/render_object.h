#pragma once
#include "core/assets/asset_handle.h"
#include "figures/shown_copy.h"
#include "figures/ui_model_camera.h"
#include "platform/widgets/pointer.h"

// A figure or item on a stage of RenderTextureManager. When it has loaded, it is placed so that the stage's camera sees
// all of it. Hidden ones are kept for half a minute.
class RenderObject : public Object {
 public:
  std::string key;  // the manager finds it by this key
  Ref<Camera> renderCamera;
  Ref<UIModelCamera> uiModelCam;
  bool IsDisposed = false;
  Vec3 basePos{0};  // where the camera sees all of it
  Vec3 rotation{0};  // added to the direction towards the camera; or a rotation in degrees
  bool active = true;  // true while the camera draws it
  int views = 0;  // how many widgets show it

  virtual bool IsDone() const = 0;
  virtual void Update() = 0;
  virtual void Dispose() = 0;
  // `offsetPos` is added to basePos, or to the middle of the stage.
  virtual void Show(Vec3 offsetPos, bool isOffset) = 0;
  virtual void Hide() = 0;
  virtual void SetOrient(const PointerEvent& drag, float speed) = 0;
  virtual bool IsExpired() const { return lifeTime_ <= 0; }

 protected:
  RenderObject(std::string key, Ref<Node> stage, Vec3 offsetPos, bool isOffset)
      : key(std::move(key)),
        stage_(std::move(stage)),
        offsetPos_(offsetPos),
        isOffset_(isOffset) {}
  void Fit(const Ref<Node>& figure);  // computes basePos and moves the figure there
  Vec3 Place(bool isOffset) const { return (isOffset ? basePos : stage_->Position()) + offsetPos_; }
  void MarkShown() {
    isShow_ = true;
    lifeTime_ = LIFETIME;
  }
  void CountDown() {
    if (!isShow_) lifeTime_ -= FrameClock::FrameTime();
  }

  static constexpr float LIFETIME = 30;  // in seconds
  Ref<Node> stage_;
  Vec3 offsetPos_;
  const bool isOffset_;
  bool isShow_ = false;
  float lifeTime_ = LIFETIME;
};

// Made from a template, such as a weapon or a decoration.
class TemplateRenderObject : public RenderObject {
 public:
  TemplateRenderObject(const std::string& asset, const std::string& bundle, Ref<Node> stage, Vec3 offsetPos,
      bool isOffset, bool cfgRotation)
      : RenderObject(asset, std::move(stage), offsetPos, isOffset),
        cfgRotation_(cfgRotation),
        asset_(bundle, asset) {}
  bool IsDone() const override { return isDone_; }
  void Update() override;
  void Dispose() override;
  void Show(Vec3 offsetPos, bool isOffset) override;
  void Hide() override;
  void SetOrient(const PointerEvent& drag, float speed) override {
    if (model_) model_->TurnAbout({0, 1, 0}, drag.delta.x * speed);
  }

 private:
  void Turn();
  const bool cfgRotation_;
  AssetHandle<NodeTemplate> asset_;
  Ref<Node> model_;
  bool isDone_ = false, hidesFirst_ = false;
};

// The figure of one of the server's objects.
class NetObjectRenderObject : public RenderObject {
 public:
  NetObjectRenderObject(Ref<NetObject> object, Ref<Node> stage, Vec3 offsetPos, bool isOffset);
  static std::string KeyOf(const NetObject& object);  // the same for all objects with a config ID

  Ref<BaseEntity> Entity() const;
  Ref<NetObject> NetObj() const { return copy_ ? copy_->object : nullptr; }
  bool AvatorIsReady() const;

  bool IsDone() const override;
  void Update() override;
  void Dispose() override;
  void Show(Vec3 offsetPos, bool isOffset) override;
  void Hide() override;
  void SetOrient(const PointerEvent& drag, float speed) override;
  bool IsExpired() const override { return RenderObject::IsExpired() || IsDisposed; }

 private:
  void FaceCamera();
  Ref<ShownCopy> copy_;
  bool isFitted_ = false, isSetUp_ = false, isHidden_ = false;
};
