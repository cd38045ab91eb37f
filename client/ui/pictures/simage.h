#pragma once
#include "platform/widgets/image.h"
#include "ui/pictures/icon_manager.h"

// Base of components that show a picture by its name, on the node of a picture widget. An empty name shows the picture
// from the sheet; if there is none, the widget is disabled. While a new picture is loading, the old one stays.
class PictureByName : public Component {
 public:
  const std::string& Name() const { return name_; }
  void SetSpriteName(const std::string& assetName);

 protected:
  explicit PictureByName(AssetType type) : type_(type) {}
  template <class T, class Widget>
  static Ref<T> Beside(const Ref<Node>& node) {  // adds the component if only the picture is there
    Ref<T> own = node->Get<T>();
    Ref<Widget> picture = own ? nullptr : node->GetBelow<Widget>();
    return picture ? picture->node->template GetOrAdd<T>() : own;
  }
  virtual Ref<Graphic> Widget() = 0;
  virtual Ref<Asset> Shown() = 0;
  virtual void Show(const Ref<Asset>& picture) = 0;
  virtual bool LoadsAnew() const { return false; }  // returns true to load a picture again even if the name is the same
  void OnCreate() override { Begin(); }
  void OnUpdate() override;

 private:
  void Begin();
  void Put(const Ref<Asset>& picture);

  const AssetType type_;
  std::string name_;
  Ref<Asset> base_;  // the picture from the sheet
  bool begun_ = false;
  IconRequest request_;
};

class SImage : public PictureByName {
 public:
  FIELD(bool, maskScale);  // covers the whole screen

  SImage() : PictureByName(AssetType::Of<Sprite>()) {}
  static Ref<SImage> On(const Ref<Node>& node) { return Beside<SImage, Image>(node); }
  const std::string& spriteName() const { return Name(); }

 protected:
  Ref<Graphic> Widget() override { return node->Get<Image>(); }
  Ref<Asset> Shown() override { return node->Get<Image>()->sprite.Get(); }
  void Show(const Ref<Asset>& picture) override;
};

class SRawImage : public PictureByName {
 public:
  SRawImage() : PictureByName(AssetType::Of<Texture>()) {}
  static Ref<SRawImage> On(const Ref<Node>& node) { return Beside<SRawImage, RawImage>(node); }
  const std::string& textureName() const { return Name(); }

 protected:
  Ref<Graphic> Widget() override { return node->Get<RawImage>(); }
  Ref<Asset> Shown() override { return node->Get<RawImage>()->texture.Get(); }
  void Show(const Ref<Asset>& picture) override { node->Get<RawImage>()->texture = picture.As<Texture>(); }
  bool LoadsAnew() const override { return true; }
};

// A round portrait: a disc around the pivot, cut out of a texture.
class UICircleImg : public RawImage {
 public:
  FIELD(float, thickness, 5.0f);
  FIELD(Look<int>, segments, this, 36);
  void Build(GraphicMesh& mesh) override;

 protected:
  void OnSizeChanged() override;
};

// Stretches the picture over the screen without distortion. What is too large is cut off.
void CoverScreen(Image& image);

class UIMaskScale : public Component {
 protected:
  void OnFirstFrame() override;
};
