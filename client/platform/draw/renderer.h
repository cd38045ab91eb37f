#pragma once
#include "platform/draw/draw_source.h"

// Base of everything in space that has bounds. It is not drawn where the camera can't see it. The components of its
// node are told when it becomes visible or invisible.
class Renderer : public DrawSource {
 public:
  ~Renderer() override;
  // Shared with other renderers. One for each part of the mesh; the last one also serves all further parts.
  FIELD(std::vector<Ref<Material>>, materials);
  FIELD(int, sortingOrder);  // shared with canvases; larger ones are drawn later
  FIELD(bool, castsShadow, true);

  // Returns this renderer's own copies of its materials. The first call makes them, and it draws with them from then
  // on.
  std::vector<Ref<Material>>& OwnMaterials();
  Ref<Material> OwnMaterial();  // the first one; none if there are no materials
  bool HasOwnMaterials() const { return !own_.empty(); }  // true: it can't be drawn in one call with others like it
  void SetMaterials(std::vector<Ref<Material>> shared);  // removes its own copies

  // Values for this renderer only. They override those of its materials.
  Vec4 GetValue(ValueName name) const;  // if not set here, the first material's value
  void SetValue(ValueName name, Vec4 value) { values_.SetVector(name, value); }

  virtual Bounds LocalBounds() const = 0;  // in node space
  virtual Bounds WorldBounds() const { return LocalBounds().Moved(node->WorldMatrix()); }
  bool WasSeen() const { return seen_; }  // by any camera, in the last drawing

  static void TellVisible();  // called after all cameras have drawn

 protected:
  virtual void AddItems(const Camera& camera, std::vector<DrawItem>& items) = 0;
  const Material* MaterialOf(int part) const;
  // The mesh, or a coarser one if it looks small from there.
  const Mesh& ShapeFor(const Camera& camera, const Mesh& mesh) const;
  // Returns an item for a part of a mesh, with this renderer's settings.
  DrawItem ItemFor(const Camera& camera, const Mesh& mesh, int part) const;

 private:
  void Collect(const Camera& camera, std::vector<DrawItem>& items) final;
  std::vector<Ref<Material>> own_;
  ShaderValues values_;
  bool seen_ = false, seenNow_ = false;
};

// Draws a mesh at the place of its node.
class MeshRenderer : public Renderer {
 public:
  FIELD(Ref<Mesh>, mesh);
  Bounds LocalBounds() const override { return mesh ? mesh->bounds : Bounds(); }

 protected:
  void AddItems(const Camera& camera, std::vector<DrawItem>& items) override;
};

// Draws a mesh that is bent by bone nodes, such as a figure.
class SkinnedRenderer : public Renderer {
 public:
  FIELD(Ref<Mesh>, mesh);
  // In the order of the mesh's bind poses. This node replaces empty entries.
  FIELD(std::vector<Ref<Node>>, bones);
  Bounds LocalBounds() const override;  // the mesh's bounds with room for movement, unless others were set

 protected:
  void AddItems(const Camera& camera, std::vector<DrawItem>& items) override;

 private:
  Bounds bounds_;
  std::vector<Mat4> pose_;
};

// A soft dark spot on the ground below an object. Without its own materials it looks like the other shadows of the
// world.
class BlobShadow : public Renderer {
 public:
  FIELD(Vec2, size, 1.5f, 1.3f);  // width and depth in metres
  Bounds LocalBounds() const override { return {{0, 0, 0}, {size.x / 2, 0.1f, size.y / 2}}; }

 protected:
  void AddItems(const Camera& camera, std::vector<DrawItem>& items) override;
};
