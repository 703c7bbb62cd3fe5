// Components that draw simple solids and surfaces. Sizes and positions are in the space of their
// object.
#pragma once

#include "engine/draw/drawable.h"
#include "engine/draw/material.h"
#include "engine/draw/texture.h"
#include "engine/scene/scene_object.h"

namespace engine {

class Shape : public Drawable {
  public:
    Color color;
    AssetRef<Material> material;  // its colour is multiplied by `color`

    // Returns a material that only this shape uses. A shared material is copied first.
    Material& OwnMaterial();

    BOOST_DESCRIBE_CLASS(Shape, (Drawable), (color, material), (), ())

  protected:
    Color Tint() const { return material ? color * material->color : color; }

  private:
    std::weak_ptr<Material> own_;
};

// A flat, convex polygon. Lights do not change its colour.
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

// A disc in the object's x-z plane. A soft one fades out towards its edge, like a shadow.
class DiscShape : public Shape {
  public:
    float radius = 0.5f;
    bool soft = false;

    void Draw(WorldPainter& painter) override;
    BOOST_DESCRIBE_CLASS(DiscShape, (Shape), (radius, soft), (), ())
};

// Two balls and the surface around both. With both in the same place, it is a single ball.
class CapsuleShape : public Shape {
  public:
    Vector3 from, to;
    float fromRadius = 0.5f, toRadius = 0.5f;

    void Draw(WorldPainter& painter) override;
    BOOST_DESCRIBE_CLASS(CapsuleShape, (Shape), (from, to, fromRadius, toRadius), (), ())
};

// A net, fence or grille: a rectangle of threads in the object's x-y plane. The origin is the
// middle of its lower edge.
class GridShape : public Shape {
  public:
    Vector2 size{1, 1}, cell{0.1f, 0.1f};
    float threadWidth = 0.01f;
    bool isOval = false;  // draws only the oval inside the rectangle, like the strings of a racket

    void Draw(WorldPainter& painter) override;
    BOOST_DESCRIBE_CLASS(GridShape, (Shape), (size, cell, threadWidth, isOval), (), ())
};

struct Limb {
    int from = 0, to = 0;  // indexes of bones
    float fromRadius = 0.05f, toRadius = 0.05f;
    Color color;
};
BOOST_DESCRIBE_STRUCT(Limb, (), (from, to, fromRadius, toRadius, color))

// The narrowest place of a wrap. The surface is pulled tight around the bones above it, and around
// those below it. Both lists contain the bones of the waist itself.
struct Waist {
    std::vector<int> above, below;  // indexes in Wrap::bones
};
BOOST_DESCRIBE_STRUCT(Waist, (), (above, below))

// A surface pulled tight around several bones, such as a trunk or a skirt.
struct Wrap {
    std::vector<int> bones;
    std::vector<float> radii;       // one for each bone
    Color color;                    // alpha 0: draws only the textures
    AssetRef<Texture> front, back;  // textures on its front and back side
    // Corners of the only part that is drawn, such as a collar. Empty: draws the whole surface.
    // Like textures, it needs four bones; see WorldPainter::Print.
    std::vector<Vector2> part;
    bool isPartBehind = false;  // the part is only visible from behind
    // Makes the surface narrower between two groups of bones, such as a shirt between the shoulders
    // and the hips.
    Waist waist;
};
BOOST_DESCRIBE_STRUCT(Wrap, (), (bones, radii, color, front, back, part, isPartBehind, waist))

// A curved line on the surface of a body, such as a strand of hair. It is thin at both ends and
// fades out where the surface turns away from the camera.
struct Strand {
    int bone = 0;  // index of a bone inside the body; strands are sorted by its distance
    Vector3 from, middle, to;  // points on the surface, in the space of the bone
    float width = 0.018f;      // in the middle
    Color color;
};
BOOST_DESCRIBE_STRUCT(Strand, (), (bone, from, middle, to, width, color))

// The part of a ball above a plane, such as hair or a hat on a head. Only the surface that faces
// the camera is drawn. It is sorted by its bone, so a small negative `under` is enough to cover a
// ball around the bone from all directions.
struct Dome {
    int bone = 0;    // index of a bone
    Vector3 middle;  // of the ball, in the space of the bone
    float radius = 0.15f;
    Vector3 up{0, 1, 0};  // from the plane to the top of the dome, in the space of the bone
    float edge = 0;       // distance from the bone to the plane, in the direction `up`
    float width = 0;      // draws only a band of this height above the plane; 0: the whole dome
    Color color;
};
BOOST_DESCRIBE_STRUCT(Dome, (), (bone, middle, radius, up, edge, width, color))

// A body of limbs and wraps between bones, which animations move. The bones may belong to another
// object and may be replaced. Parts whose bones are missing are not drawn.
class SkinnedShape : public Shape {
  public:
    std::vector<Ref<SceneObject>> bones;
    Ref<SceneObject> rootBone;
    std::vector<Limb> limbs;
    std::vector<Wrap> wraps;
    std::vector<Strand> strands;
    std::vector<Dome> domes;
    // Indexes of the bones whose average distance from the camera sorts all limbs and wraps. Bones
    // that are listed twice count twice. Empty: each limb and wrap is sorted by its own bones.
    std::vector<int> sortedBy;

    void Draw(WorldPainter& painter) override;
    BOOST_DESCRIBE_CLASS(SkinnedShape, (Shape),
                         (bones, rootBone, limbs, wraps, strands, domes, sortedBy), (), ())
};

}  // namespace engine
