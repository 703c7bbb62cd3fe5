#include "panel_samples.h"
#include "ui/panels/guide.h"

const dev::PanelSamples Guide = {
    {&UIStory::Info, [] { UIStory::Show(101); }},
    {&UIGuideTips::Info,
     [] {
         UIGuideTips::Show("球在高度足够时出现光\n圈，向下滑动即可扣杀",
                           GuidTipsPosType::MiddleBall, GuideTipsMaskParameter{true}, true);
     },
     true},
    {&UIInGameTalk::Info, [] { UIInGameTalk::Show("干得漂亮！"); }, true},
};
