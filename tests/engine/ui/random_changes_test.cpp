// Changes a tree of nodes at random, also inside hooks. Checks that each component was last enabled
// if its node is active, and disabled if it is not. If the canvas uses a destroyed node, the
// address sanitizer reports it.
#include <random>

#include "engine/ui/ui_fixture.h"

namespace engine {
namespace {

struct RandomChanges {
    std::mt19937 random{1};
    std::array<Ref<SceneObject>, 8> nodes;

    int Pick(int count) { return static_cast<int>(random() % count); }
    void Change(SceneObject& canvas);
};

// Changes the tree in every tenth call of its hooks, on average.
class Meddler : public Component {
  public:
    RandomChanges* changes = nullptr;
    SceneObject* canvas = nullptr;
    bool isEnabled = false;

    void OnEnabled() override { Switch(true); }
    void OnDisabled() override { Switch(false); }
    void OnParentChanged() override { Meddle(); }
    void OnFrame() override { Meddle(); }
    void OnDestroyed() override { Meddle(); }

  private:
    void Switch(bool enabled) {
        EXPECT_NE(std::exchange(isEnabled, enabled), enabled);
        Meddle();
    }
    void Meddle() {
        if (changes && changes->Pick(10) == 0) changes->Change(*canvas);
    }
};

void RandomChanges::Change(SceneObject& canvas) {
    Ref<SceneObject>& node = nodes[Pick(8)];
    SceneObject* const other = nodes[Pick(8)].Get();
    SceneObject& parent = other ? *other : canvas;
    if (!node) {
        node = &SceneObject::Create("Node", &parent);
        node->AddComponent<Rectangle>();
        Meddler& meddler = node->AddComponent<Meddler>();
        meddler.changes = this;
        meddler.canvas = &canvas;
        return;
    }
    bool isInside = false;
    for (const SceneObject* above = &parent; above; above = above->Parent())
        isInside |= above == node.Get();
    const int kind = Pick(8);
    if (kind == 0) node->Destroy();
    if (kind == 1) node->SetActive(false);
    if (kind == 2) node->SetActive(true);
    if (kind == 3) node->SetSiblingIndex(Pick(3));
    if (kind > 3 && !isInside) node->SetParent(&parent);
}

TEST_F(UiTest, HooksCanChangeTheTreeInAnyOrder) {
    RandomChanges changes;
    for (int frame = 0; frame < 5000 && !HasFailure(); ++frame) {
        changes.Change(canvas);
        Frame();
        for (const Ref<SceneObject>& node : changes.nodes) {
            if (!node || node->IsDestroyed()) continue;
            EXPECT_EQ(node->Get<Meddler>()->isEnabled, node->ActiveInHierarchy()) << frame;
        }
    }
    canvas.Destroy();
    Frame();
}

}  // namespace
}  // namespace engine
