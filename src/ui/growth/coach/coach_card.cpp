/*
 * Fills the nodes of the coach card and of the quality badge with sprites, texts and colours from
 * the config row and the look-up helpers; both turn a quality into a frame number through FrameOf.
 */
#include "ui/growth/coach/coach_card.h"

#include "config/tables/coach.h"
#include "data/growth/coach_looks.h"
#include "data/items_data.h"
#include "engine/scene/component_type.h"
#include "ui/framework/ui_mgr.h"

COMPONENT(CoachCard);
COMPONENT(CoachQualityBadge);

// Returns the number of the card frame for a coach's quality. Each frame is used for two qualities.
static int FrameOf(int quality) {
    // Integer division pairs the qualities: 1 and 2 give frame 1, 3 and 4 give frame 2, and 13
    // gives frame 7.
    return (quality + 1) / 2;
}

void CoachCard::Show(int coachId, int star, int slotLevel) {
    const Configs::Coach* const row = CoachManager::Get(coachId);
    // An unknown coach leaves the card exactly as it was before.
    if (!row) return;
    // A star of 0 counts as quality 1; otherwise FrameOf would return 0.
    const int quality = std::max(star, 1);
    UIMgr::SetSprite(*rareBgImg, CoachLooks::GetRareBgIcon(FrameOf(quality)));
    UIMgr::SetSprite(*iconImg, CoachLooks::GetIcon(coachId));
    UIMgr::SetSprite(*rareIconImg, CoachLooks::GetRareNameImg(quality));
    UIMgr::SetSprite(*attriImg, CoachLooks::GetTypeIcon(row->Type));
    nameText->text = row->Name;
    lvText->text = std::to_string(slotLevel);
    level->SetActive(slotLevel > 0);
}

void CoachQualityBadge::Show(int quality) {
    UIMgr::SetSprite(*rareBg, ItemsData::GetItemRareBgIcon(FrameOf(quality)));
    UIMgr::SetSprite(*rareIcon, CoachLooks::GetCoachRareIcon(quality));
    rareText->text = CoachLooks::GetQualityName(quality);
    rareText->color = CoachLooks::GetQualityNameColor(quality);
}
