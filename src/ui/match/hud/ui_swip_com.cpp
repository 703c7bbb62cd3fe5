#include "ui/match/hud/ui_swip_com.h"

#include <boost/describe/enum_to_string.hpp>

#include "engine/scene/component_type.h"
#include "engine/ui/rectangle.h"
#include "match/battle_manager.h"
#include "match/rally/game_logic.h"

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
    if (found == index2AniName.end()) return;
    std::string_view clip = found->second;
    // During a rally, these types show where to aim, and the hand leans further than for a serve.
    const RVGameLogic* const logic = BattleManager::GetInstance().Logic();
    if (logic && !logic->badmintonLogic.hasBeenServed) {
        if (type == SlideType::ServeR) clip = "ui_swip_serve_L";
        if (type == SlideType::ServeL) clip = "ui_swip_serve_R";
    }
    showAni->Play(clip);
    isShort_ = clip.find("half") != std::string_view::npos;
    isSmash_ = clip.find("down") != std::string_view::npos;
}

void UISwipCom::OnFrame() {
    const auto& tuning = BattleManager::GetInstance().tuning;
    if (!tuning) return;
    engine::Rectangle& path = *engine::Rectangle::Of(wayAni->Object());
    const SwipConfig& swipes = tuning->swipConfig;
    const float maxDropLength = swipes.MaxDropLength() / path.PixelsPerUnit();
    const float minLength = swipes.minSwipeCMLength / path.PixelsPerUnit();
    // The player's swipe can be a quarter shorter or longer than the hand's. A short smash must be
    // nearly as short as possible, or it lands too far from the net.
    path.sizeDelta.y =
        !isShort_ ? std::max(LongPath, maxDropLength * 1.35f)
                  : std::min(ShortPath, isSmash_ ? minLength * 1.5f : maxDropLength * 0.75f);
    // A longer path only reaches higher, because there are texts at the bottom of the screen.
    path.anchoredPosition.y = std::max(path.sizeDelta.y - LongPath, 0.0f) / 2;
}

void UISwipCom::SetRhythm(HandRhythm rhythm) {
    const char* const clip = boost::describe::enum_to_string(rhythm, "");
    const std::string& current = wayAni->CurrentState();
    // Finish a single swipe before the next one begins.
    const bool isSwiping = rhythm == HandRhythm::Draw && wayAni->NormalizedTime() < 1 &&
                           current == boost::describe::enum_to_string(HandRhythm::DrawOnce, "");
    if (current != clip && !isSwiping) wayAni->Play(clip);
}

void UISwipCom::Restart() {
    const char* const loop = boost::describe::enum_to_string(HandRhythm::Draw, "");
    if (wayAni->CurrentState() == loop) wayAni->Play(loop);
}
