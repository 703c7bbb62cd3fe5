// A spectator, and the speech bubble above a spectator. Their models are loaded in the background.
// Changes that are made earlier are stored, and applied when the model is loaded. Between two
// matches, spectators and bubbles wait in a pool with their models.
#pragma once

#include <optional>
#include <string>

#include "engine/anim/animator.h"
#include "engine/scene/template.h"

class AudienceItemBase : public engine::Owner {
  public:
    void SetParent(engine::SceneObject& parent);
    void SetLocalPosition(engine::Vector3 position);
    void SetLocalRotation(engine::Quaternion rotation);
    void SetLocalScale(engine::Vector3 scale);
    void PlayAnimation(const std::string& name);

    const engine::SceneObject* View() const { return view_.Get(); }

  protected:
    explicit AudienceItemBase(const std::string& path);

  private:
    struct PendingChanges {  // changes to apply when the model is loaded
        engine::Ref<engine::SceneObject> parent;
        std::optional<engine::Vector3> position, scale;
        std::optional<engine::Quaternion> rotation;
        std::string animation;
    };

    void Apply();

    PendingChanges pending_;
    engine::Ref<engine::SceneObject> view_;
    engine::Ref<engine::Animator> animator_;
};

class AudienceItem : public AudienceItemBase {
  public:
    static constexpr int Figures = 8;

    explicit AudienceItem(int figure = 1);  // the number of the model, 1 to 8

    const int Id;
};

// A speech bubble with one of two texts, chosen at random.
class AudienceBubbleItem : public AudienceItemBase {
  public:
    AudienceBubbleItem();
};
