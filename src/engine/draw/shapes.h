// Plain solids and surfaces, each in the space of its object.
#pragma once

#include "engine/draw/drawable.h"
#include "engine/draw/material.h"
#include "engine/draw/texture.h"
#include "engine/scene/scene_object.h"

namespace engine {

class Shape : public Drawable {
  public:
    Color color;
    AssetRef<Material> material;  // its colour tints the shape's

    // Its own from now on: what is set there shows nowhere else.
    Material& OwnMaterial();

    BOOST_DESCRIBE_CLASS(Shape, (Drawable), (color, material), (), ())

  protected:
    Color Tint() const { return material ? color * material->color : color; }

  private:
    std::weak_ptr<Material> own_;
};

// A flat shape without dents, in its plain colour.
class PolygonShape : public Shape {
  public:
    std::vector<Vector3> corners;

    void Draw(WorldPainter& painter) override;
    BOOST_DESCRIBE_CLASS(PolygonShape, (Shape), (corners), (), ())
};

class BoxShape : public Shape {
  public:
    Vector3 size{1, 1, 1};

    void Draw(WorldPainter& painter) override;
    BOOST_DESCRIBE_CLASS(BoxShape, (Shape), (size), (), ())
};

// Lies on the ground of its object. A soft one fades out towards its edge, as a shadow does.
class DiscShape : public Shape {
  public:
    float radius = 0.5f;
    bool soft = false;

    void Draw(WorldPainter& painter) override;
    BOOST_DESCRIBE_CLASS(DiscShape, (Shape), (radius, soft), (), ())
};

// Two balls and what is between them; one ball when both are in the same place.
class CapsuleShape : public Shape {
  public:
    Vector3 from, to;
    float fromRadius = 0.5f, toRadius = 0.5f;

    void Draw(WorldPainter& painter) override;
    BOOST_DESCRIBE_CLASS(CapsuleShape, (Shape), (from, to, fromRadius, toRadius), (), ())
};

// A net, fence or grille: threads across a rectangle that stands in its object's x and y, from
// the middle of its lower edge.
class GridShape : public Shape {
  public:
    Vector2 size{1, 1}, cell{0.1f, 0.1f};
    float threadWidth = 0.01f;

    void Draw(WorldPainter& painter) override;
    BOOST_DESCRIBE_CLASS(GridShape, (Shape), (size, cell, threadWidth), (), ())
};

struct Limb {
    int from = 0, to = 0;  // bones, by their place in the list
    float fromRadius = 0.05f, toRadius = 0.05f;
    Color color;
};
BOOST_DESCRIBE_STRUCT(Limb, (), (from, to, fromRadius, toRadius, color))

// What is pulled tight around several bones: a trunk, a skirt.
struct Wrap {
    std::vector<int> bones;
    std::vector<float> radii;       // one for each bone
    Color color;                    // clear: only its prints show, in the shape's colour
    AssetRef<Texture> front, back;  // printed on it, between the first four bones
};
BOOST_DESCRIBE_STRUCT(Wrap, (), (bones, radii, color, front, back))

// A body on a skeleton: limbs between bones, which animations move. The bones may belong to another
// object and be exchanged; what lacks a bone does not show.
class SkinnedShape : public Shape {
  public:
    std::vector<Ref<SceneObject>> bones;
    Ref<SceneObject> rootBone;
    std::vector<Limb> limbs;
    std::vector<Wrap> wraps;

    void Draw(WorldPainter& painter) override;
    BOOST_DESCRIBE_CLASS(SkinnedShape, (Shape), (bones, rootBone, limbs, wraps), (), ())
};

}  // namespace engine
