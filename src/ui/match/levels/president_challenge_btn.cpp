/*
 * Keeps the challenge button up to date by polling. While the button is enabled, a timer reads the
 * president's state twice a second and chooses between the countdown and the attention level.
 * Images are set again only when they differ from the remembered ones, so that polling stays
 * cheap. A tap reads the state anew instead of relying on what is displayed.
 */
#include "ui/match/levels/president_challenge_btn.h"

#include "config/tables/challenge_clubchairman_conf.h"
#include "core/app.h"
#include "core/timers/timer_system.h"
#include "core/utils/time_util.h"
#include "core/utils/ui_const.h"
#include "data/match/battle_helper.h"
#include "data/match/chairperson_data.h"
#include "data/player_datas.h"
#include "engine/scene/component_type.h"
#include "gameserver/share.pb.h"
#include "ui/framework/ui_mgr.h"
#include "ui/panels/match.h"
#include "ui/panels/messages.h"

COMPONENT(UIPresidentChallengeBtn);

// Without a known state, returns an empty message, whose id and end time are 0. Callers test for
// these zeros instead of a null pointer.
static Share::Chairperson PresidentState() {
    const Share::Chairperson* const known = Datas().chairpersonData->Chairperson();
    return known ? *known : Share::Chairperson();
}

std::int64_t ChallengeTimeLeft() {
    return PresidentState().end_at() - Datas().GetServerTime();
}

std::string ChallengeTimeText() {
    return TimeUtil::ConvertTimeSecondToMinuteColonSecond(static_cast<int>(ChallengeTimeLeft()));
}

void UIPresidentChallengeBtn::OnCreated() {
    m_StarBtn->onClick.Add(GetLife(), [this] { OnStarBtnClick(); });
}

void UIPresidentChallengeBtn::OnStarBtnClick() {
    if (PresidentState().id() == 0) return;
    // Needs at least one full second, while the countdown remains visible down to 0. After that,
    // the text depends on whether a challenger is left.
    if (ChallengeTimeLeft() >= 1) return UIPresidentChallenge::Open();
    UITips::Show(Datas().chairpersonData->ChallengeBean() ? ChairpersonData::NoChallengeText
                                                          : "你已经赢过所有会长");
}

void UIPresidentChallengeBtn::OnEnabled() {
    // The timer's life belongs to this source, which OnDisabled() destroys, so each time the
    // button is enabled it gets a timer of its own.
    countdown_ = std::make_unique<engine::CancellationSource>();
    // The timer first fires after half a second. Without this call, the button would show its
    // previous state until then.
    TimeUpdate();
    App::Instance->timerSystem->GetTimer(
        countdown_->GetLife(), [this] { TimeUpdate(); }, 0.5f, 0.5f);
}

void UIPresidentChallengeBtn::TimeUpdate() {
    const bool isOpen = PresidentState().end_at() != 0 && ChallengeTimeLeft() >= 0;
    ShowAttention(PresidentState().attention(), isOpen);
    if (isOpen) m_TimeText->text = ChallengeTimeText();
    ShowTime(isOpen);
    ShowFace();
}

void UIPresidentChallengeBtn::ShowAttention(int attention, bool isTime) {
    // The countdown uses the image of the highest attention. Otherwise an attention of 0 gives
    // image 01, and 3 gives 03.
    const int imageNumber = isTime ? 10 : std::clamp(attention, 1, 10);
    std::string path =
        fmt::format("{}/ui_textures/ui_selectlv/selectlv/ui_presidentchallenge_{:02}.png",
                    UIConst::TEXTURE_ROOT, imageNumber);
    if (path == shownImage_) return;
    shownImage_ = std::move(path);
    m_Title->text = "关注度";
    UIMgr::SetSprite(*m_Image, shownImage_);
}

void UIPresidentChallengeBtn::ShowTime(bool show) {
    m_TimeText->Object().SetActive(show);
    m_Title->Object().SetActive(!show);
}

// Shows the face of the current challenger, or of the last one if the player has won against all.
// Loads the image only if the challenger has changed.
void UIPresidentChallengeBtn::ShowFace() {
    using Manager = ChallengeClubchairmanConfManager;
    const auto* challenge = Datas().chairpersonData->ChallengeBean();
    if (!challenge) challenge = Manager::Get(Manager::GetLength());
    // std::exchange stores the new id and returns the old one, so one expression both compares and
    // remembers the challenger.
    if (!challenge || std::exchange(shownRobot_, challenge->Robotid) == challenge->Robotid) return;
    UIMgr::SetSprite(*face, RobotHelper::GetRobotIconPath(challenge->Robotid));
}
