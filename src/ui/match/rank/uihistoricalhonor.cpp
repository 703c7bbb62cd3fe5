// The honours of past seasons.
#include "ui/framework/ui_view_behaviour.h"
#include "ui/panels/match.h"

namespace {

struct uihistoricalhonorProperties : UIViewProperties {
    NODES(engine::Button, closeBtn);
};

// Shows what its scene contains. The only behaviour added here is that closeBtn closes it.
class uihistoricalhonorPanel
    : public UIViewBehaviour<uihistoricalhonor, uihistoricalhonorProperties> {
    void Bind() override { CloseOnClick(Nodes().closeBtn); }
};
PANEL(uihistoricalhonorPanel);

}  // namespace
