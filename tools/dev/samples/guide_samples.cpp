#include "panel_samples.h"
#include "ui/panels/guide.h"

const dev::PanelSamples Guide = {
    {&UIStory::Info, [] { UIStory::Show(101); }},
};
