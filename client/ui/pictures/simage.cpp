/*
 * Shows pictures by name on image widgets, and fits pictures to the screen or to a disc.
 * SetSpriteName starts a request, OnUpdate polls it, and Put passes the result to the subclass's
 * Show. An SImage with maskScale then goes on to CoverScreen, whose component repeats the fit when
 * sizes change.
 */
#include "ui/pictures/simage.h"

REGISTER(SImage);
REGISTER(SRawImage);
REGISTER(UICircleImg);
REGISTER(UIMaskScale);

// Also called by SetSpriteName, which may run before OnCreate. The sheet's picture has to be kept
// before the first Put replaces it. Without a widget begun_ stays false, so a later call tries
// again.
void PictureByName::Begin() {
  if (!Widget() || std::exchange(begun_, true)) return;
  base_ = Shown();
  if (!base_) Widget()->SetEnabled(false);
}

void PictureByName::SetSpriteName(const std::string& assetName) {
  Begin();
  if ((std::exchange(name_, assetName) == assetName && !LoadsAnew()) || !Widget()) return;
  if (assetName.empty()) {
    // Otherwise a load still under way would later replace the sheet's picture.
    request_.Drop();
    Put(base_);
  } else {
    request_.Start(assetName, type_);
    OnUpdate();  // the picture may already be loaded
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
  if (maskScale) CoverScreen(*image);
}

class CoversScreen : public Component {  // fits the picture again when the screen's shape or the panel's width changes
 public:
  void Fit();

 protected:
  void OnSizeChanged() override { Fit(); }

 private:
  std::optional<Vec3> scale_;  // its own scale, before it was fitted
};
REGISTER(CoversScreen);

void CoverScreen(Image& image) { image.node->GetOrAdd<CoversScreen>()->Fit(); }

void CoversScreen::Fit() {
  Image& image = *node->Get<Image>();
  Rect& rect = *node->GetRect();
  rect.SetAnchors({0, 0}, {1, 1});
  rect.SetOffsets({0, 0}, {0, 0});
  image.keepAspect = true;
  const Rect* screen = &rect;
  // Climbs to the topmost rect in an unbroken chain of parents with rects, and takes that as the
  // screen.
  for (Ref<Node> above = node->Parent(); above && above->GetRect(); above = above->Parent()) screen = above->GetRect();
  const Vec2 size = screen->Size(), picture = image.PreferredSize();
  if (size.x <= 0 || size.y <= 0 || picture.x <= 0 || picture.y <= 0) return;
  // For a screen of 2000x1000 and a picture of 1000x1000 the ratio is 2: the picture fits as
  // 1000x1000 and is doubled to 2000x2000. A picture of 4000x1000 gives 0.5, so 1 / ratio doubles
  // it from 2000x500 to 4000x1000.
  const float ratio = size.x / size.y * picture.y / picture.x;
  // Kept from the first fit only. Later fits start from it again, so the factors don't multiply.
  if (!scale_) scale_ = node->LocalScale();
  node->SetLocalScale(*scale_ * std::max(ratio, 1 / ratio));
}

void UIMaskScale::OnFirstFrame() {
  if (Ref<Image> image = node->Get<Image>()) CoverScreen(*image);
}

void UICircleImg::OnSizeChanged() {
  RawImage::OnSizeChanged();
  thickness = glm::clamp(thickness, 0.0f, node->GetRect()->Width() / 2);
}
void UICircleImg::Build(GraphicMesh& mesh) {
  const Rect& rect = *node->GetRect();
  const Vec2 size = rect.Size();
  if (size.x <= 0 || size.y <= 0) return;
  // Negative for a pivot above 0: a width of 100 and a pivot of 0.5 give -50, so the first corner
  // is at the left.
  const float radius = -rect.Pivot().x * size.x;
  auto corner = [&](Vec2 at) { return mesh.AddCorner(at, 0.5f + at / size, color); };
  mesh.Use(texture);
  const int center = corner({0, 0});
  // Runs up to and including segments, so the last corner meets the first and closes the disc. The
  // first triangle is empty, because before is still the center.
  for (int i = 0, before = center; i <= segments; ++i) {
    const float angle = glm::radians(360.0f * float(i) / float(segments));
    const int next = corner({radius * std::cos(angle), radius * std::sin(angle)});
    mesh.AddTriangle(center, next, before);  // clockwise
    before = next;
  }
}
