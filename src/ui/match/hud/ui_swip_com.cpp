#include "ui/match/hud/ui_swip_com.h"

#include <boost/describe/enum_to_string.hpp>

#include "engine/scene/component_type.h"

COMPONENT(UISwipCom);

void UISwipCom::SelectTip(SlideType type) {
    static const std::map<SlideType, std::string_view> index2AniName = {
        {SlideType::Normal, "ui_swip_up"},
        {SlideType::ServeR, "ui_swip_tilt_L"},
        {SlideType::ServeL, "ui_swip_tilt_R"},
        {SlideType::Smash, "ui_swip_down"},
        {SlideType::Drop, "ui_swip_up_half"},
        {SlideType::SmashL, "ui_swip_down_L"},
        {SlideType::SmashR, "ui_swip_down_R"},
        {SlideType::SmashHalfL, "ui_swip_down_half_L"},
        {SlideType::SmashHalfR, "ui_swip_down_half_R"},
        {SlideType::DropNearR, "ui_swip_tilt_R_di_half"},
        {SlideType::DropFarR, "ui_swip_tilt_R_di"},
        {SlideType::DropNearL, "ui_swip_tilt_L_di_half"},
        {SlideType::DropFarL, "ui_swip_tilt_L_di"},
    };
    const auto found = index2AniName.find(type);
    if (found != index2AniName.end()) showAni->Play(found->second);
}

void UISwipCom::SetRhythm(HandRhythm rhythm) {
    const char* const clip = boost::describe::enum_to_string(rhythm, "");
    if (wayAni->CurrentState() != clip) wayAni->Play(clip);
}
