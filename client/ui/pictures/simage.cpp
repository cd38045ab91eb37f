#include "ui/pictures/simage.h"

REGISTER(SImage);
REGISTER(SRawImage);
REGISTER(UICircleImg);
REGISTER(UIMaskScale);

void PictureByName::Begin() {
  if (!Widget() || std::exchange(begun_, true)) return;
  base_ = Shown();
  if (!base_) Widget()->SetEnabled(false);
}

void PictureByName::SetSpriteName(const std::string& assetName) {
  Begin();
  if (std::exchange(name_, assetName) == assetName || !Widget()) return;
  if (assetName.empty()) {
    request_.Drop();
    Put(base_);
  } else {
    request_.Start(assetName, type_);
    OnUpdate();  // it may be there at once
  }
}

void PictureByName::OnUpdate() {
  if (Ref<Asset> picture = request_.Take()) Put(picture);
}

void PictureByName::Put(const Ref<Asset>& picture) {
  Widget()->SetEnabled(bool(picture));
  Show(picture);
}

void SImage::Show(const Ref<Asset>& picture) {
  Ref<Image> image = node->Get<Image>();
  image->sprite = picture.As<Sprite>();
  if (maskScale) CoverParent(*image);
}

class CoversParent : public Component {  // also when that gets another shape
 public:
  void Fit();

 protected:
  void OnSizeChanged() override { Fit(); }
};
REGISTER(CoversParent);

void CoverParent(Image& image) { image.node->GetOrAdd<CoversParent>()->Fit(); }

void CoversParent::Fit() {
  Image& image = *node->Get<Image>();
  Rect& rect = *node->GetRect();
  rect.SetAnchors({0, 0}, {1, 1});
  rect.SetOffsets({0, 0}, {0, 0});
  image.keepAspect = true;
  const Vec2 size = rect.Size(), picture = image.PreferredSize();
  if (size.x <= 0 || size.y <= 0 || picture.x <= 0 || picture.y <= 0) return;
  const float ratio = size.x / size.y * picture.y / picture.x;
  node->SetLocalScale(Vec3(std::max(ratio, 1 / ratio)));
}

void UIMaskScale::OnFirstFrame() {
  if (Ref<Image> image = node->Get<Image>()) CoverParent(*image);
}

void UICircleImg::Build(GraphicMesh& mesh) {
  const Box2 area = node->GetRect()->Area();
  const Vec2 middle(area.x + area.width / 2, area.y + area.height / 2), half(area.width / 2, area.height / 2);
  const Vec4 from = part;
  auto corner = [&](Vec2 at) {  // from -1 to 1
    const Vec2 uv = (at + 1.0f) / 2.0f;
    return mesh.AddCorner(middle + at * half, {glm::mix(from.x, from.z, uv.x), glm::mix(from.y, from.w, uv.y)}, color);
  };
  mesh.Use(texture);
  const int count = std::max(3, int(segments)), center = corner({0, 0});
  const int first = corner({1, 0});
  for (int i = 1, before = first; i <= count; ++i) {
    const float angle = glm::radians(360.0f * i / count);
    const int next = i == count ? first : corner({std::cos(angle), std::sin(angle)});
    mesh.AddTriangle(center, next, before);  // clockwise
    before = next;
  }
}
