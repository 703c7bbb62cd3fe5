// Gives numbers to nodes of panels, so that the rest of the game can find them by number. The
// templates of the panels define these numbers:
//
//   GuideTransRegister trans=[{id: 12, trans: @content/btnBuy}]
#pragma once

#include "engine/ui/rectangle.h"

struct GuideTransCollection {
    // Replaces an earlier node with the same id.
    static void Register(int id, engine::Rectangle& trans);
    static engine::Rectangle* GetTrans(int id);  // null if no node has this id
};

class GuideTransRegister : public engine::Component {
  public:
    struct IdTransPair {
        int id = 0;
        engine::Ref<engine::Rectangle> trans;
    };
    std::vector<IdTransPair> trans;

    void OnCreated() override;
    BOOST_DESCRIBE_CLASS(GuideTransRegister, (engine::Component), (trans), (), ())
};
BOOST_DESCRIBE_STRUCT(GuideTransRegister::IdTransPair, (), (id, trans))
