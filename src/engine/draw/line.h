// Lines in the world, and trails behind moving objects.
#pragma once

#include <span>

#include "engine/draw/drawable.h"
#include "engine/draw/gradient.h"
#include "engine/draw/material.h"

namespace engine {

class LineRenderer : public Drawable {
  public:
    std::vector<Vector3> points;  // empty: nothing is drawn
    bool useWorldSpace = true;    // false: points are in the space of the object
    float startWidth = 1, endWidth = 1;
    float widthMultiplier = 1;
    bool hasRoundEnd = false;  // adds a half circle after the last point
    Gradient colorGradient;
    AssetRef<Material> material;

    void Draw(WorldPainter& painter) override;
    BOOST_DESCRIBE_CLASS(LineRenderer, (Drawable),
                         (points, useWorldSpace, startWidth, endWidth, widthMultiplier, hasRoundEnd,
                          colorGradient, material),
                         (), ())
};

class TrailRenderer : public Drawable {
  public:
    float time = 0.5f;  // seconds until a point disappears
    float minVertexDistance = 0.1f;
    float startWidth = 0.1f, endWidth = 0;
    Gradient colorGradient;
    AssetRef<Material> material;

    // Returns the points, newest first. The trail begins at the object itself, before these points.
    const std::vector<Vector3>& Points() const { return points_; }
    // Replaces the positions of the existing points, newest first. Does not add points.
    void SetPoints(std::span<const Vector3> points);
    void Clear();

    void OnEnabled() override;
    void OnLateFrame() override;
    void Draw(WorldPainter& painter) override;
    BOOST_DESCRIBE_CLASS(TrailRenderer, (Drawable),
                         (time, minVertexDistance, startWidth, endWidth, colorGradient, material,
                          Clear),
                         (), ())

    static constexpr int FrameOrder = 1000;  // runs after everything that moves the object

  private:
    std::vector<Vector3> points_;
    std::vector<double> creationTimes_;
};

}  // namespace engine
