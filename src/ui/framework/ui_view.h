// What stands on the root of every panel's template.
#pragma once

#include <string_view>
#include <vector>

#include "engine/scene/bound_nodes.h"
#include "engine/ui/canvas.h"

// Where the panel belongs among the open ones.
class UIView : public engine::Component {
  public:
    int m_Uid = -1;                                     // of its panel, which fills it in
    int m_Group = 0;                                    // of each group but 0 only one view shows
    int m_Order = 16;                                   // higher ones are in front
    std::vector<engine::Ref<engine::Canvas>> m_Canvas;  // the first is sorted

    BOOST_DESCRIBE_CLASS(UIView, (engine::Component), (m_Uid, m_Group, m_Order, m_Canvas), (), ())
};

// The nodes that a panel uses. Each panel derives its own and names them.
class UIViewProperties : public engine::BoundComponent {
  public:
    // The node behind the field of that name, for guides, which name their targets so; or null.
    virtual engine::SceneObject* GetExportGameObject(std::string_view name) {
        return FindNode(name);
    }
};
