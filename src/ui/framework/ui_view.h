// The components on the root node of every panel's template.
#pragma once

#include <string_view>
#include <vector>

#include "engine/scene/bound_nodes.h"
#include "engine/ui/canvas.h"

// The view of a panel. Its group and its order determine whether it is visible, and which views are
// in front of it.
class UIView : public engine::Component {
  public:
    int m_Uid = -1;    // the uid of its panel, set by the view manager
    int m_Group = 0;   // of the views in a group, only the front one is visible; 0: no group
    int m_Order = 16;  // views with higher numbers are in front
    // The canvases of the view. The view manager sets the sorting order of the first one.
    std::vector<engine::Ref<engine::Canvas>> m_Canvas;

    BOOST_DESCRIBE_CLASS(UIView, (engine::Component), (m_Uid, m_Group, m_Order, m_Canvas), (), ())
};

// The nodes that a panel uses. Each panel derives its own class and lists the nodes in it.
class UIViewProperties : public engine::BoundComponent {
  public:
    // Returns the node that the field of this name refers to, or null. Guides use it to find their
    // targets.
    virtual engine::SceneObject* GetExportGameObject(std::string_view name) {
        return FindNode(name);
    }
};
