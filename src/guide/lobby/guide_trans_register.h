// Places in views that are known to the whole game by a number. Templates name them:
//
//   GuideTransRegister trans=[{id: 12, trans: @content/btnBuy}]
#pragma once

#include "engine/ui/rectangle.h"

struct GuideTransCollection {
    // The latest view that has it counts.
    static void Register(int id, engine::Rectangle& trans);
    static engine::Rectangle* GetTrans(int id);  // null when no view has it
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
