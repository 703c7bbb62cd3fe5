#include "panel_samples.h"

namespace {

std::vector<dev::PanelSample>& All() {
    static std::vector<dev::PanelSample> all;
    return all;
}

std::vector<dev::PageSample>& Pages() {
    static std::vector<dev::PageSample> all;
    return all;
}

}  // namespace

dev::PageSamples::PageSamples(std::initializer_list<PageSample> samples) {
    Pages().insert(Pages().end(), samples);
}
const std::vector<dev::PageSample>& dev::AllPageSamples() {
    return Pages();
}

dev::PanelSamples::PanelSamples(std::initializer_list<PanelSample> samples) {
    All().insert(All().end(), samples);
}

const dev::PanelSample* dev::FindPanelSample(const PanelInfo& panel) {
    for (const PanelSample& sample : All())
        if (&sample.panel() == &panel) return &sample;
    return nullptr;
}
