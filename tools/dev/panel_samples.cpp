#include "panel_samples.h"

namespace {

std::vector<dev::PanelSample>& RegisteredPanelSamples() {
    static std::vector<dev::PanelSample> samples;
    return samples;
}

std::vector<dev::PageSample>& RegisteredPageSamples() {
    static std::vector<dev::PageSample> samples;
    return samples;
}

}  // namespace

dev::PageSamples::PageSamples(std::initializer_list<PageSample> samples) {
    RegisteredPageSamples().insert(RegisteredPageSamples().end(), samples);
}
const std::vector<dev::PageSample>& dev::AllPageSamples() {
    return RegisteredPageSamples();
}

dev::PanelSamples::PanelSamples(std::initializer_list<PanelSample> samples) {
    RegisteredPanelSamples().insert(RegisteredPanelSamples().end(), samples);
}

const dev::PanelSample* dev::FindPanelSample(const PanelInfo& panel) {
    for (const PanelSample& sample : RegisteredPanelSamples())
        if (&sample.panel() == &panel) return &sample;
    return nullptr;
}
