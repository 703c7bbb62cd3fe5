#include "panel_samples.h"

#include <vector>

namespace {

std::vector<dev::PanelSample>& All() {
    static std::vector<dev::PanelSample> all;
    return all;
}

}  // namespace

dev::PanelSamples::PanelSamples(std::initializer_list<PanelSample> samples) {
    All().insert(All().end(), samples);
}

const dev::PanelSample* dev::FindPanelSample(const PanelInfo& panel) {
    for (const PanelSample& sample : All())
        if (&sample.panel() == &panel) return &sample;
    return nullptr;
}
