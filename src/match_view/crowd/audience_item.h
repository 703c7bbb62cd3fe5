// A spectator, or the speech bubble above one. Its model is loaded in the background; earlier calls
// take effect when it is there. The model is kept while the item waits in a pool for the next
// match.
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
    struct PendingChanges {  // changes that are not applied yet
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

    explicit AudienceItem(int figure = 1);  // 1 to 8

    const int Id;
};

// Shows one of two texts.
class AudienceBubbleItem : public AudienceItemBase {
  public:
    AudienceBubbleItem();
};
